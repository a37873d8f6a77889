// The team for a campaign level. SetData takes the level's row, a const campaign_level_raw*.
#pragma once

#include "ui/formation/formation_window.h"

struct campaign_level_raw;

namespace lobby {
class UI_Campaign_Formation_Main;
}

// Levels of a chapter with the same number of slots share a saved team.
std::string KeyOfCampaignTeam(const campaign_level_raw& level);

class UICampaignFormationWindow : public WindowOf<lobby::UI_Campaign_Formation_Main, UIFormationWindow> {
public:
    static Task<> Show(const campaign_level_raw* level);  // loads the saved team first

    void SetData(std::any level) override;
    void Refresh();
    const campaign_level_raw* CampaignLevelRaw() const { return mCampaignLevelRaw; }
    void OnShowStarLevelWindow();

    std::string BackPageUrl() const override;
    void OnShowBackNavigationWindow(UINavigationWindow* window) override;

private:
    void Init() override;
    void OnShow() override;
    void OnStartBattleClick(const BattleFormationViewModel& model);

    const campaign_level_raw* mCampaignLevelRaw = nullptr;
};
