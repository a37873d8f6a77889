// Shows the player's and the opponent's team before a raid.
#pragma once

#include "ui/formation/formation_window.h"

namespace lobby {
class UI_Raid_Formation_Main;
}

class UIPvpFormationWindow : public WindowOf<lobby::UI_Raid_Formation_Main, UIFormationWindow> {
    void Init() override;
    void SetData(std::any opponent) override;
    Task<> StartBattle();
    Task<> OfferOtherOpponents(uint64_t playerId);
    void OnBattleError() { After(50, &UIPvpFormationWindow::Back); }
};

std::shared_ptr<UniversalItemData> CostOfRaid();
