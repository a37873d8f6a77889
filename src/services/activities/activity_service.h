// The player's activities, with configurations and progress.
#pragma once

#include <tsl/ordered_map.h>

#include <list>
#include <vector>

#include "services/activities/activity_info.h"
#include "services/lobby_session_service.h"
#include "services/operator_data/activity_backstage_data.h"

namespace protocol {
// Declared only, which keeps the generated protobuf headers out of this one. Code that reads these
// messages, or calls FindConfig, has to include the matching .pb.h itself.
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

// State of one login. InitOnLogin replaces it as a whole, so a field added here starts from its
// default for the next player.
struct ActivityServiceData {
    // A std::list, because its entries keep their address while others are added, removed or
    // spliced. TakeActivities and the pointers handed out rely on this.
    std::list<ActivityInfo> ActivityInfos;
    // Version of the player's list as decimal text, which AskForNewerList turns back into a
    // number.
    std::string ActivityVer;
    std::string openedKey;  // storage key of openedIds on the device
    // Emptied at login before LoadActivityEventsRedDotSerialization runs, so that ids from one
    // player's session are not carried into the next.
    std::vector<uint32_t> openedIds;
};

// Joins two sources: the player's records in mData, which change with server messages, and the
// published configurations, which the static Config methods look up. An activity may be in one and
// missing from the other, so expect null from both. Send methods return a Reply to the caller that
// asked, while the events tell other listeners once the records are updated. ClearOnLogout leaves
// the list empty until the next login fills it.
class ActivityService : public LobbySessionService {
public:
    // Keep activities only as Ref, because a reload may remove them.
    using Activities = std::vector<ActivityInfo*>;
    // Configuration of an activity, or null if none is published.
    template <class Record>
    using Config = std::shared_ptr<const Record>;
    using BundleConfig = Config<protocol::RechargeBundleShopActivityConfig>;

    // Expects the published data to have its version by now, because that becomes the version of
    // the player's list.
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // While this is true, OnShipRoadPoints still stores the new totals but collects no gains for
    // OnShipRoadPointsGained.
    static inline bool IsInBattle = false;

    // --- The list
    const std::list<ActivityInfo>& ActivityInfos() const { return mData.ActivityInfos; }
    ActivityInfo* GetActivityInfo(int activityId);  // null if the player does not have it
    Activities GetActivityInfos(protocol::ActivityType activityType);
    Activities GetValidActivityInfos(protocol::ActivityType activityType);
    Activities GetActiveActivityInfos(protocol::ActivityType activityType);
    // The player's activities that are missing from the published list.
    std::vector<uint32_t> GetNoMatchActivityInfos() const;

    // Updates the player's list if the operators have published a newer one, then calls back.
    void SendReloadActivityDataReqMsg(Callback<void()> callback = {});
    // Raised only when the newer configuration has loaded. The callback of
    // SendReloadActivityDataReqMsg, by contrast, also runs after a refusal or a failed load.
    Event<> OnReloadActivityDataAckMsgRsp;
    // Raised once for each activity in a notice, after its record and bundle state are updated but
    // before the check for expiry, so the activity may already be over.
    Event<const ActivityInfo&> OnUpdateActivityNtfMsgRsp;
    // Covers activities that run out, that a reload drops, or whose next round arrives; a new
    // round under the same id counts anew. The activity may already be out of the list, so use it
    // only during the call.
    Event<const ActivityInfo&> OnActivityInfoExpired;  // raised once per activity

    // --- Requests. Their events are also raised for refusals, except for the nation month.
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

    // After a success, the activity is already merged, and OnBundleTriggered has been raised if it
    // has a published bundle.
    Event<const protocol::ClientTriggerActivityAckMsg&> OnClientTriggerActivityAckMsgRsp;
    Event<const protocol::TakeLoginActivityAwardAckMsg&> OnTakeLoginActivityAwardAckMsgRsp;
    Event<const protocol::TakePointsActivityRewardAckMsg&> OnTakePointsActivityRewardAckMsgRsp;
    Event<const protocol::UpdatePointsActivityNtfMsg&> OnUpdatePointsActivityNtfMsgRsp;
    Event<const protocol::TakeNationMonthActivityPointsRewardAckMsg&> OnTakeNationMonthActivityPointsRewardAck;
    Event<const protocol::UnlockShipRoadActivityPosAckMsg&> OnUnlockShipRoadActivityPosAckMsgRsp;
    // Raised once for each points notice and without data, so listeners read the new totals from
    // the activities. The gains themselves follow in OnShipRoadPointsGained.
    Event<> UpdateShipRoadActivityPointsNtfMsgRsp;
    Event<const protocol::TakePersistRechargeActivityAwardAckMsg&> OnTakePersistRechargeActivityAwardAckMsgRsp;
    Event<const protocol::TakeDailyPersistRechargeActivityAwardAckMsg&>
        OnTakeDailyPersistRechargeActivityAwardAckMsgRsp;
    // Shared by the persistent and the daily kind. It follows both progress notices and answers
    // about rewards, including refusals, so it means that a display should be refreshed, not that
    // something has changed.
    Event<> OnReloadAccumulatedRecharge;

