// Data of the campaign's map in the selected difficulty.
#pragma once

#include "services/session_service.h"
#include "ui/framework/while_shown.h"

class BattleModeScenePointConfig;
class CampaignService;
struct campaign_info_raw;
struct campaign_star_reward_raw;

namespace protocol {
class TakeCampaignStarAwardAckMsg;
}

enum class CampaignState { Normal, Current, Locked };  // Current: the chapter with the next level

struct CampaignItemModel {
    const campaign_info_raw* CampaignInfoRaw = nullptr;
    Ref<BattleModeScenePointConfig> Config;
    int Star = 0;
    CampaignState State = CampaignState::Normal;
};

struct CampaignStarRewardItemModel {
    const campaign_star_reward_raw* CampaignStarRewardRaw = nullptr;
    bool IsReceiveReward = false, AvaReceiveReward = false;
    float Progress = 0;  // from the previous reward (0) to this one (1)
    bool IsLastReward = false;
    bool CanShow = false;
    int Chapter = 0;  // number of the reward's group, from 1; a group has three rewards
};

struct CampaignStarRewardModel {
    int Star = 0, Target = 0;  // the player's stars, and those needed for the last visible reward
    std::vector<CampaignStarRewardItemModel> RewardItemModels;
};

class CampaignWindowProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    int CampaignHard() const { return mHard; }
    void SetCampaignHard(int hard);
    void InitCampaigns();
    Reply<protocol::TakeCampaignStarAwardAckMsg> SendGetStarReward(const CampaignStarRewardItemModel& reward);
    void UpdateCampaignStarRewardItems();

    const std::vector<CampaignItemModel>& CampaignItemModels() const { return mCampaignItemModels; }
    // The first event is raised when the list of chapters is rebuilt, the second when the difficulty changes.
    Event<> OnInitCampaignItems, OnUpdateCampaignItems;
    Event<const CampaignStarRewardModel&> OnUpdateCampaignStarRewardItems;
    Event<int, int> OnTotalStarUpdate;

private:
    void InitMapCampaignItems();
    void FollowLastBattle();
    void LeaveLockedDifficulty();
    void UpdateCampaignByHard();

    CampaignService* mCampaignService = nullptr;
    std::vector<CampaignItemModel> mCampaignItemModels;
    int mHard = 1, mLastBattleCount = -1;
};
