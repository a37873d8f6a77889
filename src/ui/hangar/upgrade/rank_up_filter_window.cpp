/*
 * Edits the window's own copy of the rank-up filter and reports it when the player presses Apply.
 * Clicks on a priority change the copy's sort lists at once, while the check buttons keep their
 * state to themselves until Apply reads it. One priority picker can be open at a time, and index 0
 * of m_c1 means that none is. Closing without Apply reports nothing.
 */
#include "ui/hangar/upgrade/rank_up_filter_window.h"

#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_Immdiate_RankUp_FilterItem.h"
#include "ui/lobby/UI_Immdiate_RankUp_FilterPanel_Transition.h"

namespace {

template <class Type>
Type FilterTypeOf(const ui::Object& entry) {
    // The entry's object name carries the enum value, so an entry named "3" stands for value 3.
    // std::stoi throws if the name does not begin with a number.
    return static_cast<Type>(std::stoi(entry.Name()));
}

template <class Type>
void ShowPriorities(const std::vector<Type>& priorities, const ui::List& entries) {
    for (ui::Object* child : entries.Children()) {
        auto& entry = dynamic_cast<lobby::UI_Immdiate_RankUp_FilterItem&>(*child);
        const int priority = PriorityIn(priorities, FilterTypeOf<Type>(entry));
        // Priorities count from 0 but are shown from 1, so the first is written as "1". An
        // unlisted type has priority -1 and switches the entry to index 1.
        entry.m_c2->SetSelectedIndex(priority < 0);
        entry.m_Num->SetText(std::to_string(priority + 1));
    }
}

}  // namespace

void UIShipImmediateRankUpFilterWindow::Init() {
    using Page = lobby::UI_Immdiate_RankUp_FilterPanel::Page_c1;
    UIWindow::Init();
    lobby::UI_Immdiate_RankUp_FilterPanel& panel = *mMain->m_FilterPanel;
    HideOnClick({panel.m_Panel->m_Button_Close});
    mMain->m_Bg->onClick.Add(this, &UIShipImmediateRankUpFilterWindow::OnNonSortListAreaClick);
    panel.m_Panel->onClick.Add(this, &UIShipImmediateRankUpFilterWindow::OnNonSortListAreaClick);
    // Resetting loads the default options into the window; the caller receives them after Apply.
    panel.m_ResetButton->onClick.Add(this, [this] { SetFilterOptions({}); });
    panel.m_ApplyButton->onClick.Add(this, &UIShipImmediateRankUpFilterWindow::OnApplyButtonClick);
    panel.m_RatityList->onItemClick.Add(this, [this, &panel](ui::EventContext& context) {
        OnSortConditionClick(mFilterOptions.RaritySortList, *std::any_cast<ui::Object*>(context.data),
                             *panel.m_RatitySortLoader, static_cast<int>(Page::rarity));
    });
    panel.m_ColorList->onItemClick.Add(this, [this, &panel](ui::EventContext& context) {
        OnSortConditionClick(mFilterOptions.ColorSortList, *std::any_cast<ui::Object*>(context.data),
                             *panel.m_ColorSortLoader, static_cast<int>(Page::colour));
    });
}

void UIShipImmediateRankUpFilterWindow::OnHide() {
    UIWindow::OnHide();
    // Dropping the callback keeps a later opening from reporting to an earlier caller.
    OnFilterOptionsChanged = nullptr;
}

// Pairs each button with the option it sets. The pointers lead into mFilterOptions, so the same
// table serves to load the buttons and to read them back.
std::vector<std::pair<ui::Button*, bool*>> UIShipImmediateRankUpFilterWindow::Checks() {
    const lobby::UI_Immdiate_RankUp_FilterPanel& panel = *mMain->m_FilterPanel;
    return {{panel.m_Button_CrewCheck, &mFilterOptions.IsDisableCheckCrew},
            {panel.m_Button_SkillCheck, &mFilterOptions.IsDisableCheckSkill},
            {panel.m_Button_TagCheck, &mFilterOptions.IsDisableCheckTag},
            {panel.m_Button_AscendCheck, &mFilterOptions.IsDisableCheckAscend},
            {panel.m_Button_FusionCheck, &mFilterOptions.IsDisableCheckFusion}};
}

void UIShipImmediateRankUpFilterWindow::SetFilterOptions(const RankUpFilterOptions& options) {
    OnNonSortListAreaClick();
    mFilterOptions = options;
    for (const auto& [check, isDisabled] : Checks()) check->SetSelected(*isDisabled);
    RefreshSortDisplay();
}

void UIShipImmediateRankUpFilterWindow::RefreshSortDisplay() {
    ShowPriorities(mFilterOptions.RaritySortList, *mMain->m_FilterPanel->m_RatityList);
    ShowPriorities(mFilterOptions.ColorSortList, *mMain->m_FilterPanel->m_ColorList);
}

template <class Type, class Picker>
void UIShipImmediateRankUpFilterWindow::OnSortConditionClick(std::vector<Type>& priorities, const ui::Object& entry,
                                                             Picker& picker, int page) {
    ui::Controller& pickers = *mMain->m_FilterPanel->m_c1;
    // A click in the list whose picker is already open closes that picker, even if it lands on a
    // different entry.
    if (pickers.SelectedIndex() == page) return OnNonSortListAreaClick();
    // Clears the highlight in the other list alone, so the clicked entry stays marked while its
    // picker is open.
    for (ui::List* entries : {mMain->m_FilterPanel->m_RatityList, mMain->m_FilterPanel->m_ColorList})
        if (entries != entry.Parent()) entries->ClearSelection();
    pickers.SetSelectedIndex(page);
    const Type type = FilterTypeOf<Type>(entry);
    // The lambda keeps a reference to the list, which is valid because both callers pass a member
    // of mFilterOptions. If the type is listed and the target is within the list, the two types
    // trade places: moving C to 0 in A, B, C gives C, B, A. The numbers are redrawn afterwards, as
    // more than one may change.
    picker.InitData(type, PriorityIn(priorities, type), Guard(this, [this, &priorities](Type changed, int, int to) {
                        OnNonSortListAreaClick();
                        ChangePriority(priorities, changed, to);
                        RefreshSortDisplay();
                    }));
}

void UIShipImmediateRankUpFilterWindow::OnNonSortListAreaClick() {
    lobby::UI_Immdiate_RankUp_FilterPanel& panel = *mMain->m_FilterPanel;
    panel.m_c1->SetSelectedIndex(0);
    panel.m_RatityList->ClearSelection();
    panel.m_ColorList->ClearSelection();
}

void UIShipImmediateRankUpFilterWindow::OnClickDeviceBackButton() {
    if (mMain->m_FilterPanel->m_c1->SelectedIndex() != 0) OnNonSortListAreaClick();
    else UIWindow::OnClickDeviceBackButton();
}

void UIShipImmediateRankUpFilterWindow::OnApplyButtonClick() {
    OnNonSortListAreaClick();
    for (const auto& [check, isDisabled] : Checks()) *isDisabled = check->Selected();
    // The callback must run before Hide, because OnHide clears it.
    OnFilterOptionsChanged(mFilterOptions);
    Hide();
}

WINDOW(UIShipImmediateRankUpFilterWindow, .layer = UILayerOrder::POP, .blurred = true)
