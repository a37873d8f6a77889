// The ships that defend the player against raids.
#pragma once

#include "items/battle_team.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/ship_basin_slot.h"

namespace lobby {
class UI_DefenceTeam_Item;
class UI_Raid_DefenceFormation_Main;
}  // namespace lobby

class UIShipPvpRaidDefenceTeamSlot : public UIShipBasinSlot {
public:
    UIShipPvpRaidDefenceTeamSlot(int slotIndex, lobby::UI_DefenceTeam_Item& uiItem);
    void SetShipData(const FormationSlotModel* slotModel);  // null for an empty slot

private:
    void SetEffect() override { ShowGlow(Glow::Blue); }

    lobby::UI_DefenceTeam_Item& mUIDefenceTeamItem;
};

class UIPvpDefendFormationView : public ViewOf<lobby::UI_Raid_DefenceFormation_Main> {
public:
    void ShowView();  // does nothing if the slots are already shown
    void DisposeShipSlots();
    void UpdateAllShipSlot();
    void UpdateSlot(int index);
    void OnDefenceTeamChange() { UpdateAllShipSlot(); }

private:
    void Init() override;
    void OnShow() override { ShowView(); }
    void ShowTeam();

    std::vector<std::unique_ptr<UIShipPvpRaidDefenceTeamSlot>> mDefenceShipSlotList;
    bool mIsShowView = false;
};
