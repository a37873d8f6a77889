// How the player puts a team together for the siege: a tap on a ship in his bag takes her into the first free place, a
// tap on her there or in the team takes her out. The windows for the defence, the reserve and the attack share it; each
// draws the team in its own way.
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
    std::vector<int> usedList;   // the ids of ships that are placed elsewhere, or have fought
    std::vector<int> limitList;  // of those that may not fight there
    std::string usedTip;         // what a tap on one that is used says; empty: nothing
    std::string lockedTip = {};  // why nothing can be changed; empty when it can
};

class SiegeTeamBuilder : public Tracked {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    SiegeTeamBuilder(ui::List& bag, ui::Object& sortButton, ShipItemList team, SiegeTeamRules rules);

    const ShipItemList& Team() const { return mTeam; }  // a null in the places that are free
    Callback<void()> onTeamChanged;

    bool IsShipSelected(const ShipItemData& ship) const;
    bool IsShipUsed(const ShipItemData& ship) const;
    bool IsShipLimited(const ShipItemData& ship) const;
    bool IsFormationFull() const;
    bool TryEdit() const;  // else it tells the player why not

    Task<> BagShipClickFunc(Ship ship);
    void TeamShipClickFunc(const Ship& ship);
    void CloseQuestion();  // whether a ship may leave her training
    void RenderSlot(lobby::UI_Formation_Slot& item, const FormationSlotModel& slot);  // of the team

private:
    bool MayFight(const ShipItemData& ship) const;  // else it tells the player why not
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

// The player's own ships that defend towers or wait in the reserve.
std::vector<int> ShipsThatDefendInSiege();
