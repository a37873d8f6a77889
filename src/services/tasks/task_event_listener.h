// Events in the game that advance tasks. Only for tasks whose progress the client counts itself.
#pragma once

#include <memory>

#include "base/event.h"
#include "protocol/player/player_types.pb.h"

// Passes game events on through one object, so that tasks need not know which service or battle
// code reports them. RegisterEvents connects the handlers for crews, ships and accounts to their
// services, while the battle methods have to be called directly. A handler raises the matching
// event with the arguments it got and neither checks nor stores them.
class BattleBuff;
class CrewItemData;
class ShipItemData;
class ShipObject;

class TaskEventListener : public Tracked {
public:
    using Ship = const std::shared_ptr<ShipItemData>&;
    using Crew = const std::shared_ptr<CrewItemData>&;

    // Also calls OnBindAccount for the external accounts that are already bound.
    void RegisterEvents();

    void OnBattleStart() { OnBattleStartListener.Raise(); }
    void OnBattleEnd() { OnBattleEndListener.Raise(); }  // call it when the server has confirmed the battle's end
    void OnShipKilledInBattle(ShipObject* ship, ShipObject* killer) {
        OnShipKilledInBattleListener.Raise(ship, killer);
    }
    void OnPlaceBuffOnShip(ShipObject* targetShip, BattleBuff* buff) {
        OnPlaceBuffOnShipListener.Raise(targetShip, buff);
    }
    void OnManuallyRemoveBuff(ShipObject* targetShip, BattleBuff* buff) {
        OnManuallyRemoveBuffListener.Raise(targetShip, buff);
    }
    // Raised for whatever crew update arrives, since nothing here checks that the crew was
    // equipped.
    void OnUpdateShipCrew(Crew crew) { OnShipCrewEquippedListener.Raise(crew); }
    void OnShipAttrChanged(Ship ship) { OnShipAttrChangedListener.Raise(ship); }
    void OnNewShipAdded(Ship ship) { OnNewShipAddedListener.Raise(ship); }
    void OnShipRemoved(Ship ship) { OnRemovedShipListener.Raise(ship); }
    void OnShipUnlockMastery(Ship ship) { OnShipUnlockMasteryListener.Raise(ship); }
    void OnBindAccount(protocol::ChannelType channelType) { OnBindAccountListener.Raise(channelType); }
    void OnBindEmail() { OnBindEmailListener.Raise(); }

    Event<> OnBattleStartListener, OnBattleEndListener;
    // The killed ship comes first, then the killer. Both have the same type, so the compiler does
    // not notice a swap.
    Event<ShipObject*, ShipObject*> OnShipKilledInBattleListener;
    Event<ShipObject*, BattleBuff*> OnPlaceBuffOnShipListener, OnManuallyRemoveBuffListener;
    // The argument is a reference to a shared_ptr, so a subscriber that keeps the crew must copy
    // the pointer.
    Event<Crew> OnShipCrewEquippedListener;
    Event<Ship> OnShipAttrChangedListener, OnNewShipAddedListener, OnRemovedShipListener, OnShipUnlockMasteryListener;
    Event<protocol::ChannelType> OnBindAccountListener;
    Event<> OnBindEmailListener;
};
