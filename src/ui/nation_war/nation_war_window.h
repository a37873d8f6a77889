// The map of the nation war.
#pragma once

#include <map>

#include "services/nation_war/nation_war_service.h"
#include "ui/modes/map_window.h"

namespace lobby {
// Declarations are enough here, because this header uses the three types only as pointers,
// references or template arguments.
class UI_CampaignStarReward_Item;
class UI_NationWar_Item;
class UI_NationWar_Main;
}  // namespace lobby

class UINationWarWindow : public WindowOf<lobby::UI_NationWar_Main, UIMapWindow> {
public:
    static void Show();
    static void BackShow();

    LobbyCommonTopBar TopBar() override;
    std::string GetLoadSceneName() const override;

private:
    // Pairs a marker with its point in the scene. The marker is a plain pointer that this struct
    // does not own.
    struct NationWarPointInfo {
        lobby::UI_NationWar_Item* NationWarItem;
        Ref<BattleModeScenePointConfig> PointConfig;
    };

    void Init() override;
    void OnShow() override;
    void BuildMarkers() override;
    void PlaceMarkers() override;
    lobby::UI_NationWar_Item& MarkerAt(int index);  // creates the marker on first use

    void InitStarRewards();
    // The task may still be running after this call returns, so `reward` has to stay valid until
    // it ends.
    Task<> OnStarRewardClick(const nation_war_star_reward_raw* reward);
    void OnTakenStarReward(int rewardId);
    bool IsPartTaken() const;

    std::vector<NationWarPointInfo> mNationWarPointInfos;
    std::map<int, lobby::UI_CampaignStarReward_Item*> mStarRewardItemDict;  // the visible rewards, by id
};
