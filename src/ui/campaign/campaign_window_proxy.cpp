/*
 * Works out what the campaign's map shows in the selected difficulty, mHard: chapters with their
 * stars and state, and star rewards with the player's progress. InitCampaigns rebuilds all of it,
 * also after a finished battle, while SetCampaignHard keeps the list of chapters and recalculates
 * its contents. Progress comes from the service each time. Events are raised after the data is
 * updated, so that handlers can read it through the getters.
 */
#include "ui/campaign/campaign_window_proxy.h"

#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/campaign_star_reward_raw.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "scenes/battle_mode_map.h"
#include "services/campaign/campaign_service.h"
#include "services/service_manager.h"
#include "ui/campaign/level_select_proxy.h"
#include "ui/campaign/level_select_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/modes/star_rewards.h"

namespace {

constexpr int kRewardsOfGroup = lobby::UI_StarProgressReward::kRewardsOfPart;

// Shows the first group with an unclaimed reward, or else the last group.
void MarkShownGroup(CampaignStarRewardModel& model) {
    auto& rewards = model.RewardItemModels;
    // Leaves out the separate last reward, so IsLastReward must be set before this function is
    // called.
    const int grouped =
        static_cast<int>(std::ranges::count(rewards, false, &CampaignStarRewardItemModel::IsLastReward));
    // Equals the number of rewards if all have been received.
    const int open = static_cast<int>(std::ranges::find(rewards, false, &CampaignStarRewardItemModel::IsReceiveReward) -
                                      rewards.begin());
    // Rounds down to the start of a group. With seven rewards in groups of three, grouped is 6: if
    // four are received, open is 4 and first is 3. If all are received, 7 is cut to 5, which also
    // gives 3. The outer max covers a list without groups, where grouped - 1 is -1.
    const int first = std::max(std::min(open, grouped - 1), 0) / kRewardsOfGroup * kRewardsOfGroup;
    for (int i = first; i < std::min(first + kRewardsOfGroup, grouped); ++i) {
        rewards[i].CanShow = true;
        // The last pass wins, so Target ends as the need of the group's last reward.
        model.Target = rewards[i].CampaignStarRewardRaw->need_stars;
    }
    // Once the group's target is reached, aims for the final reward: if the group ends at 30 and
    // the final reward needs 35, 32 stars give a target of 35. This also covers a list without
    // groups, where Target is still 0.
    if (!rewards.empty() && model.Star >= model.Target) model.Target = rewards.back().CampaignStarRewardRaw->need_stars;
}

}  // namespace

void CampaignWindowProxy::Init() {
    mCampaignService = ServiceManager::Instance().GetService<CampaignService>();
    mCampaignService->OnCampaignBattleFinishRsp.Add(this, [this] { InitCampaigns(); });
}

void CampaignWindowProxy::InitCampaigns() {
    // Goes first because it may change mHard, which the rewards depend on.
    InitMapCampaignItems();
    UpdateCampaignStarRewardItems();
}

void CampaignWindowProxy::SetCampaignHard(int hard) {
    // Otherwise, FollowLastBattle would replace `hard` with the difficulty of the last battle.
    mLastBattleCount = mCampaignService->CampaignData().CampaignBattleCount;
    if (hard == std::exchange(mHard, hard)) return;
    UpdateCampaignStarRewardItems();
    UpdateCampaignByHard();
    OnUpdateCampaignItems.Raise();
}

// --- Chapters

void CampaignWindowProxy::InitMapCampaignItems() {
    mCampaignItemModels.clear();
    // Without the collector there are no points for chapters, so the list stays empty and
    // OnInitCampaignItems isn't raised.
    if (!CampaignPointCollector::Instance()) return;
    // Comes before the check for a locked difficulty, so that the difficulty it picks is checked
    // too.
    FollowLastBattle();
    LeaveLockedDifficulty();
    // Empty points, and points whose id matches no chapter, get no marker.
    for (const auto& point : CampaignPointCollector::Instance()->Points)
        if (const auto* chapter = point && point->Id > 0 ? campaign_info_raw::GetData(point->Id) : nullptr)
            mCampaignItemModels.push_back({chapter, point});
    UpdateCampaignByHard();
    OnInitCampaignItems.Raise();
}

