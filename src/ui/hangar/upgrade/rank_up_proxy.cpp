#include "ui/hangar/upgrade/rank_up_proxy.h"

#include "items/item_kinds.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/item/item_bag.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "ui/common/ask_server.h"
#include "ui/hangar/upgrade/upgrade_stock.h"

bool IsReadyToRankUp(const ShipItemData& ship) {
    return ship.LevelRankAttribute().IsLevelMax && !ship.LevelRankAttribute().IsRankMax;
}

void ShipRankUpViewProxy::Show() {
    Listen(Service<UniversalBagService>().onChangedItemRsp, [this](const protocol::ItemChgNtfMsg& notice) {
        if (notice.source() == protocol::IcsResSupply) OnResUpdate.Raise();
    });
    RefreshAllShipsState();
}

// --- The list

void ShipRankUpViewProxy::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    mViewModel.Ship = ship;
    OnShipUpdate.Raise(ship);
    if (ship) SetRankUpItems();
    ClearSelectedShips();
}

void ShipRankUpViewProxy::SetShipSortType(ShipsOrderType sortType) {
    if (std::exchange(mViewModel.ShipSortType, sortType) == sortType) return;
    SetRankUpItems();
    ClearSelectedShips();
}

void ShipRankUpViewProxy::SetRankUpItems() {
    ShipUpgradeItems& entries = mViewModel.ShipRankUpItems;
    entries.clear();
    if (Ship()) {
        const int rank = Ship()->Star();
        for (const auto& ship : Service<ShipBagService>().GetAllShip(ShipSortType()))
            if (ship->Id() != Ship()->Id() && ship->Star() == rank) entries.push_back(MakeUpgradeItem(ship));
        for (const auto& stack : Service<UniversalBagService>().Data().GetItems(protocol::ITEM_TYPE_ShipRankup))
            if (stack->ItemBaseData()->p1 == rank) AddEachUnit(entries, *stack);
    }
    OnAllAvailableRankUpItemsUpdate.Raise(entries);
}

void ShipRankUpViewProxy::RefreshAllShipsState() {
    if (!Ship()) return;
    for (const ShipUpgradeItem& entry : mViewModel.ShipRankUpItems) entry->RefreshState();
    OnAllAvailableRankUpItemsUpdate.Raise(mViewModel.ShipRankUpItems);
}

// --- The selection

void ShipRankUpViewProxy::ClearSelectedShips() {
    mViewModel.IsCanRankUp = false;
    mViewModel.SelectedRankUpItems.clear();
    OnSelectedRankUpItemsUpdate.Raise(nullptr);
}

bool ShipRankUpViewProxy::CheckCanSelectMoreItem() const {
    return Ship() && IsReadyToRankUp(*Ship()) && std::ssize(SelectedRankUpItems()) < Ship()->Star();
}

void ShipRankUpViewProxy::SetShipRankUpItemSelected(const ShipUpgradeItem& entry, bool selected) {
    CommonItemList& selection = mViewModel.SelectedRankUpItems;
    entry->State = selected ? ShipUpgradeItemModelState::Selected : ShipUpgradeItemModelState::None;
    if (!selected) std::erase(selection, entry->Item);
    else if (std::ranges::count(selection, entry->Item) == 0) selection.push_back(entry->Item);
    else return;

    mViewModel.IsCanRankUp = IsReadyToRankUp(*Ship()) && std::ssize(selection) == Ship()->Star();
    RefreshAllShipsState();
    OnSelectedRankUpItemsUpdate.Raise(&selection);
}

Task<> ShipRankUpViewProxy::SendRankUpAck() {
    if (mViewModel.ShipRankUpItems.empty()) co_return;
    mViewModel.BeforeShip = Ship()->Clone();
    const auto answer = co_await AskServer(
        Service<ShipBagService>().SendShipRankLvUpReqMsg(*Ship(), SelectedRankUpItems()), OnRefusal::PassOn);
    if (!answer) co_return;
    if (answer->ret() == protocol::RcOk) SetShip(std::shared_ptr(Ship()));
    OnShipRankUpRsp.Raise(answer->ret());
}
