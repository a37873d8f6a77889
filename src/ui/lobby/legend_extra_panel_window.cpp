/*
 * Shows a tip with the name, description and owned amount of one item beside the button that was
 * clicked. OpenOnClick connects a button to the window, and the window fills itself from the
 * player's bag each time it is shown.
 */
#include "ui/lobby/legend_extra_panel_window.h"

#include "items/item_kinds.h"
#include "services/bag/universal_bag_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_LegendExtraPanel_Main_Transition.h"

void UILegendExtraPanelMainWindow::OpenOnClick(ui::Object& button) {
    // The button is given as owner to both the handler and the guard, because both capture it by
    // reference.
    button.onClick.Add(&button, [&button] {
        UIWindowManager::Instance().ShowWindow<UILegendExtraPanelMainWindow>(
            Guard(&button, [&button](UILegendExtraPanelMainWindow* tip) {
                tip->SetPosition(button, {0, 0}, {1, 0});
            }));
    });
}

void UILegendExtraPanelMainWindow::Init() {
    UIPlacedTipWindow::Init();
    SetPanel(mMain->m_LegendExtraPanel_Main);
}

void UILegendExtraPanelMainWindow::OnShow() {
    UIPlacedTipWindow::OnShow();
    Refresh();
}

void UILegendExtraPanelMainWindow::Refresh() {
    const int64_t amount = Service<UniversalBagService>().Data().GetItemAmount(kItemId);
    // With none owned, the panel is left as it is.
    if (amount <= 0) return;
    const auto item = std::make_shared<UniversalItemData>(kItemId, amount);
    lobby::UI_LegendExtraPanel_Main& panel = *mMain->m_LegendExtraPanel_Main;
    panel.m_Name->SetText(item->LocalizationName());
    panel.m_Desc->SetText(item->LocalizationDesc());
    panel.m_Button_Item_S->SetCommonItemData(item);
    // This window is already the item's tip, so the item button is set to open none.
    panel.m_Button_Item_S->SetCommonItemTipsType(CommonItemTipsType::None);
}

WINDOW(UILegendExtraPanelMainWindow, .layer = UILayerOrder::POP)