void CampaignWindowProxy::FollowLastBattle() {
    const CampaignData& progress = mCampaignService->CampaignData();
    // Stores the new count while comparing, so each battle is followed once. The count starts at
    // -1, which makes the first call go on as if a battle had just ended.
    if (progress.CampaignBattleCount == std::exchange(mLastBattleCount, progress.CampaignBattleCount)) return;
    if (const campaign_level_raw* last = progress.CurrentBattleLevel()) mHard = last->hard;
    // A difficulty chosen in the level selection takes precedence over that of the last battle.
    const auto* levels = UIWindowManager::Instance().GetWindow<UICampaignLevelSelectWindow>();
    const auto* chosen = levels ? levels->RetrieveProxy<CampaignLevelSelectWindowProxy>() : nullptr;
    if (chosen && chosen->CampaignInfoRaw()) mHard = chosen->Hard();
}

// The map never opens in a locked difficulty, even if the player viewed it last.
void CampaignWindowProxy::LeaveLockedDifficulty() {
    // One unlocked chapter is enough for the difficulty to count as open.
    const bool isOpen = std::ranges::any_of(campaign_info_raw::GetDataList(), [this](const campaign_info_raw* chapter) {
        return mCampaignService->CampaignData().IsCampaignUnlock(*chapter, mHard);
    });
    if (!isOpen) mHard = 1;
}

void CampaignWindowProxy::UpdateCampaignByHard() {
    const CampaignData& progress = mCampaignService->CampaignData();
    const campaign_level_raw* next = progress.NextBattleLevel;
    for (CampaignItemModel& model : mCampaignItemModels) {
        // The difficulty must match as well, so a map in another difficulty has no current
        // chapter.
        const bool hasNext = next && next->campaign == model.CampaignInfoRaw->id && next->hard == mHard;
        model.Star = progress.GetCampaignStar(model.CampaignInfoRaw->id, mHard);
        // The lock is tested first, so a locked chapter is never shown as current.
        model.State = !progress.IsCampaignUnlock(*model.CampaignInfoRaw, mHard) ? CampaignState::Locked
                      : hasNext                                                 ? CampaignState::Current
                                                                                : CampaignState::Normal;
    }
}

// --- Rewards for stars

void CampaignWindowProxy::UpdateCampaignStarRewardItems() {
    const CampaignData& progress = mCampaignService->CampaignData();
    CampaignStarRewardModel model;
    model.Star = progress.GetCampaignTotalStarByHard(mHard);
    int before = 0;
    // Progress is measured from the previous row's need, which relies on rows sorted by rising
    // need_stars.
    for (const auto* row :
         campaign_star_reward_raw::GetDataListIf([&](const auto& each) { return each.hard == mHard; })) {
        const bool isTaken = progress.IsReceivedStarReward(row->id);
        // With needs of 10, 20 and 30 and 14 stars, this gives 1.4, 0.4 and -0.6, which the clamp
        // below turns into 1, 0.4 and 0. The max prevents a division by zero if two rows need the
        // same number of stars.
        const float way =
            static_cast<float>(model.Star - before) / static_cast<float>(std::max(row->need_stars - before, 1));
        // The size before the insertion is the row's index: in groups of three, the fourth row has
        // 3 / 3 + 1 = 2 as its Chapter.
        model.RewardItemModels.push_back(
            {.CampaignStarRewardRaw = row,
             .IsReceiveReward = isTaken,
             .AvaReceiveReward = !isTaken && model.Star >= row->need_stars,
             .Progress = std::clamp(way, 0.0f, 1.0f),
             .Chapter = static_cast<int>(model.RewardItemModels.size()) / kRewardsOfGroup + 1});
        before = row->need_stars;
    }
    // If the rewards don't divide evenly into groups, the final one is set apart and always
    // visible: the seventh of seven, but none of six. An empty list has no remainder, so back()
    // isn't called on it.
    if (model.RewardItemModels.size() % kRewardsOfGroup != 0)
        model.RewardItemModels.back().IsLastReward = model.RewardItemModels.back().CanShow = true;
    MarkShownGroup(model);
    OnUpdateCampaignStarRewardItems.Raise(model);
    OnTotalStarUpdate.Raise(model.Star, model.Target);
}

Reply<protocol::TakeCampaignStarAwardAckMsg> CampaignWindowProxy::SendGetStarReward(
    const CampaignStarRewardItemModel& reward) {
    // The request names the reward by difficulty and needed stars, not by the row's id.
    return mCampaignService->SendTakeCampaignStarAwardReqMsg(reward.CampaignStarRewardRaw->hard,
                                                             reward.CampaignStarRewardRaw->need_stars);
}
