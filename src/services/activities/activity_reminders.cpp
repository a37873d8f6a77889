// Red dots for unopened activities, and pop-ups after a login.
#include <algorithm>

#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/operator_data/gacha_event_config.pb.h"
#include "protocol/operator_data/login_reward_config.pb.h"
#include "protocol/shop/shop_types.pb.h"
#include "services/activities/activity_service.h"
#include "services/service_manager.h"

namespace {

PreferenceGroup& OpenedActivities() {
    return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::ACTIVITY_EVENTS_RED_DOT);
}

// Numbers the days in UTC, so that two times can be compared by date: the last second of a day and
// the first of the next differ by 1.
int64_t UtcDateOf(int64_t seconds) { return seconds / kSecondsOfDay; }

bool IsCheckInDue(const ActivityService::CheckIn& checkIn, const ActivityBackstageData& published,
                  protocol::ActivityType type, protocol::ActivitySubType subType) {
    const auto configs = ActivityService::GetOneActivityConfig<protocol::LoginRewardActivityConfigs>(type);
    // An elapsed day count of 0 means that today's reward has already been taken.
    if (!checkIn.activity || !configs || checkIn.elapsedDayAfterLastReceived <= 0) return false;
    for (const auto& config : configs->list())
        if (const auto* info = published.GetActivityInfo(config.activity_id());
            info && static_cast<int>(info->sub_type()) == subType)
            return std::ranges::count(config.rewards(), checkIn.lastReceivedDay + 1u, &protocol::LoginRewardRaw::day) >
                   0;
    return false;
}

// Only writes to the log. List must be the message in which this type is published, since the data
// is looked up as that message.
template <class List>
void ReportMissingTemplates(ActivityService& service, protocol::ActivityType type) {
    for (const ActivityInfo* activity : service.GetValidActivityInfos(type))
        if (!service.FindConfig<List>(type, activity->Id()))
            LogError("Activity template not found: {}", activity->Id());
}

}  // namespace

// Call this once the activities are loaded, since ids without a valid activity are dropped here
// and vanish from storage at the next StoreOpenedIds. It also sets openedKey, which StoreOpenedIds
// needs, and which keeps players on one device apart.
void ActivityService::LoadActivityEventsRedDotSerialization(uint64_t playerId) {
    mData.openedKey = fmt::format("{}_{}", GlobalDefine::ACTIVITY_EVENTS_RED_DOT, playerId);
    if (const auto record = OpenedActivities().GetRecord<protocol::ActivityEventRedDotSerialization>(mData.openedKey))
        for (const uint32_t id : record->recorded_activity_id_list())
            if (const ActivityInfo* activity = GetActivityInfo(static_cast<int>(id)); activity && activity->IsValid())
                mData.openedIds.push_back(id);
}

// Replaces the whole stored record, so openedIds must be complete when this runs.
void ActivityService::StoreOpenedIds() const {
    protocol::ActivityEventRedDotSerialization record;
    record.mutable_recorded_activity_id_list()->Add(mData.openedIds.begin(), mData.openedIds.end());
    OpenedActivities().SetRecord(mData.openedKey, record);
}

bool ActivityService::IsHasNewActivityEventRedDot(const ActivityInfo& activityInfo) const {
    // An activity that is announced but has not started gets no dot, because IsValid requires the
    // start to have passed.
    return activityInfo.IsValid() && std::ranges::count(mData.openedIds, static_cast<uint32_t>(activityInfo.Id())) == 0;
}

bool ActivityService::IsHasNewActivityEventsRedDot() {
    return std::ranges::any_of(GetEventsActivityInfos(),
                               [this](auto* one) { return IsHasNewActivityEventRedDot(*one); });
}

bool ActivityService::IsHasNewTournamentsActivityRedDot() {
    return std::ranges::any_of(GetTournamentsActivityInfos(),
                               [this](auto* one) { return IsHasNewActivityEventRedDot(*one); });
}

void ActivityService::ReadActivityEventRedDotSerialization(uint32_t activityId) {
    // Keeps each id in the list once and avoids a needless write.
    if (std::ranges::count(mData.openedIds, activityId) > 0) return;
    mData.openedIds.push_back(activityId);
    StoreOpenedIds();
}

void ActivityService::ResetActivityEventRedDot(uint32_t activityId) {
    // The dot returns if the activity is still valid. Storage is written only if the id was there.
    if (std::erase(mData.openedIds, activityId) > 0) StoreOpenedIds();
}

bool ActivityService::IsHasNewPlayerLoginRewardReceive() {
    return IsCheckInDue(GetLoginDay7CheckInActivity(), Published(), protocol::AtLogin, protocol::EventLoginNewPlayer);
}

bool ActivityService::IsHasLoginRewardReceive() {
    return IsCheckInDue(GetLoginRewardCheckInActivity(), Published(), protocol::AtNewLogin, protocol::EventLoginNormal);
}

// True if a bought gold card has a daily reward that was not yet taken today.
bool ActivityService::CheckPopupGoldCard() {
    const int64_t now = ServerNow();
    return std::ranges::any_of(GetValidActivityInfos(protocol::AtGoldCard), [=](const ActivityInfo* activity) {
        const auto& card = activity->Body().activity_gold_card();
        const int64_t lastTaken = UtcDateOf(card.last_taked_day_award_time());
        // The date of expiry itself brings no reward. If the card expires on day 110, a last claim
        // on day 108 leaves day 109 open, but after a claim on day 109 nothing is left, as 110 is
        // not below 110. A card never claimed has day 0 and passes both date checks.
        return card.buy_time() != 0 && now < card.expired_time() && lastTaken + 1 < UtcDateOf(card.expired_time()) &&
               lastTaken < UtcDateOf(now);
    });
}

void ActivityService::CheckNeedPopLoginCheckInWindow() {
    using namespace protocol;
    // Listeners are told first; the checks below only log activities whose configuration is
    // missing and do not hold back a pop-up.
    OnPopUpsDue.Raise();
    ReportMissingTemplates<ColorfulGachaActivityListConfig>(*this, AtColorGacha);
    ReportMissingTemplates<GachaActivityListConfig>(*this, AtGachaBoost);
    ReportMissingTemplates<GachaObtainShipActivityInfoConfigs>(*this, AtGachaExtraShip);
    ReportMissingTemplates<GachaGainGiveActivityInfoConfigs>(*this, AtGachaExtraDraw);
}
