/*
 * Keeps the formation slots and the states of the ships in the list in step. When SetShipSelect
 * moves a ship, the slot changes first, then the ship's entry, and UpdateShipSlotFullState finally
 * locks or unlocks the remaining entries. Each change raises an event, so that listeners can
 * redraw just that slot or entry. The slots and entries belong to the model, which must outlive
 * the controller.
 */
#include "ui/formation/formation_proxy_controller.h"

#include "base/entries.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

using EntryState = FormationShipItemModel::StateType;

FormationShipItemModel* FormationProxyController::EntryOf(const Ship& ship) const {
    return FindEntry(AvailableShips(), ship, &FormationShipItemModel::Ship);
}

void FormationProxyController::SetState(FormationShipItemModel& entry, EntryState state) {
    entry.State = state;
    // The index is the entry's distance from the start of the vector, so the entry must be an
    // element of AvailableShips(), not a copy.
    OnUpdateShip.Raise(static_cast<int>(&entry - AvailableShips().data()));
}

// Null stands for an empty slot.
void FormationProxyController::Replace(const Ship& leaving, const Ship& coming) {
    // Searching for null finds the first empty slot. Without a match nothing changes and no event
    // is raised.
    const auto slot = std::ranges::find(FormationSlots(), leaving, &FormationSlotModel::Ship);
    if (slot == FormationSlots().end()) return;
    slot->Ship = coming;
    OnUpdateFormationSlot.Raise(*slot);
}

void FormationProxyController::AddShipToFormationSlot(const Ship& ship) { Replace(nullptr, ship); }
void FormationProxyController::RemoveShipFromFormationSlot(const Ship& ship) { Replace(ship, nullptr); }

void FormationProxyController::SetShipSelect(Ship ship, bool select) {
    if (mModel.Formation) mModel.Formation->set_pre_setting_id(0);
    FormationShipItemModel* entry = EntryOf(ship);
    // A ship enters only from EnableSelect and leaves only from InSideFormation, so repeating a
    // call moves nothing.
    if (!entry || entry->State != (select ? EntryState::EnableSelect : EntryState::InSideFormation)) return;
    if (select) AddShipToFormationSlot(ship);
    else RemoveShipFromFormationSlot(ship);
    SetState(*entry, select ? EntryState::InSideFormation : EntryState::EnableSelect);
    UpdateShipSlotFullState();
}

void FormationProxyController::AddShipToFormationSlot(Ship ship, FormationSlotModel& slot) {
    FormationShipItemModel* entry = EntryOf(ship);
    if (!entry || slot.Ship == ship) return;
    if (mModel.Formation) mModel.Formation->set_pre_setting_id(0);
    // An empty slot has no entry to release.
    if (FormationShipItemModel* replaced = EntryOf(slot.Ship)) SetState(*replaced, EntryState::EnableSelect);
    slot.Ship = ship;
    OnUpdateFormationSlot.Raise(slot);
    SetState(*entry, EntryState::InSideFormation);
    UpdateShipSlotFullState();
}

void FormationProxyController::SwapPlayerFormationSlotShip(FormationSlotModel& from, FormationSlotModel& to) {
    // Covers a slot swapped with itself and two empty slots.
    if (from.Ship == to.Ship) return;
    std::swap(from.Ship, to.Ship);
    OnUpdateFormationSlot.Raise(from);
    OnUpdateFormationSlot.Raise(to);
}

bool FormationProxyController::IsFormationSlotFull() const {
    return std::ranges::count(FormationSlots(), nullptr, &FormationSlotModel::Ship) == 0;
}

void FormationProxyController::UpdateShipSlotFullState() {
    const EntryState state = IsFormationSlotFull() ? EntryState::DisableSelect : EntryState::EnableSelect;
    for (FormationShipItemModel& entry : AvailableShips())
        if (entry.State != EntryState::InSideFormation && entry.State != EntryState::Dead) SetState(entry, state);
}

void FormationProxyController::SetShipFormationSetting(
    const google::protobuf::RepeatedPtrField<protocol::ShipInfo>& ships, int settingIndex) {
    if (ships.empty()) return;
    for (const FormationSlotModel& slot : FormationSlots()) SetShipSelect(slot.Ship, false);
    for (const protocol::ShipInfo& ship : ships) SetShipSelect(Service<ShipBagService>().GetShip(ship.id()), true);
    // Must come last, because each SetShipSelect above resets the id to 0. Index 0 is stored as 1.
    if (mModel.Formation) mModel.Formation->set_pre_setting_id(settingIndex + 1);
}
