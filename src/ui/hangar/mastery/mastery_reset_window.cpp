/*
 * Offers a reset of a ship's masteries and sends it to the server. SetData receives the tree and
 * picks the page from the ship's record; both reset buttons then lead to Reset, which closes the
 * window once the server accepts.
 */
#include "ui/hangar/mastery/mastery_reset_window.h"

#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "services/hangar/mastery_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/lobby/UI_MasteryReset_Main_Transition.h"

void UIShipMasteryResetWindow::Init() {
    UIWindow::Init();
    lobby::UI_MasteryReset_Main& box = *mMain->m_Main;
    HideOnClick({mMain->m_Bg, box.m_Bg->m_Button_Close, box.m_Button_Cancel});
    box.m_Button_ResetFree->onClick.Add(this, [this] { Reset(); });
    box.m_Button_ResetPay->AddClickListener(Guard(this, [this](ui::EventContext&) { Reset(); }));
}

void UIShipMasteryResetWindow::SetData(std::any data) {
    // The pointer form of any_cast yields null on a type mismatch instead of throwing. The data
    // must hold exactly this shared_ptr type, or Reset does nothing.
    const auto* tree = std::any_cast<std::shared_ptr<ShipMasteryData>>(&data);
    mShipMasteryData = tree ? *tree : nullptr;
    const ShipMasteryInfoData* record = mShipMasteryData ? mShipMasteryData->ShipData->MasteryInfoData() : nullptr;
    lobby::UI_MasteryReset_Main& box = *mMain->m_Main;
    // A ship without a record counts as one with RestTimes of 0, so both get index 0.
    box.m_c1->SetSelectedIndex(record && record->RestTimes() != 0);
    box.m_Button_ResetPay->SetUniversalItem(ShipMasteryData::ResetPriceData());
    box.m_Button_ResetPay->CheckUniversalItemEnough();
}

// Ignores a second tap, because the server would charge for it.
Task<> UIShipMasteryResetWindow::Reset() {
    if (!mShipMasteryData || std::exchange(mIsWaiting, true)) co_return;
    const auto shipId = static_cast<uint32_t>(mShipMasteryData->ShipData->Id());
    if (co_await AskServer(Service<MasteryService>().SendShipMasteryResetReqMsg(shipId))) Hide();
    // Cleared after a refusal too, so that the player can try again.
    mIsWaiting = false;
}

WINDOW(UIShipMasteryResetWindow, .layer = UILayerOrder::POP, .blurred = true)
