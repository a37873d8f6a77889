/*
 * Shows the ships of one pool in a popup window. SetData turns the pool's id into its published
 * data, and ShowAllShipsOfGacha fills the list.
 */
#include "ui/gacha/gacha_preview_window.h"

#include "services/gacha/gacha_service.h"
#include "services/operator_data/resident_backstage_data.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/gacha/gacha_ship_rows.h"
#include "ui/hangar/give_way.h"
#include "ui/lobby/UI_GachaPreview_Main.h"

void UIGachaPreviewWindow::Init() {
    UIWindow::Init();
    GiveWayToShipWindow(*this);
    HideOnClick({mMain->m_Bg, mMain->m_Panel->m_Button_Close});
}

void UIGachaPreviewWindow::SetData(std::any data) {
    // Throws std::bad_any_cast unless the caller passes exactly a uint32_t; a plain int fails.
    const auto gachaId = std::any_cast<uint32_t>(data);
    if (!PublishedGachas().GetGachaInfoRaw(gachaId)) Hide();
    ShowAllShipsOfGacha(*mMain->m_Panel->m_ShipList, NeedGacha(gachaId));
}

WINDOW(UIGachaPreviewWindow, .layer = UILayerOrder::POP)
