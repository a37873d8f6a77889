// The team for a level of the campaign. It is shown with the level's row, a const campaign_level_raw*.
#pragma once

#include "ui/formation/formation_window.h"

struct campaign_level_raw;

namespace lobby {
class UI_Campaign_Formation_Main;
}

// The levels of a chapter that have as many slots share their team, which is saved under this key.
std::string KeyOfCampaignTeam(const campaign_level_raw& level);

class UICampaignFormationWindow : public WindowOf<lobby::UI_Campaign_Formation_Main, UIFormationWindow> {
public:
    static Task<> Show(const campaign_level_raw* level);  // when the saved team has come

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