    // --- Published configurations
    template <class List>
    static Config<List> GetOneActivityConfig(protocol::ActivityType activityType) {
        return Published().GetOneActivityConfig<List>(activityType);
    }
    // Returns the activity's published configuration, or null.
    template <class List>
    static auto FindConfig(protocol::ActivityType activityType, uint32_t activityId) {
        using Entry = Config<std::decay_t<decltype(List().list(0))>>;
        // The returned pointer refers to one entry but shares ownership of the whole list. A
        // caller may therefore keep it after newer data is published, though it then still shows
        // the old settings. If an id occurs twice, the first entry wins.
        if (const auto all = GetOneActivityConfig<List>(activityType))
            for (const auto& entry : all->list())
                if (entry.activity_id() == activityId) return Entry(all, &entry);
        // An explicit empty Entry, because both return statements must have the same type for
        // auto.
        return Entry();
    }
    static Config<protocol::PointsActivityConfig> GetEventActivityInfoConfig(protocol::ActivityType activityType,
                                                                             int activityId);
    // OnShipRoadPoints takes the item id of the points from here; if this is null, it leaves the
    // gain out of the announcement.
    static Config<protocol::ShipRoadActivityInfoConfig> GetShipRoadActivityInfoConfig(int activityId);
    static Config<protocol::TournamentActivityInfoConfig> GetTournamentActivityInfoConfig(int activityId);
    static Config<protocol::AccumulatedRechargeActivityInfoConfig> GetAccumulatedRechargeActivityInfoConfig(
        int activityId, protocol::ActivityType type);
    // While purchases are disabled, omits bundles that cost money.
    static std::vector<BundleConfig> GetRechargeShopActivityConfigList();
    // Null also serves as the test for whether an activity has a bundle: EndLastRound and
    // OnTriggered call this for activities of whatever type.
    static BundleConfig GetRechargeShopActivityConfig(int activityId);

    // --- Events and tournaments, including announced ones
    Activities GetEventsActivityInfos();  // at most one of each type
    Activities GetNationMonthActivityInfos();
    Activities GetTournamentsActivityInfos();
    ActivityInfo* GetCurShipRoadActivityInfo();
    static bool IsHasActivityEventRewardReceive(const ActivityInfo* activityInfo);
    bool IsHasActivityEventsRewardReceive();
    static bool IsShipRoadRewardPointUnlocked(const protocol::ShipRoadActivityInfoRewardRaw& rewardPoint,
                                              const google::protobuf::RepeatedField<uint32_t>& unlockPoint);
    static bool IsEventActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId);
    static bool IsTournamentActivityExistReward(const ActivityInfo& activityInfo, int itemCfgId);

    // --- Bundles
    Activities GetRechargeShopActivityInfos();  // activities with bundles that are on sale
    struct ShopPlace {
        int shopType;
        int activityId;  // 0 if none was found
    };
    ShopPlace TryFindMostSuitableActivity(int requireType);  // requireType: the ITEM_SUB_TYPE to buy; 0 for any
    BundleConfig GetCurShipRoadBundleInfo();

    // --- Bonuses
    struct SuperRaid {
        // A plain pointer that a reload may leave dangling, so keep it as a Ref, as with
        // Activities. The config beside it is shared and keeps its own data alive.
        ActivityInfo* activity = nullptr;
        Config<protocol::SuperRaidActivityConfig> config;
    };
    std::vector<SuperRaid> GetValidSuperRaidActivities(int subType);
    SuperRaid GetSuperRaidActivity(int subType, uint32_t specialActionInfoId);
    SuperRaid GetSpecialActionSuperRaidActivity(uint32_t specialActionInfoId);
    Activities GetValidFreeRemoveCrewActivities();
    ActivityInfo* GetFreeRemoveCrewActivity();  // the valid activity that ends first

    // --- Rewards for money spent
    struct AccumulatedRecharge {
        // Null in a default result, where type is AtNone. Test it before use.
        ActivityInfo* activity = nullptr;
        // Needed along with the activity, because the record keeps the progress of the persistent
        // and the daily kind in different details; IsDailyRecharge tells the kinds apart.
        protocol::ActivityType type = protocol::AtNone;
    };
    // With rewards at 100 and 300 and 150 spent, previous is 100, current is 150 and next is 300.
    struct RechargePoints {
        // current: amount spent. previous, next: amounts for the reward reached last and the next one.
        int previous = 0, current = 0, next = 0;
    };
    AccumulatedRecharge GetCurAccumulatedRechargeActivityInfo();
    bool IsAccumulatedRechargeActive();
    RechargePoints GetAccumulatedRechargeActivityPoint();
    static bool IsDailyRecharge(protocol::ActivityType type);
    static bool IsHasAccumulatedRechargeActivityReward(const ActivityInfo& activityInfo, protocol::ActivityType type);

