// The player's activities: which ones there are for him, what each is like, and how far he is in each. Its code:
// activity_service.cpp has the list and the messages, activity_queries.cpp the questions by kind,
// activity_reminders.cpp red dots and what pops up.
#pragma once

#include <tsl/ordered_map.h>

#include <list>
#include <vector>

#include "services/activities/activity_info.h"
#include "services/lobby_session_service.h"
#include "services/operator_data/activity_backstage_data.h"

namespace protocol {
class AccumulatedRechargeActivityInfoConfig;
class ClientTriggerActivityAckMsg;
class PointsActivityConfig;
class ReloadActivityDataAckMsg;
class ShipRoadActivityInfoConfig;
class ShipRoadActivityInfoRewardRaw;
class SuperRaidActivityConfig;
class TakeDailyPersistRechargeActivityAwardAckMsg;
class TakeLoginActivityAwardAckMsg;
class TakeNationMonthActivityPointsRewardAckMsg;
class TakePersistRechargeActivityAwardAckMsg;
class TakePointsActivityRewardAckMsg;
class TournamentActivityInfoConfig;
class UnlockShipRoadActivityPosAckMsg;
class UpdateActivityNtfMsg;
class UpdateActivityVerNtfMsg;
class UpdateDailyPersistRechargeActivityNtfMsg;
class UpdatePersistRechargeActivityNtfMsg;
class UpdatePointsActivityNtfMsg;
class UpdateShipRoadActivityPointsBeginNtfMsg;
class UpdateShipRoadActivityPointsEndNtfMsg;
class UpdateShipRoadActivityPointsNtfMsg;
}  // namespace protocol

class CommonItemData;

struct ActivityServiceData {
    std::list<ActivityInfo> ActivityInfos;
    std::string ActivityVer;  // of the published list that the player's belongs to
    std::string openedKey;    // on the device
    std::vector<uint32_t> openedIds;
};

class ActivityService : public LobbySessionService {
public:
    // In the order of the player's list. A reload may lack one: who keeps it holds a Ref.
    using Activities = std::vector<ActivityInfo*>;
    // Null when nothing is published. It stays good when something newer is.
    template <class Record>
    using Config = std::shared_ptr<const Record>;
    using BundleConfig = Config<protocol::RechargeBundleShopActivityConfig>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    static inline bool IsInBattle = false;  // the lobby's scene says so

    // --- The list
    const std::list<ActivityInfo>& ActivityInfos() const { return mData.ActivityInfos; }
    ActivityInfo* GetActivityInfo(int activityId);  // null when the player has none
    Activities GetActivityInfos(protocol::ActivityType activityType);
    Activities GetValidActivityInfos(protocol::ActivityType activityType);
    Activities GetActiveActivityInfos(protocol::ActivityType activityType);
    std::vector<uint32_t> GetNoMatchActivityInfos() const;  // those that the published list does not know

    // When the operators have published a newer list than the player's. The callback comes at once when they have not.
    void SendReloadActivityDataReqMsg(Callback<void()> callback = {});
    Event<> OnReloadActivityDataAckMsgRsp;  // the new list is here, with its configuration
    Event<const ActivityInfo&> OnUpdateActivityNtfMsgRsp;
    Event<const ActivityInfo&> OnActivityInfoExpired;  // once for each

    // --- Requests. Their events are raised for refusals too, but for the nation month's.
    Reply<protocol::ClientTriggerActivityAckMsg> SendClientTriggerActivityReqMsg(uint32_t activityId);
    Reply<protocol::TakeLoginActivityAwardAckMsg> SendTakeLoginActivityAwardReqMsg(uint32_t activityId);
    Reply<protocol::TakePointsActivityRewardAckMsg> SendTakePointsActivityRewardAckMsg(uint32_t activityId,
                                                                                       uint32_t points);
    Reply<protocol::TakeNationMonthActivityPointsRewardAckMsg> SendTakeNationMonthRewards(uint32_t activityId,
                                                                                          uint32_t points);
    Reply<protocol::UnlockShipRoadActivityPosAckMsg> SendUnlockShipRoadActivityPosReqMsg(uint32_t activityId,
                                                                                         uint32_t positionId);
    Reply<protocol::TakePersistRechargeActivityAwardAckMsg> SendTakePersistRechargeActivityAwardReqMsg(
        uint32_t activityId, uint32_t grade);
    Reply<protocol::TakeDailyPersistRechargeActivityAwardAckMsg> SendTakeDailyPersistRechargeActivityAwardReqMsg(
        uint32_t activityId, uint32_t grade);

