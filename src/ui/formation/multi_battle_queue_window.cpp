/*
 * Lets the player edit a working copy of the queue of waiting ships. SetCurrentFormation builds
 * the candidates and the copy, FillList draws the tiles from both, and a tap on a tile changes
 * only the copy. Confirm writes the copy back to the service; the close button and the device's
 * back button lead there too, so leaving by them keeps the edits.
 */
#include "ui/formation/multi_battle_queue_window.h"

#include "config/system_config.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/ship_use_questions.h"
#include "ui/lobby/UI_ShipQueue_Item.h"
#include "ui/lobby/UI_ShipQueue_Transition.h"

using QueueWindow = UIMultiBattleSelectShipQueueWindow;

namespace {

MultiBattleService::ShipExtraQueue& WaitingShips() { return Service<MultiBattleService>().ShipQueue(); }

}  // namespace

void QueueWindow::Init() {
    UIWindow::Init();
    mMain->m_Button_Confirm->onClick.Add(this, &QueueWindow::Confirm);
    mMain->m_Panel->m_Button_Close->onClick.Add(this, &QueueWindow::Confirm);
    mMain->m_OrderButton->onChanged.Add(this, &QueueWindow::FillList);
}

void QueueWindow::SetCurrentFormation(const FormationSlots& slots) {
    mShipList = Service<ShipBagService>().GetAllShip(ShipsOrderType::RANK);
    std::erase_if(mShipList, [&](const auto& ship) {
        // A ship already in a slot is matched by its shared pointer, not by its id.
        return ship->LevelRankAttribute().IsLevelMax || std::ranges::count(slots, ship, &FormationSlotModel::Ship) > 0;
    });
    mSelectedShips = WaitingShips().ShipQueue;
    std::erase_if(mSelectedShips, [&](const auto& ship) {
        // Needs mShipList to be filtered first: a queued ship that has since reached its maximum
        // level or joined the team is missing there and so leaves the queue.
        return std::ranges::count(mShipList, ship) == 0 || Service<ShipTrainingService>().IsTrainingShip(ship->Id());
    });
    FillList();
}

void QueueWindow::FillList() {
    ShipItemList shown = mShipList;
    // Reverses a copy, so mShipList keeps its rank order for the next toggle.
    if (mMain->m_OrderButton->Selected()) std::ranges::reverse(shown);
    mMain->m_list->Fill<lobby::UI_ShipQueue_Item>(shown, Guard(this, &QueueWindow::RenderTile));
}

void QueueWindow::RenderTile(lobby::UI_ShipQueue_Item& tile, const std::shared_ptr<ShipItemData>& ship) {
    using Look = lobby::UI_ShipQueue_Item::Page_c1;
    const auto place = std::ranges::find(mSelectedShips, ship);
    tile.m_Ship->SetCommonItemData(ship);
    if (Service<ShipTrainingService>().IsTrainingShip(ship->Id())) tile.m_c1->SetSelectedPage(Look::training);
    else tile.m_c1->SetSelectedPage(place == mSelectedShips.end() ? Look::free : Look::queued);
    // A queued ship gets its position counted from 1. For any other ship `place` is the end, so
    // with two ships queued the text is 3.
    tile.m_QueueIndex->SetText(std::to_string(place - mSelectedShips.begin() + 1));
    tile.onClick.Add(this, [this, ship] { OnTileClick(ship); });
}

Task<> QueueWindow::OnTileClick(std::shared_ptr<ShipItemData> ship) {
    // Erasing doubles as the test: a count of 0 means that the ship was not queued, so this tap
    // asks to add it.
    if (std::erase(mSelectedShips, ship) == 0) {
        if (std::ssize(mSelectedShips) >= SystemConfig::MultiBattleMaxShipQueueCount)
            co_return Toast::ShowLocId("LOC_MULTI_BATTLE_SHIP_QUEUE_FULL");
        if (co_await PlayerTakesOutOfTraining(ship->Id())) mSelectedShips.push_back(ship);
    }
    mMain->m_list->Refresh();
}

void QueueWindow::Confirm() {
    // The copy already holds the ships that were waiting, so they must go before it is enqueued.
    WaitingShips().Clear();
    for (const auto& ship : mSelectedShips) WaitingShips().Enqueue(ship);
    Hide();
}

void QueueWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) Confirm();
}

WINDOW(UIMultiBattleSelectShipQueueWindow, .layer = UILayerOrder::POP)
