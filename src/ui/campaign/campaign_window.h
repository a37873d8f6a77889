// The campaign's map.
#pragma once

#include "ui/campaign/campaign_info_view.h"
#include "ui/framework/ui_view_component_pool.h"
#include "ui/modes/map_window.h"

namespace lobby {
class UI_Campaign_Main;
}

class UICampaignWindow : public WindowOf<lobby::UI_Campaign_Main, UIMapWindow> {
public:
    static void Show();
    static void BackShow();  // returns to the window on the back stack, or opens a new one

    void SetHard(int hard) { mProxy->SetCampaignHard(hard); }

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    void Init() override;
    void OnShow() override;
    void BuildMarkers() override { mProxy->InitCampaigns(); }
    void PlaceMarkers() override;
    void ShowChapters();
    void OnCampaignInfoClick(const CampaignItemModel& chapter);
    void OnUpdateCampaignStarRewardItems(const CampaignStarRewardModel& model);
    Task<> OnStarRewardItemClick(CampaignStarRewardItemModel reward);

    CampaignWindowProxy* mProxy = nullptr;
    std::optional<UIViewComponentPool<UICampaignInfoView>> mCampaignInfoViewPool;
};

std::vector<std::string> NamesOfDifficulties();  // only difficulties with levels, the easiest first
std::string WhatOpensChapter(const campaign_info_raw& chapter, int hard);
