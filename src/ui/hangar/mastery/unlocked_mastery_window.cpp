/*
 * Fills a panel with one row for each unlocked mastery and fits the panel's height to them. Init
 * measures a pooled row once, and SetMasteryData uses those measures to stretch rows with long
 * texts. OnShow takes the width from the hangar's layout, and the same calculation stores the
 * height limit that GetSizeY applies. The width therefore has to be worked out before
 * SetMasteryData can size the panel.
 */
#include "ui/hangar/mastery/unlocked_mastery_window.h"

#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "config/mastery_info_raw.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/UI_CurrenMasteriesPanel_Item.h"
#include "ui/lobby/UI_CurrenMasteriesPanel_Main_Transition.h"
#include "ui/lobby/UI_Ships_Main.h"

void UIUnlockedMasteryWindow::Init() {
    UIWindow::Init();
    lobby::UI_CurrenMasteriesPanel_Main& panel = *mMain->m_Main;
    TOP_HEIGHT = panel.m_title->Height() + 20;
    // Takes a row from the pool just to measure it; the row goes back below.
    ITEM_HEIGHT = panel.m_list->AddItemFromPool()->Height();
    // A row is 29 higher than the text it has room for, so a row of 108 leaves 79.
    TEXT_HEIGHT = ITEM_HEIGHT - 29;
    panel.m_list->RemoveChildrenToPool();
}

void UIUnlockedMasteryWindow::OnShow() {
    UIToastWindowBase::OnShow();
    mMain->m_Main->SetWidth(GetSizeX());
}

float UIUnlockedMasteryWindow::GetSizeX() {
    const auto& hangar = Need(UIWindowManager::Instance().GetWindow<UIShipsMainWindow>(), "hangar").GetMain();
    mMaxY = hangar.m_Bg->Height() - hangar.m_Bg->m_ShipOrder->Height();
    // The free width between the ship list's right edge and the info panel, less 20. With the list
    // at 0, 600 wide, and the info at 1000, this gives 380.
    return std::abs(hangar.m_Info->X() - hangar.m_Bg->X() - hangar.m_Bg->Width() - 20);
}

void UIUnlockedMasteryWindow::SetMasteryData(const std::shared_ptr<ShipMasteryData>& data) {
    ui::List& list = *mMain->m_Main->m_list;
    list.RemoveChildrenToPool();
    float sum = 0;
    for (const ShipMasteryItemData& node : data->UnlockedMasteryItemDatas) {
        auto& item = dynamic_cast<lobby::UI_CurrenMasteriesPanel_Item&>(*list.AddItemFromPool());
        item.SetWidth(list.Width());
        item.m_icon->SetUrl(node.IconPath());
        item.m_title->SetText(Loc<l_ship_skills_raw>(node.MasteryItemRaw->desc));
        // Grows the row by the part of the text that doesn't fit. With 108 and 79, a text 100 high
        // gives 108 + 21 = 129, and a shorter one keeps 108.
        item.SetHeight(ITEM_HEIGHT + std::max(0.f, item.m_title->Height() - TEXT_HEIGHT));
        // Finds the last row by its address, so node must stay a reference; a copy would match
        // nothing and leave a line under the last row.
        item.m_Line->SetVisible(&node != &data->UnlockedMasteryItemDatas.back());
        sum += item.Height();
    }
    mMain->m_Main->SetHeight(GetSizeY(sum + TOP_HEIGHT));
}

void UIUnlockedMasteryWindow::OnCloseClick(const ui::EventContext& context) {
    if (!mMain->m_Main->m_Bg->Contains(context.position)) Hide();
}

WINDOW(UIUnlockedMasteryWindow, .layer = UILayerOrder::POP)
