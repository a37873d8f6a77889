// Chooses the ships that defend the player against raids.
#pragma once

#include "base/task.h"
#include "items/battle_team.h"
#include "ui/framework/ui_window.h"

namespace common {
class UI_Button_Ship_S_Multiply_Formation;
}
namespace lobby {
class UI_Raid_DefenceSlot;
class UI_Raid_SetDefenceTeam_Main_Transition;
}  // namespace lobby

class UISetRaidDefenceTeamWindow : public WindowOf<lobby::UI_Raid_SetDefenceTeam_Main_Transition> {
public:
    // Called after a changed team has been accepted and stored, but not if the team was unchanged
    // or the request failed.
    Callback<void()> OnDefenceTeamChange;

private:
    using Ship = std::shared_ptr<ShipItemData>;

    void Init() override;
    void OnShow() override;
    void ListShips();
    void RefreshShips();
    void RenderSlot(lobby::UI_Raid_DefenceSlot& item, const FormationSlotModel& slot);
    void RenderShip(common::UI_Button_Ship_S_Multiply_Formation& item, const Ship& ship);
    // Returns a pointer into mDefendFormationMembers, so it must not be kept across a wait or a
    // reload of the slots; null means that no slot matches.
    FormationSlotModel* SlotOf(const Ship& ship);  // for nullptr, returns the first empty slot
    Task<> OnShipClick(Ship ship);
    void AddSelectShip(const Ship& ship);
    Task<> SaveDefendFormation();

    // The team being edited. A slot without a ship keeps its entry with a null Ship, so taking out
    // one ship doesn't move the others.
    std::vector<FormationSlotModel> mDefendFormationMembers;
};