    Event<const protocol::ClientTriggerActivityAckMsg&> OnClientTriggerActivityAckMsgRsp;
    Event<const protocol::TakeLoginActivityAwardAckMsg&> OnTakeLoginActivityAwardAckMsgRsp;
    Event<const protocol::TakePointsActivityRewardAckMsg&> OnTakePointsActivityRewardAckMsgRsp;
    Event<const protocol::UpdatePointsActivityNtfMsg&> OnUpdatePointsActivityNtfMsgRsp;
    Event<const protocol::TakeNationMonthActivityPointsRewardAckMsg&> OnTakeNationMonthActivityPointsRewardAck;
    Event<const protocol::UnlockShipRoadActivityPosAckMsg&> OnUnlockShipRoadActivityPosAckMsgRsp;
    Event<> UpdateShipRoadActivityPointsNtfMsgRsp;
    Event<const protocol::TakePersistRechargeActivityAwardAckMsg&> OnTakePersistRechargeActivityAwardAckMsgRsp;
    Event<const protocol::TakeDailyPersistRechargeActivityAwardAckMsg&>
        OnTakeDailyPersistRechargeActivityAwardAckMsgRsp;
    Event<> OnReloadAccumulatedRecharge;

    // --- What the operators have published
    template <class List>
    static Config<List> GetOneActivityConfig(protocol::ActivityType activityType) {
        return Published().GetOneActivityConfig<List>(activityType);
    }
    // One activity's entry in that list.
    template <class List>
    static auto FindConfig(protocol::ActivityType activityType, uint32_t activityId) {
        using Entry = Config<std::decay_t<decltype(List().list(0))>>;
        if (const auto all = GetOneActivityConfig<List>(activityType))
            for (const auto& entry : all->list())
                if (entry.activity_id() == activityId) return Entry(all, &entry);
        return Entry();
    }
    static Config<protocol::PointsActivityConfig> GetEventActivityInfoConfig(protocol::ActivityType activityType,
                                                                             int activityId);
    static Config<protocol::ShipRoadActivityInfoConfig> GetShipRoadActivityInfoConfig(int activityId);
    static Config<protocol::TournamentActivityInfoConfig> GetTournamentActivityInfoConfig(int activityId);
    static Config<protocol::AccumulatedRechargeActivityInfoConfig> GetAccumulatedRechargeActivityInfoConfig(
        int activityId, protocol::ActivityType type);
    static std::vector<BundleConfig> GetRechargeShopActivityConfigList();  // none for money while purchases are off
    static BundleConfig GetRechargeShopActivityConfig(int activityId);

