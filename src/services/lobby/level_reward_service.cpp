/*
 * Tracks which level rewards the player has taken and whether another one can be claimed.
 * InitOnLogin loads the taken levels and subscribes to role updates, so each level change leads to
 * CheckReward, which recomputes the flag and notifies listeners. A successful claim takes the same
 * path once its answer has extended the list.
 */
#include "services/lobby/level_reward_service.h"

#include <algorithm>

#include "config/level_reward_raw.h"
#include "protocol/player/login.pb.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

void LevelRewardService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&LevelRewardService::OnTakePlayerLvRewardAckMsg);
}

void LevelRewardService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const auto& taken = answer.player_assets().level_reward_info().taken_reward_lv();
    // The list has to be filled before CheckReward, which reads it.
    mTakenRewardLv.assign(taken.begin(), taken.end());
    CheckReward(static_cast<int>(answer.base_info().role().lv()));
    Service<UserService>().OnRoleInfoUpdate.Add(
        this, [this](const protocol::PlayerBaseInfo& info) { CheckReward(static_cast<int>(info.role().lv())); });
}

void LevelRewardService::ClearOnLogout() {
    // The subscription captures this, so it is removed here. The lookup may find no UserService,
    // hence the test.
    if (auto* user = ServiceManager::Instance().GetService<UserService>()) user->OnRoleInfoUpdate.Remove(this);
}

bool LevelRewardService::IsClaimedLv(int lv) const { return std::ranges::count(mTakenRewardLv, lv) > 0; }

void LevelRewardService::CheckReward(int lv) {
    // With rows for levels 5, 10 and 15, a player at level 12 who has taken 5 gets true because of
    // 10.
    mIsHasReward = std::ranges::any_of(level_reward_raw::GetDataList(), [&](const level_reward_raw* row) {
        return row->level <= lv && !IsClaimedLv(row->level);
    });
    OnCheckReward.Raise();
}

Reply<protocol::TakePlayerLvRewardAckMsg> LevelRewardService::SendTakeLvRewardReqMsg(int lv) {
    protocol::TakePlayerLvRewardReqMsg request;
    request.set_level(lv);
    return Send<protocol::TakePlayerLvRewardAckMsg>(request);
}

void LevelRewardService::OnTakePlayerLvRewardAckMsg(const protocol::TakePlayerLvRewardAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        mTakenRewardLv.push_back(answer.level());
        CheckReward(static_cast<int>(Service<UserService>().Data().UserInfo.role().lv()));
    }
    // Raised for refusals too, so listeners must look at ret.
    OnGetPlayerLvRewardAckMsg.Raise(answer);
}

SERVICE(LevelRewardService, 50)
