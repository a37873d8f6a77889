// Moves ships between the list and the slots.
#pragma once

#include "ui/formation/formation_model.h"

class FormationProxyController : public Tracked {
public:
    using Ship = std::shared_ptr<ShipItemData>;
    using Entries = std::vector<FormationShipItemModel>;

    explicit FormationProxyController(BattleFormationViewModel& model) : mModel(model) {}

    ::FormationSlots& FormationSlots() const { return mModel.PlayerFormationSlotModels; }
    Entries& AvailableShips() const { return mModel.AvailableShipItemModels; }
    Entries& DisabledShips() const { return mModel.DisabledShipItemModels; }
    bool IsFormationSlotFull() const;

    void SetShipSelect(Ship ship, bool select);  // if true, moves the ship into the first empty slot
    void AddShipToFormationSlot(const Ship& ship);
    void AddShipToFormationSlot(Ship ship, FormationSlotModel& slot);  // the slot's previous ship returns to the list
    void RemoveShipFromFormationSlot(const Ship& ship);
    void SwapPlayerFormationSlotShip(FormationSlotModel& from, FormationSlotModel& to);
    void SetShipFormationSetting(const google::protobuf::RepeatedPtrField<protocol::ShipInfo>& ships, int settingIndex);
    void UpdateShipSlotFullState();

    Event<const FormationSlotModel&> OnUpdateFormationSlot;
    Event<int> OnUpdateShip;  // passes the ship's index in AvailableShips()

private:
    FormationShipItemModel* EntryOf(const Ship& ship) const;
    void SetState(FormationShipItemModel& entry, FormationShipItemModel::StateType state);
    void Replace(const Ship& leaving, const Ship& coming);

    BattleFormationViewModel& mModel;
};
