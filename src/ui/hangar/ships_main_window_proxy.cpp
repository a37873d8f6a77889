/*
 * Keeps the hangar window's list of ships, the current ship and its crew sets, and raises events
 * so that a view can redraw. Show fetches the list in the chosen order and then settles the
 * selection; this falls back on the first ship of that list, so it must come second. A ship
 * becomes current through SetSelectShip, which refreshes the crew sets as well. Questions and
 * commands about single ships are passed on to ShipBagService by id.
 */
#include "ui/hangar/ships_main_window_proxy.h"

#include <algorithm>

#include "protocol/crew/crew.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/account/custom_data_service.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/hangar/ship_scene_service.h"
#include "services/service_manager.h"

void ShipsMainWindowProxy::RegisterMessageOnShow() {
    Listen(Service<ShipBagService>().OnShipBuySlotAckMsgRsp, [this](const protocol::ShipBuySlotAckMsg& answer) {
        // The stored list is sent again with a freshly read slot count; a refused purchase raises
        // nothing.
        if (answer.ret() == protocol::RcOk)
            OnUpdateShips.Raise(mModel.Ships, Service<ShipBagService>().GetShipSlotMaxNum());
    });
    Listen(Service<CrewService>().OnUpdateShipCrewNtfMsgRsp, [this](const CrewService::Crew& crew) {
        if (IsCurrent(crew->ShipId())) SetCrewSetInfos();
    });
    Listen(Service<CrewService>().OnRemoveShipCrewNtfMsgRsp, [this](const protocol::RemoveShipCrewNtfMsg& notice) {
        // One notice can name several ships, and a single match with the current ship is enough to
        // rebuild its sets.
        if (std::ranges::any_of(notice.ship_crews(), [this](const auto& gone) { return IsCurrent(gone.ship_id()); }))
            SetCrewSetInfos();
    });
}

void ShipsMainWindowProxy::SetShipSortType(ShipsOrderType order) {
    // Choosing the same order again must not fetch the list or raise the selection events a second
    // time.
    if (order == mModel.ShipSortType) return;
    mModel.ShipSortType = order;
    Show();
}

void ShipsMainWindowProxy::Show() {
    SetShips();
    SetDefaultSelectShip();
}

void ShipsMainWindowProxy::Hide() { Service<CustomDataService>().Save(); }

void ShipsMainWindowProxy::SetShips() {
    mModel.Ships = Service<ShipBagService>().GetAllShip(mModel.ShipSortType);
    OnUpdateShips.Raise(mModel.Ships, Service<ShipBagService>().GetShipSlotMaxNum());
}

void ShipsMainWindowProxy::SetDefaultSelectShip() {
    // The bag is asked by id because the kept ship may have left it since it was selected.
    if (mModel.CurrentShip && Service<ShipBagService>().IsExist(mModel.CurrentShip->Id()))
        SetSelectShip(mModel.CurrentShip);
    else if (!mModel.Ships.empty()) SetSelectShip(mModel.Ships.front());
    else ClearSelectedShip();
}

void ShipsMainWindowProxy::ShipSlotItemClick(const Ship& ship) {
    if (ship) SetSelectShip(ship);
    else SetDefaultSelectShip();
}

// Needs a ship that is not null. CurrentShip is stored first because SetCrewSetInfos reads the
// ship's id from the model.
void ShipsMainWindowProxy::SetSelectShip(Ship ship) {
    mModel.CurrentShip = ship;
    SetCrewSetInfos();
    Service<ShipBagService>().ReadNewReceivedShip(ship->Id());
    UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
    OnShipSelected.Raise(ship);
}

void ShipsMainWindowProxy::SetCrewSetInfos() {
    const CrewList* crews = Service<CrewService>().GetShipCrews(mModel.CurrentShip->Id());
    // A null crew list counts as empty, so listeners still get an update that replaces the
    // previous ship's sets.
    mModel.CrewSetInfos = CrewItemData::GetSetInfos(crews ? *crews : CrewList{});
    OnCrewSetInfoUpdate.Raise(mModel.CrewSetInfos);
}

void ShipsMainWindowProxy::ReadAllNewReceivedShips() { Service<ShipBagService>().ReadAllNewReceivedShips(); }
bool ShipsMainWindowProxy::IsShipLocked(uint64_t id) const { return Service<ShipBagService>().IsShipLocked(id); }
bool ShipsMainWindowProxy::IsShipLiked(uint64_t id) const { return Service<ShipBagService>().IsShipLiked(id); }
bool ShipsMainWindowProxy::IsNewReceived(uint64_t id) const { return Service<ShipBagService>().IsNewReceivedShip(id); }
bool ShipsMainWindowProxy::IsCanBuyShip() const { return Service<ShipBagService>().IsShipSlotAvaBuy(); }

bool ShipsMainWindowProxy::IsHasNewShipScene() const { return Service<ShipSceneService>().IsHasNewScene(); }

void ShipsMainWindowProxy::ShipLockButtonClick(bool isLock) {
    if (mModel.CurrentShip) Service<ShipBagService>().SetShipLock(mModel.CurrentShip->Id(), isLock);
}

void ShipsMainWindowProxy::ShipLikeButtonClick(bool isLike) {
    if (mModel.CurrentShip) Service<ShipBagService>().SetShipLike(mModel.CurrentShip->Id(), isLike);
}
