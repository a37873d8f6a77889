/*
 * Builds one protobuf message for each client event and sends it over the lobby connection. Every
 * Track method creates a temporary LobbyEvent, chains Add calls for its fields and ends with
 * TrackEvent, which alone decides whether the message leaves. Events are not stored: one raised
 * while the backend is not initialized or the lobby is not connected is lost. The events of the
 * tutorial battle also pass IsTutorialBattleTracked before any field is read.
 */
#include "services/analytics/lobby_events.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/skills/skill_action_result.h"
#include "config/ship_info_raw.h"
#include "framework/time_manager.h"
#include "items/ship_skill_data.h"
#include "net/network_manager.h"
#include "net/server_time_sync.h"
#include "protocol/operator_data/bundle_shop_config.pb.h"
#include "protocol/player/client_tracking.pb.h"
#include "services/analytics/ab_test_service.h"
#include "services/analytics/analytics_backend.h"

namespace {

// Shared by all events as the source of ping and fps. It is null until SetSocketSession gets its
// first session, and need not be the lobby session that TrackEvent sends through.
struct MeasuredSession : Singleton<MeasuredSession> {
    Ref<SocketSession> session;
};

// A builder for a single event. The Add methods return the object itself, so a chain works on a
// temporary, which lives until the end of the statement. Don't keep the returned reference beyond
// that, and end the chain with TrackEvent, or nothing is sent.
class ThinkingDataClientTrackData {
    using Self = ThinkingDataClientTrackData&;

public:
    explicit ThinkingDataClientTrackData(const std::string& eventName) { mData.set_evt(eventName); }

    // The C++ type of the value picks the typed list in the message, so changing a parameter's
    // type moves its field to another list. Don't pass a bare string literal as value: its pointer
    // converts to bool in preference to std::string, so the field would become a bool.
    Self Add(const char* key, int32_t value) { return Put(*mData.add_int_items(), key, value); }
    Self Add(const char* key, uint32_t value) { return Put(*mData.add_uint_items(), key, value); }
    Self Add(const char* key, int64_t value) { return Put(*mData.add_int64_items(), key, value); }
    Self Add(const char* key, const std::string& value) { return Put(*mData.add_string_items(), key, value); }
    Self Add(const char* key, float value) { return Put(*mData.add_float_items(), key, value); }
    Self Add(const char* key, bool value) { return Put(*mData.add_bool_items(), key, value); }

    // Calls Put directly, because Add with an int32_t would file the time among the plain
    // integers.
    Self AddTimeStamp() { return Put(*mData.add_time_items(), "timestamp", static_cast<int32_t>(ServerNow())); }

    // Without a running test the event carries neither key, rather than blank values.
    Self AddABTestInfo() {
        const auto test = RunningABTest();
        return test ? Add("ab_test_id", test->id).Add("ab_test_case", test->caseName) : *this;
    }

    // Adds both keys or neither: they are left out if no session was set or it has no ServerTime.
    Self AddPingAndFps() {
        SocketSession* session = MeasuredSession::Instance().session;
        const auto* time = session ? session->ServerTime() : nullptr;
        return time ? Add("ping", static_cast<float>(time->CurrentDelayTime())).Add("fps", time->CurrentFPS()) : *this;
    }

    void TrackEvent() {
        const SensorsAnalyticsHelper& backend = SensorsAnalyticsHelper::Instance();
        if (!backend.Initialized()) return;
        // Logs before the connection is checked, so a line in the log does not prove that the
        // event was sent.
        if (backend.EnableDebugLog()) LogInfo("Analytics Data: track {}{}", mData.evt(), mValuesForLog);
        SocketSession* lobby = NetworkManager::Instance().LobbyServer();
        if (lobby && lobby->IsConnected()) lobby->Send(mNotice);
    }

private:
    template <class Item, class Value>
    Self Put(Item& item, const char* key, const Value& value) {
        item.set_key(key);
        item.set_value(value);
        // Each value gets a leading space, so TrackEvent can append the text right after the event
        // name: "client_minigame_start minigame_info_id=7".
        if (SensorsAnalyticsHelper::Instance().EnableDebugLog()) mValuesForLog += fmt::format(" {}={}", key, value);
        return *this;
    }

    protocol::ThinkingDataClientTrackNtfMsg mNotice;
    // Refers into mNotice, so mNotice must be declared before it. A copy of the object would still
    // write into the message of the original.
    protocol::ThinkingDataClientTrack& mData = *mNotice.mutable_data();
    std::string mValuesForLog;
};

using LobbyEvent = ThinkingDataClientTrackData;

// Returns the id of the ship's config row, so two ships of the same kind give the same number. 0
// stands for no ship.
int KindOfShip(ShipObject* ship) { return ship ? ship->Row().id : 0; }

}  // namespace

void HotfixThinkingAnalyticsHelper::SetSocketSession(SocketSession* session) {
    // Null is ignored, so after a connection is gone the last known session stays the source of
    // ping and fps.
    if (session) MeasuredSession::Instance().session = session;
}

