/*
 * Fills the training page with slots and keeps them up to date. Both events from
 * ShipTrainingService redraw all slots through UpdateAllShipSlot, while the timer only refreshes
 * their experience. What a tap does depends on the slot's page: it unlocks the slot, levels up the
 * ship, opens the window for choosing a ship, or does nothing if the slot is locked. OnSelectShip
 * turns the choice into a request and leaves the redraw to the service's events.
 */
#include "ui/hangar/training/training_view.h"

#include <set>

#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/assets_loading/fetch_ship.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/training/training_select_window.h"
#include "ui/lobby/UI_ShipTrain_Item.h"
#include "ui/lobby/UI_Train_Main.h"

UITrainingView::UITrainingView() = default;

void UITrainingView::InitTrainSlots() {
    for (int index = 0; index < SystemConfig::MaxTrainingSlotCount; ++index) {
        auto& item = dynamic_cast<lobby::UI_ShipTrain_Item&>(*mMain->m_list->AddItemFromPool());
        // Each slot has its own heap allocation, so the reference held by the click handler stays
        // valid when the vector grows.
        UIShipTrainingSlot& slot = *mShipTrainSlotList.emplace_back(std::make_unique<UIShipTrainingSlot>(index, item));
        item.SetName(std::to_string(index));
        item.m_Clickship->onClick.Add(this, [this, &slot] { OnSlotItemClick(slot); });
    }
}

void UITrainingView::OnShow() {
    Every(1000, &UITrainingView::OnTimerUpdate);
    Listen(Service<ShipTrainingService>().OnShipTrainingChange, &UITrainingView::UpdateAllShipSlot);
    Listen(Service<ShipTrainingService>().OnTrainSlotLvupAck, &UITrainingView::UpdateAllShipSlot);
    UpdateAllShipSlot();
}

void UITrainingView::OnHide() {
    for (const auto& slot : mShipTrainSlotList) slot->Hide();
}

void UITrainingView::OnTimerUpdate() {
    for (const auto& slot : mShipTrainSlotList) slot->RefreshExp();
}

UIShipTrainingSlot* UITrainingView::GetTrainSlot(int slot) const {
    return slot >= 0 && slot < std::ssize(mShipTrainSlotList) ? mShipTrainSlotList[slot].get() : nullptr;
}

void UITrainingView::UpdateAllShipSlot() {
    // A set, so that two ships of the same kind are requested once.
    std::set<int> kinds;
    for (const auto& training : Service<ShipTrainingService>().GetTrainingShipList())
        if (const auto ship = training->ShipItemData()) kinds.insert(ship->ShipCfgId());
    const Callback<void()> update = Guard(this, [this] {
        // The fetch can end after the page was hidden.
        if (!Visible()) return;
        for (int index = 0; index < std::ssize(mShipTrainSlotList); ++index) UpdateSlot(index);
    });
    // With no ship in training there is nothing to fetch, but the slots still have to be redrawn.
    if (kinds.empty()) update();
    else FetchShips({kinds.begin(), kinds.end()}, update);
}

void UITrainingView::UpdateSlot(int index) {
    if (UIShipTrainingSlot* slot = GetTrainSlot(index)) slot->UpdateShipData();
}

Task<> UITrainingView::OnSlotItemClick(UIShipTrainingSlot& slot) {
    using enum lobby::UI_ShipTrain_Item::Page_c1;
    // Read once, before any request, so that all the checks below see the same state.
    const auto state = static_cast<lobby::UI_ShipTrain_Item::Page_c1>(slot.TrainItem().m_c1->SelectedIndex());
    if (state == unlockable) slot.OnUpgradeSlotButtonClick();
    if (state == ready) slot.OnUpgradeShipButtonClick();
    if (state == unlockable || state == ready || state == locked) co_return;
    // A ship at its limit has to end its training before another is chosen; if the request fails,
    // the window isn't opened.
    if (state == at_limit)
        if (!co_await AskServer(Service<ShipTrainingService>().SendShipTrainEndReq(slot.Trainee()->Id(), true)))
            co_return;

    // After the request above the slot may still hold the old ship, so null is passed instead of
    // asking the slot.
    const auto preselected = state == at_limit ? nullptr : slot.Trainee();
    UIWindowManager::Instance().ShowWindow<UIShipTrainSelectShipWindow>(
        Guard(this, [this, &slot, preselected](UIShipTrainSelectShipWindow* window) {
            window->SetWindow(preselected, Guard(this, [this, &slot](const std::shared_ptr<ShipItemData>& ship) {
                                  OnSelectShip(slot, ship);
                              }));
        }));
}

Task<> UITrainingView::OnSelectShip(UIShipTrainingSlot& slot, std::shared_ptr<ShipItemData> ship) {
    // Read now rather than when the window opened, since the slot may have changed meanwhile. If
    // both ships are null the next line returns, so before can't be null where training is ended.
    const auto before = slot.Trainee();
    if (ship == before) co_return;
    if (!ship) co_await AskServer(Service<ShipTrainingService>().SendShipTrainEndReq(before->Id(), true));
    else if (!before)
        co_await AskServer(Service<ShipTrainingService>().SendShipTrainBeginReq(ship->Id(), slot.SlotIndex()));
    else
        co_await AskServer(
            Service<ShipTrainingService>().SendChangeTrainShip(before->Id(), ship->Id(), slot.SlotIndex()));
}
