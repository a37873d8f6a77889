// A tower of either fleet: the teams in its slots, and the battles fought there.
#pragma once

#include <map>

#include "base/task.h"
#include "ui/framework/ui_window.h"
#include "ui/siege/tower_slots.h"

namespace siege {
class UI_Component_FleetSiege_DefenceTower;
}

struct UIFleetSiegeDefenceTowerWindowParam {
    bool isOpponent = false;
    int towerCid = 0;
};

class UIFleetSiegeDefenceTowerWindow : public WindowOf<siege::UI_Component_FleetSiege_DefenceTower> {
    void Init() override;
    void OnShow() override;
    void SetData(std::any data) override;
    void OnPageChanged();
    void SetTowerDirty() { After(0, &UIFleetSiegeDefenceTowerWindow::RefreshSlots); }  // many calls cause one refresh
    void RefreshDescList();
    void RefreshSlots();
    void RefreshReport();
    void NamePlayers(std::vector<SiegeTowerSlot>& slots);

    void OnClickButton(const SiegeTowerSlot& slot);
    void OnSlotButtonClick(const SiegeTowerSlot& slot);
    void TryShowFormationWindow(const SiegeTowerSlot& slot);
    Task<> TryShowSetDefenceTeamWindow(SiegeTowerSlot slot);
    Task<> OnCommitSetTeam(int slot, ShipItemList team);

    UIFleetSiegeDefenceTowerWindowParam mParam;
    // Members whose cards were requested, by id. They have no name until their card arrives.
    std::map<uint64_t, protocol::PlayerBriefInfo> mPlayers;
};