void HotfixThinkingAnalyticsHelper::TrackOpenUI(Text url) {
    LobbyEvent("client_open_ui").Add("name", url).AddTimeStamp().AddABTestInfo().AddPingAndFps().TrackEvent();
}

// The duration is measured by the caller and sent as given. Of all the events here, only this one
// and TrackOpenUI carry a timestamp.
void HotfixThinkingAnalyticsHelper::TrackCloseUI(Text url, int durationTime) {
    LobbyEvent("client_close_ui")
        .Add("name", url)
        .Add("duration", durationTime)
        .AddTimeStamp()
        .AddABTestInfo()
        .AddPingAndFps()
        .TrackEvent();
}

// An empty message is replaced, so that the field always holds some text.
void HotfixThinkingAnalyticsHelper::TrackServerErrorMsg(Text msgName, int errorCode, Text extraErrorMsg) {
    LobbyEvent("client_server_error")
        .Add("msg_name", msgName)
        .Add("error_code", errorCode)
        .Add("extra_error_msg", extraErrorMsg.empty() ? "UnknownError" : extraErrorMsg)
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackLog(Text log, LogType logType) {
    // Sends the number of the log type, so renumbering LogType would change the meaning of data
    // already gathered.
    LobbyEvent("client_log").Add("log", log).Add("log_type", int{logType}).AddABTestInfo().TrackEvent();
}

// The direction is in the event name alone; no field repeats it.
void HotfixThinkingAnalyticsHelper::TrackClientPause(bool isPause) {
    LobbyEvent(isPause ? "client_to_background" : "client_from_background").AddABTestInfo().TrackEvent();
}

// Uses the caller's figures instead of AddPingAndFps, so both are present even without a measured
// session. Here ping is an int64 item, whereas AddPingAndFps adds it as a float item.
void HotfixThinkingAnalyticsHelper::TrackClientPing(int64_t ping, float fps) {
    LobbyEvent("client_heartbeat").Add("ping", ping).Add("fps", fps).TrackEvent();
}

// The two flags choose one of four event names, from "client_tutorial_start" to
// "client_tutorial_battle_complete".
void HotfixThinkingAnalyticsHelper::TrackClientGuideStep(int guideCfgId, int guideStepIndex, int battleStep,
                                                         Text configName, bool isBattleEvent, bool isStart) {
    // guide_id packs the three numbers into one: guide 12, step 3, battle step 5 give 12,030,005.
    // It is unambiguous only for steps 0 to 99 and battle steps 0 to 9999; step 100 of guide 12
    // would equal step 0 of guide 13. Within those ranges, guide ids up to 2146 fit a 32-bit int.
    LobbyEvent(fmt::format("client_tutorial_{}{}", isBattleEvent ? "battle_" : "", isStart ? "start" : "complete"))
        .Add("guide_cfg_id", guideCfgId)
        .Add("guide_step_index", guideStepIndex)
        .Add("guide_battle_step_index", battleStep)
        .Add("guide_id", guideCfgId * 1'000'000 + guideStepIndex * 10'000 + battleStep)
        .Add("guide_cfg_name", configName)
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackStoryStart(Text cfgName) {
    LobbyEvent("story_start").Add("story_cfg_name", cfgName).AddABTestInfo().TrackEvent();
}

// Carries the same story_cfg_name as TrackStoryStart, the field by which the two events can be
// matched.
void HotfixThinkingAnalyticsHelper::TrackStoryEnd(Text cfgName, float duration, bool isSkipped) {
    LobbyEvent("story_end")
        .Add("story_cfg_name", cfgName)
        .Add("story_duration", duration)
        .Add("is_story_skipped", isSkipped)
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientMiniGameStart(int miniGameInfoId) {
    LobbyEvent("client_minigame_start")
        .Add("minigame_info_id", miniGameInfoId)
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

// The flags are sent as given; nothing here stops a game from being reported as both skipped and
// won.
void HotfixThinkingAnalyticsHelper::TrackClientMiniGameEnd(int miniGameInfoId, bool isSkip, bool isVictory,
                                                           int retryTimes, float playTime) {
    LobbyEvent("client_minigame_end")
        .Add("minigame_info_id", miniGameInfoId)
        .Add("minigame_is_skip", isSkip)
        .Add("minigame_is_victory", isVictory)
        .Add("minigame_retry_count", retryTimes)
        .Add("minigame_time", playTime)
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientTakeMiniGameLevelReward(int miniGameInfoId) {
    LobbyEvent("client_minigame_take_reward").Add("minigame_info_id", miniGameInfoId).AddABTestInfo().TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientPopBundleShow(Bundle activityConfig) {
    LobbyEvent("client_pop_bundle_show")
        .Add("bundle_event_id", activityConfig.activity_id())
        .Add("bundle_name", activityConfig.title())
        .AddABTestInfo()
        .TrackEvent();
}

// This duration is an int64 item, unlike the one in TrackCloseUI, which is a plain int item.
void HotfixThinkingAnalyticsHelper::TrackClientPopBundleClose(Bundle activityConfig, int64_t duration,
                                                              int bundleAction) {
    LobbyEvent("client_pop_bundle_close")
        .Add("bundle_event_id", activityConfig.activity_id())
        .Add("bundle_name", activityConfig.title())
        .Add("duration", duration)
        .Add("bundle_action", bundleAction)
        .AddABTestInfo()
        .TrackEvent();
}

// This and the other ad events use general field names. In all of them str1 is the ad type, str2
// is a message or reason where there is one, and the meaning of p0 depends on the event.
void HotfixThinkingAnalyticsHelper::TrackClientAdsLoaded(Text adsType) {
    LobbyEvent("client_ads_loaded").Add("str1", adsType).AddABTestInfo().TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientAdsFailedToLoad(Text adsType, int errorCode, Text errorMsg) {
    LobbyEvent("client_ads_failed_loaded")
        .Add("str1", adsType)
        .Add("p0", errorCode)
        .Add("str2", errorMsg.empty() ? "No Message" : errorMsg)
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientAdsOpen(Text adsType) {
    LobbyEvent("client_ads_open").Add("str1", adsType).AddABTestInfo().TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientAdsFailedToOpen(Text adsType, Text errorMsg) {
    LobbyEvent("client_ads_failed_open")
        .Add("str1", adsType)
        .Add("str2", errorMsg.empty() ? "No Message" : errorMsg)
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientAdsClosed(Text adsType) {
    LobbyEvent("client_ads_closed").Add("str1", adsType).AddABTestInfo().TrackEvent();
}

// The flag is turned into an int, so p0 lands in the same typed list as the error code of
// TrackClientAdsFailedToLoad. An empty reason becomes "Unknown" even if the ad can be watched, so
// str2 says something only when p0 is 0.
void HotfixThinkingAnalyticsHelper::TrackClientAdsWatchAd(Text adsType, bool canWatch, Text cantWatchReason) {
    LobbyEvent("client_click_watch_ad")
        .Add("str1", adsType)
        .Add("p0", int{canWatch})
        .Add("str2", cantWatchReason.empty() ? "Unknown" : cantWatchReason)
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackClientAdsEarnedReward(Text adsType) {
    LobbyEvent("client_ads_earned_reward").Add("str1", adsType).AddABTestInfo().TrackEvent();
}

// --- The tutorial battle

bool HotfixThinkingAnalyticsHelper::IsTutorialBattleTracked() {
    // The pointer is tested first, as there may be no battle. Callers rely on this: after a true
    // result they use sInstance without another test. Checking the backend here saves building
    // events that TrackEvent would drop.
    const BattleManager* battle = BattleManager::sInstance;
    return battle && battle->Info().IsTutorialMode() && SensorsAnalyticsHelper::Instance().Initialized();
}

// Names only the first target, while make_damage is the total of the attack. With no target at
// all, hit_ship_id is 0 and hit_ship_is_dead is false. Whether the ship is alive is read at this
// moment, so call it after the damage has been applied, or a kill is missed.
void HotfixThinkingAnalyticsHelper::TrackTutorialBattleDamage(const SkillActionResult* result) {
    if (!IsTutorialBattleTracked() || !result || !result->Skill) return;
    const SingleAttackResult& attack = result->AttackResults;
    ShipObject* hit = attack.PerTargetDamage.empty() ? nullptr : attack.PerTargetDamage[0].first;
    LobbyEvent("client_tutorial_battle_ship_damage")
        .Add("make_damage", attack.TotalRealDamage)
        .Add("hit_ship_id", KindOfShip(hit))
        .Add("hit_ship_is_dead", hit && !hit->IsAlive())
        .Add("attack_skill_name", result->Skill->SkillData().SkillName())
        .Add("attack_ship_id", KindOfShip(result->Skill->HostShip()))
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

// Round and turn are read from the battle at the time of the call, so calling it before or after
// they advance changes what is reported.
void HotfixThinkingAnalyticsHelper::TrackTutorialBattleState(Text fromStateToState) {
    if (!IsTutorialBattleTracked()) return;
    const BattleManager& battle = *BattleManager::sInstance;
    LobbyEvent("client_tutorial_battle_state")
        .Add("battle_round", battle.CurrentRoundIndex())
        .Add("battle_turn", battle.CurrentTurnCount())
        .Add("battle_state", fromStateToState)
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackTutorialPlayerSelectSkill(const ShipSkillData& skillData) {
    if (!IsTutorialBattleTracked()) return;
    LobbyEvent("client_tutorial_battle_player_select_skill")
        .Add("skill_name", skillData.SkillName())
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}

void HotfixThinkingAnalyticsHelper::TrackTutorialPlayerTargetShip(ShipObject* targetShip) {
    // A null target sends no event, so the 0 that KindOfShip gives for a missing ship can't occur
    // here.
    if (!IsTutorialBattleTracked() || !targetShip) return;
    LobbyEvent("client_tutorial_battle_player_select_target")
        .Add("target_ship_id", KindOfShip(targetShip))
        .AddPingAndFps()
        .AddABTestInfo()
        .TrackEvent();
}
