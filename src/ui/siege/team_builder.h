// Builds a team for the siege. Tapping a ship in the bag adds it to the team or removes it.
#pragma once

#include "base/task.h"
#include "items/battle_team.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_order.h"

struct UIFleetSiegeChooseSortWindowParam;

namespace common {
class UI_Button_Ship_S_Multiply_Formation;
}
namespace lobby {
class UI_Formation_Slot;
}
namespace ui {
class List;
class Object;
}  // namespace ui

struct SiegeTeamRules {
    std::vector<int> usedList;   // ids of ships that are placed elsewhere or have fought
    std::vector<int> limitList;  // ids of ships that the tower's limitations exclude
    std::string usedTip;         // shown when a ship in usedList is tapped; may be empty
    std::string lockedTip = {};  // why nothing can be changed; empty if editing is allowed
};

class SiegeTeamBuilder : public Tracked {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    SiegeTeamBuilder(ui::List& bag, ui::Object& sortButton, ShipItemList team, SiegeTeamRules rules);

    const ShipItemList& Team() const { return mTeam; }  // null in free positions
    Callback<void()> onTeamChanged;

    bool IsShipSelected(const ShipItemData& ship) const;
    bool IsShipUsed(const ShipItemData& ship) const;
    bool IsShipLimited(const ShipItemData& ship) const;
    bool IsFormationFull() const;
    bool TryEdit() const;  // if false, tells the player why

    Task<> BagShipClickFunc(Ship ship);
    void TeamShipClickFunc(const Ship& ship);
    void CloseQuestion();  // closes the question whether to remove a ship from training
    void RenderSlot(lobby::UI_Formation_Slot& item, const FormationSlotModel& slot);

private:
    bool MayFight(const ShipItemData& ship) const;  // if false, tells the player why
    void SelectShip(const Ship& ship);
    void DisSelectShip(const ShipItemData& ship);
    void RefreshTeam();
    void RenderShip(common::UI_Button_Ship_S_Multiply_Formation& item, const Ship& ship);
    void ResortBagShipList();
    void ShowOrderWindow();
    void OnSortChanged(const UIFleetSiegeChooseSortWindowParam& choice);

    Ref<ui::List> mBagView;
    Ref<ui::Object> mSortButton;
    ShipItemList mTeam, mBag;
    SiegeTeamRules mRules;
    bool mIsAsking = false;
    ShipsOrderType mOrder = ShipsOrderType::RANK;
};

// Returns the ids of the player's ships that defend towers or are in the reserve.
std::vector<int> ShipsThatDefendInSiege();