    // --- Login rewards
    struct CheckIn {
        // Null in a default result, where the zeros in the two day counts carry no meaning.
        ActivityInfo* activity = nullptr;
        int lastReceivedDay = 0, elapsedDayAfterLastReceived = 0;
    };
    CheckIn GetLoginDay7CheckInActivity();
    CheckIn GetLoginRewardCheckInActivity();
    bool IsHasNewPlayerLoginRewardReceive();
    bool IsHasLoginRewardReceive();

    // --- Pop-ups in the lobby
    bool CheckPopupGoldCard();  // whether a bought gold card has gold to claim today
    Event<> OnPopUpsDue;
    // The configuration passed on is not null. Purchases have been reset by then if the bundle
    // asks for it, and OnClientTriggerActivityAckMsgRsp follows.
    Event<const BundleConfig&> OnBundleTriggered;  // an offer was triggered by an event in the game
    // Raised at the end of a series of points notices, once for each point item, with the summed
    // amount. The item is not null.
    Event<const std::shared_ptr<CommonItemData>&> OnShipRoadPointsGained;

    // --- Red dots for activities never opened on this device
    bool IsHasNewActivityEventRedDot(const ActivityInfo& activityInfo) const;
    bool IsHasNewActivityEventsRedDot();
    bool IsHasNewTournamentsActivityRedDot();
    void ReadActivityEventRedDotSerialization(uint32_t activityId);
    void ResetActivityEventRedDot(uint32_t activityId);

protected:
    void RegisterResponseMessages() override;

private:
    static ActivityBackstageData& Published();

    // Takes infos as the complete list: activities missing from it are removed and expire. Merge
    // is for single records and leaves the others alone.
    void TakeActivities(const protocol::ActivityInfos& infos);
    ActivityInfo& Merge(const protocol::ActivityInfo& received);
    // Call it while the old record is still in the list, before TakeActivities or Merge replaces
    // it. It raises an event, so look pointers up again afterwards.
    void EndLastRound(const protocol::ActivityInfo& received);
    // Raises the event at most once until isExpired is cleared again.
    void Expire(ActivityInfo& activity);
    protocol::ActivityBody* BodyOf(uint32_t activityId);
    void StartTimer();
    void CheckExpired();
    void AskForNewerList();
    // Runs on after its caller has returned. OnReloadActivityDataAckMsg does not wait for it, so
    // what depends on the new configuration belongs inside.
    Task<> LoadConfiguration(std::string version);
    void CallWaiting();

    void LoadActivityEventsRedDotSerialization(uint64_t playerId);
    void StoreOpenedIds() const;
    // Called at login and again after a newer configuration has loaded, so it has to cope with
    // repeated calls in one session.
    void CheckNeedPopLoginCheckInWindow();

    void OnUpdateActivityNtfMsg(const protocol::UpdateActivityNtfMsg& notice);
    void OnUpdateActivityVerNtfMsg(const protocol::UpdateActivityVerNtfMsg& notice);
    void OnReloadActivityDataAckMsg(const protocol::ReloadActivityDataAckMsg& answer);
    void OnTriggered(const protocol::ClientTriggerActivityAckMsg& answer);
    void OnPoints(const protocol::UpdatePointsActivityNtfMsg& notice);
    void OnPointsReward(const protocol::TakePointsActivityRewardAckMsg& answer);
    void OnNationMonthReward(const protocol::TakeNationMonthActivityPointsRewardAckMsg& answer);
    // Begin, points and end notices work together through UpdateShipRoadActivityPointsItems: the
    // first empties it, the second adds to it, and the last announces and empties it.
    void OnShipRoadPointsBegin(const protocol::UpdateShipRoadActivityPointsBeginNtfMsg& notice);
    void OnShipRoadPoints(const protocol::UpdateShipRoadActivityPointsNtfMsg& notice);
    void OnShipRoadPointsEnd(const protocol::UpdateShipRoadActivityPointsEndNtfMsg& notice);
    void OnShipRoadUnlocked(const protocol::UnlockShipRoadActivityPosAckMsg& answer);
    void OnRecharge(const protocol::UpdatePersistRechargeActivityNtfMsg& notice);
    void OnRechargeAward(const protocol::TakePersistRechargeActivityAwardAckMsg& answer);
    void OnDailyRecharge(const protocol::UpdateDailyPersistRechargeActivityNtfMsg& notice);
    void OnDailyRechargeAward(const protocol::TakeDailyPersistRechargeActivityAwardAckMsg& answer);

    ActivityServiceData mData;
    // Callers waiting for a reload, answered together by CallWaiting. Login and logout drop them
    // without calling them, so nobody may rely on being called back after the session ends.
    std::vector<Callback<void()>> mReloadActivityDataCallback;
    // The loop that calls CheckExpired, or -1 before the first login and after logout.
    int mTimer = -1;
    // Maps the id of a point item to the amount gained since the last begin notice. The map keeps
    // the order of insertion, so the items are announced in the order in which they were first
    // gained.
    tsl::ordered_map<int, int> UpdateShipRoadActivityPointsItems;
};
