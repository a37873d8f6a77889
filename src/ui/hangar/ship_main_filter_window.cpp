/*
 * Offers eight lists of criteria and reports the choice when the player applies it. Applying
 * raises OnFilterBegin, one check per list even if nothing is selected in it, then OnFilterEnd,
 * and hides the window. Hiding removes all subscribers, so they must be added for each showing.
 * Resetting only clears the lists and reports nothing.
 */
#include "ui/hangar/ship_main_filter_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_ShipFilter_Main.h"

void UIShipMainFilterWindow::Init() {
    UIWindow::Init();
    lobby::UI_ShipFilter_Sections& sections = *mMain->m_list;
    // The order must match that of Selections, because InitSelections and OnApplyBtnClick pair
    // lists and selections by position.
    mCategories = {{{sections.m_RankList, &OnShipRankFilterCheck},
                    {sections.m_RatityList, &OnShipRarityFilterCheck},
                    {sections.m_ColorList, &OnShipColorFilterCheck},
                    {sections.m_SubtypeList, &OnShipTagFilterCheck},
                    {sections.m_NationList, &OnShipNationFilterCheck},
                    {sections.m_HaloList, &OnShipHaloFilterCheck},
                    {sections.m_BuffList, &OnShipBuffFilterCheck, true},
                    {sections.m_DebuffList, &OnShipDebuffFilterCheck, true}}};
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
    mMain->m_ApplyButton->onClick.Add(this, &UIShipMainFilterWindow::OnApplyBtnClick);
    mMain->m_ResetButton->onClick.Add(this, &UIShipMainFilterWindow::OnResetBtnClick);
}

void UIShipMainFilterWindow::OnHide() {
    UIWindow::OnHide();
    OnFilterBegin.Clear();
    for (const Category& category : mCategories) category.check->Clear();
    OnFilterEnd.Clear();
}

void UIShipMainFilterWindow::SetShipTotalCount(int count) { mMain->m_ShipCount->SetText(std::to_string(count)); }

void UIShipMainFilterWindow::InitSelections(const Selections& selections) {
    for (size_t i = 0; i < selections.size(); ++i)
        for (const int place : selections[i]) mCategories[i].list->AddSelection(place);
}

void UIShipMainFilterWindow::OnApplyBtnClick() {
    OnFilterBegin.Raise();
    Selections selections;
    for (size_t i = 0; i < selections.size(); ++i) {
        const Category& category = mCategories[i];
        // selections keeps the indices, while values is a copy that may be turned into ids. If the
        // buffs at 0 and 2 carry "11" and "14", their check gets 11 and 14, but OnFilterEnd gets 0
        // and 2.
        std::vector<int> values = selections[i] = category.list->SelectedIndices();
        if (category.isOfBuffs)
            for (int& value : values) value = std::stoi(category.list->ItemAt(value)->customData.at("buff"));
        category.check->Raise(values);
    }
    OnFilterEnd.Raise(selections);
    Hide();
}

void UIShipMainFilterWindow::OnResetBtnClick() {
    for (const Category& category : mCategories) category.list->ClearSelection();
}

WINDOW(UIShipMainFilterWindow, .layer = UILayerOrder::POP)
