// What the campaign's map shows in the chosen difficulty: its chapters, and the rewards for stars.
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

enum class CampaignState { Normal, Current, Locked };  // Current has the next level

struct CampaignItemModel {
    const campaign_info_raw* CampaignInfoRaw = nullptr;
    Ref<BattleModeScenePointConfig> Config;
    int Star = 0;
    CampaignState State = CampaignState::Normal;
};

struct CampaignStarRewardItemModel {
    const campaign_star_reward_raw* CampaignStarRewardRaw = nullptr;
    bool IsReceiveReward = false, AvaReceiveReward = false;
    float Progress = 0;         // from the reward before it, 0 to 1
    bool IsLastReward = false;  // it stands apart, and always
    bool CanShow = false;
    int Chapter = 0;  // its group of three, from 1
};

struct CampaignStarRewardModel {
    int Star = 0, Target = 0;  // what he has, and what the last reward of the shown group needs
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
    Event<> OnInitCampaignItems, OnUpdateCampaignItems;  // other chapters; the same in another difficulty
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