    // --- Events and tournaments. They are listed from their announcement on.
    Activities GetEventsActivityInfos();  // one of each kind
    Activities GetNationMonthActivityInfos();
    Activities GetTournamentsActivityInfos();
    ActivityInfo* GetCurShipRoadActivityInfo();
    static bool IsHasActivityEventRewardReceive(const ActivityInfo* activityInfo);
    bool IsHasActivityEventsRewardReceive();
    static bool IsShipRoadRewardPointUnlocked(const protocol::ShipRoadActivityInfoRewardRaw& rewardPoint,
                                              const google::protobuf::RepeatedField<uint32_t>& unlockPoint);
    static bool IsEventActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId);
    static bool IsTournamentActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId);  // in his group

    // --- Bundles
    Activities GetRechargeShopActivityInfos();  // on sale
    struct ShopPlace {
        int shopType;
        int activityId;  // 0: no bundle
    };
    ShopPlace TryFindMostSuitableActivity(int requireType);  // an ITEM_SUB_TYPE, or 0 for any
    BundleConfig GetCurShipRoadBundleInfo();

    // --- Favours
    struct SuperRaid {
        ActivityInfo* activity = nullptr;
        Config<protocol::SuperRaidActivityConfig> config;
    };
    std::vector<SuperRaid> GetValidSuperRaidActivities(int subType);
    SuperRaid GetSuperRaidActivity(int subType, uint32_t specialActionInfoId);
    SuperRaid GetSpecialActionSuperRaidActivity(uint32_t specialActionInfoId);
    Activities GetValidFreeRemoveCrewActivities();
    ActivityInfo* GetFreeRemoveCrewActivity();  // the one that ends first

    // --- Rewards for money spent
    struct AccumulatedRecharge {
        ActivityInfo* activity = nullptr;
        protocol::ActivityType type = protocol::AtNone;
    };
    struct RechargePoints {
        int previous = 0, current = 0, next = 0;  // the grades on both sides of what he has spent
    };
    AccumulatedRecharge GetCurAccumulatedRechargeActivityInfo();
    bool IsAccumulatedRechargeActive();
    RechargePoints GetAccumulatedRechargeActivityPoint();
    static bool IsDailyRecharge(protocol::ActivityType type);  // it counts the days on which he has spent enough
    static bool IsHasAccumulatedRechargeActivityReward(const ActivityInfo& activityInfo, protocol::ActivityType type);

    // --- Rewards for coming back
    struct CheckIn {
        ActivityInfo* activity = nullptr;
        int lastReceivedDay = 0, elapsedDayAfterLastReceived = 0;
    };
    CheckIn GetLoginDay7CheckInActivity();
    CheckIn GetLoginRewardCheckInActivity();
    bool IsHasNewPlayerLoginRewardReceive();
    bool IsHasLoginRewardReceive();

    // --- Whom the lobby tells by itself
    bool CheckPopupGoldCard();                     // whether the card has gold for him today
    Event<> OnPopUpsDue;                           // after the login, and when something newer is published
    Event<const BundleConfig&> OnBundleTriggered;  // an offer that has waited for something to happen
    Event<const std::shared_ptr<CommonItemData>&> OnShipRoadPointsGained;

    // --- Red dots, on what he has never opened on this device
    bool IsHasNewActivityEventRedDot(const ActivityInfo& activityInfo) const;
    bool IsHasNewActivityEventsRedDot();
    bool IsHasNewTournamentsActivityRedDot();
    void ReadActivityEventRedDotSerialization(uint32_t activityId);
    void ResetActivityEventRedDot(uint32_t activityId);

protected:
    void RegisterResponseMessages() override;

private:
    static ActivityBackstageData& Published();

    void TakeActivities(const protocol::ActivityInfos& infos);
    ActivityInfo& Merge(const protocol::ActivityInfo& received);
    void EndLastRound(const protocol::ActivityInfo& received);
    void Expire(ActivityInfo& activity);
    protocol::ActivityBody* BodyOf(uint32_t activityId);
    void StartTimer();
    void CheckExpired();
    void AskForNewerList();
    Task<> LoadConfiguration(std::string version);
    void CallWaiting();

    void LoadActivityEventsRedDotSerialization(uint64_t playerId);
    void StoreOpenedIds() const;
    void CheckNeedPopLoginCheckInWindow();

    void OnUpdateActivityNtfMsg(const protocol::UpdateActivityNtfMsg& notice);
    void OnUpdateActivityVerNtfMsg(const protocol::UpdateActivityVerNtfMsg& notice);
    void OnReloadActivityDataAckMsg(const protocol::ReloadActivityDataAckMsg& answer);
    void OnTriggered(const protocol::ClientTriggerActivityAckMsg& answer);
    void OnPoints(const protocol::UpdatePointsActivityNtfMsg& notice);
    void OnPointsReward(const protocol::TakePointsActivityRewardAckMsg& answer);
    void OnNationMonthReward(const protocol::TakeNationMonthActivityPointsRewardAckMsg& answer);
    void OnShipRoadPointsBegin(const protocol::UpdateShipRoadActivityPointsBeginNtfMsg& notice);
    void OnShipRoadPoints(const protocol::UpdateShipRoadActivityPointsNtfMsg& notice);
    void OnShipRoadPointsEnd(const protocol::UpdateShipRoadActivityPointsEndNtfMsg& notice);
    void OnShipRoadUnlocked(const protocol::UnlockShipRoadActivityPosAckMsg& answer);
    void OnRecharge(const protocol::UpdatePersistRechargeActivityNtfMsg& notice);
    void OnRechargeAward(const protocol::TakePersistRechargeActivityAwardAckMsg& answer);
    void OnDailyRecharge(const protocol::UpdateDailyPersistRechargeActivityNtfMsg& notice);
    void OnDailyRechargeAward(const protocol::TakeDailyPersistRechargeActivityAwardAckMsg& answer);

    ActivityServiceData mData;
    std::vector<Callback<void()>> mReloadActivityDataCallback;
    int mTimer = -1;
    tsl::ordered_map<int, int> UpdateShipRoadActivityPointsItems;  // by item, since the last begin notice
};
