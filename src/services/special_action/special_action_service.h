// The special actions: opening times, progress and battles.
#pragma once

#include <array>

#include "protocol/battle/special_action_battle_data.pb.h"
#include "protocol/operator_data/event_config.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "rules/special_action_opening.h"
#include "services/activities/activity_service.h"
#include "services/special_action/special_action_service_data.h"

struct special_action_info_raw;

namespace protocol {
class BattleStatisticsNtfMsg;
class ChallengeSpecaiActionFinishAckMsg;
class ChallengeSpecaiActionStartAckMsg;
class UnlockTempSpecialActionAckMsg;
}  // namespace protocol

enum class SpecialActionSubType { None, Normal, LimitTime };  // LimitTime: only open while its activity runs

class SpecialActionService : public LobbySessionService {
public:
    using LevelStatistics = protocol::SpecialActionLvStatisticsInfo;
    struct DropFever {
        ActivityInfo* activity = nullptr;
        ActivityService::Config<protocol::ActivityCrewConfig> config;
    };

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    const SpecialActionServiceData& Data() const { return mData; }

    // --- Opening times
    SpecialActionOpening IsSpecialActionOpen(const special_action_info_raw& action) const;
    static int64_t CalActionEndLeftTime(const special_action_info_raw& action);  // seconds; INT32_MAX without an end
    const protocol::TempSpecialActionInfo* GetTempSpecialActionInfo(int specialActionCfgId) const;  // null if expired

    // --- Progress. Null if the player has won nothing there.
    const protocol::SpecialActionInfo* GetActionInfo(int cfgId) const;
    const LevelStatistics* GetStatisticsInfo(const special_action_level_raw& level) const;
    bool IsLevelUnlock(const special_action_level_raw& level) const;
    bool IsLevelWon(const special_action_level_raw& level) const;

    // --- Activities
    DropFever GetActivityCrewConfig(int specialActionInfoId) const;
    static ActivityService::Activities GetValidLimitTimeSpecialActionActivities();
    static ActivityService::Config<protocol::ActivityLimitTimeSpecialActionConfig> GetLimitTimeSpecialActionConfig(
        uint32_t activityId);
    // An announced activity that has not started, or null.
    static ActivityInfo* NextLimitTimeActivity(int specialActionId);

    // --- The player's choices
    SpecialActionSubType SubType() const { return mSubType; }
    void SetSpecialActionSubType(SpecialActionSubType subType) { mSubType = subType; }
    const ActivityInfo* CurrentLimitTimeActivityInfo() const { return mCurrentLimitTimeActivityInfo; }
    // Returns false, without a change, if no limited activity is running for this action.
    bool SetCurrentLimitTimeSpecialActionActivity(int specialActionId);
    bool HasLimitTimeEnded() const;

    // These are ids of special actions, not of levels.
    static constexpr std::array mIronTwinsLevelIds{31, 32, 33, 34};
    static bool IsIronTwins(int actionId) { return std::ranges::count(mIronTwinsLevelIds, actionId) > 0; }

    // --- Battles. Pass the answer to BattleInfoManager to start one; for replays, the service does that.
    Reply<protocol::ChallengeSpecaiActionStartAckMsg> SendChallengeSpecialActionStartReqMsg(
        const special_action_level_raw& level, const BattleTeam& ships, bool isMultiBattle);
    // ships: null repeats the battle with the same team.
    Reply<protocol::ChallengeSpecaiActionStartAckMsg> SendSpecialActionBattleReplay(const BattleTeam* ships,
                                                                                    bool isMultiBattle);
    void SendStatics(const protocol::BattleStatisticsNtfMsg& statistics);
    Reply<protocol::ChallengeSpecaiActionFinishAckMsg> SendChallengeSpecialActionFinishReqMsg(
        int actionLvId, bool win, float battleTime, int battleTurnCount, int star, int npcCount, int killNpcCount);

    Reply<protocol::UnlockTempSpecialActionAckMsg> SendUnlockTempSpecialActionReqMsg(int cfgId);

    // --- Raised after the state was updated, also for refusals
    Event<const protocol::ChallengeSpecaiActionStartAckMsg&, const special_action_level_raw*>
        OnSpecialActionBattleStartRsp;
    Event<const protocol::ChallengeSpecaiActionFinishAckMsg&> OnChallengeSpecialActionFinishAckMsgRsp;
    Event<const protocol::UnlockTempSpecialActionAckMsg&> OnUnlockTempSpecialActionAckMsgRsp;

private:
    void RegisterResponseMessages() override;
    void OnStart(const protocol::ChallengeSpecaiActionStartAckMsg& answer);
    void OnFinish(const protocol::ChallengeSpecaiActionFinishAckMsg& answer);
    void OnUnlock(const protocol::UnlockTempSpecialActionAckMsg& answer);

    Reply<protocol::ChallengeSpecaiActionStartAckMsg> SendStart(bool isMultiBattle);
    uint32_t CheckAvailableSuperRaidActivityId() const;
    void TakeStatistics(const protocol::ChallengeSpecaiActionFinishAckMsg& answer);

    SpecialActionServiceData mData;
    uint64_t mPlayerCreateTime = 0;
    bool mIsReplay = false;
    SpecialActionSubType mSubType = SpecialActionSubType::Normal;
    Ref<ActivityInfo> mCurrentLimitTimeActivityInfo;
};
