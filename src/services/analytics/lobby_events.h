// Analytics events for the lobby server, dropped if they cannot be sent immediately.
#pragma once

#include <cstdint>
#include <string>

class ShipObject;
class ShipSkillData;
class SocketSession;
struct SkillActionResult;

namespace protocol {
class RechargeBundleShopActivityConfig;
}

class HotfixThinkingAnalyticsHelper {
public:
    using Text = const std::string&;
    using Bundle = const protocol::RechargeBundleShopActivityConfig&;
    enum LogType { Error = 0, Log = 3 };

    // The session provides the ping and the frame rate that are sent with events.
    static void SetSocketSession(SocketSession* session);

    static void TrackOpenUI(Text url);
    static void TrackCloseUI(Text url, int durationTime);
    static void TrackServerErrorMsg(Text msgName, int errorCode, Text extraErrorMsg);
    static void TrackLog(Text log, LogType logType = Log);
    static void TrackErrorLog(Text log) { TrackLog(log, Error); }
    static void TrackClientPause(bool isPause);
    static void TrackClientPing(int64_t ping, float fps);

    static void TrackClientGuideStep(int guideCfgId, int guideStepIndex, int battleStep, Text configName,
                                     bool isBattleEvent, bool isStart);
    static void TrackStoryStart(Text cfgName);
    static void TrackStoryEnd(Text cfgName, float duration, bool isSkipped);

    // True only in the tutorial battle, once the analytics backend has started.
    static bool IsTutorialBattleTracked();
    static void TrackTutorialBattleDamage(const SkillActionResult* result);
    static void TrackTutorialBattleState(Text fromStateToState);
    static void TrackTutorialPlayerSelectSkill(const ShipSkillData& skillData);
    static void TrackTutorialPlayerTargetShip(ShipObject* targetShip);

    static void TrackClientMiniGameStart(int miniGameInfoId);
    static void TrackClientMiniGameEnd(int miniGameInfoId, bool isSkip, bool isVictory, int retryTimes, float playTime);
    static void TrackClientTakeMiniGameLevelReward(int miniGameInfoId);

    static void TrackClientPopBundleShow(Bundle activityConfig);
    // bundleAction: 0 if the player closed the window, 1 if they went on to the shop, 2 if they bought the bundle.
    static void TrackClientPopBundleClose(Bundle activityConfig, int64_t duration, int bundleAction);

    // adsType: name of an EAdType.
    static void TrackClientAdsLoaded(Text adsType);
    static void TrackClientAdsFailedToLoad(Text adsType, int errorCode, Text errorMsg);
    static void TrackClientAdsOpen(Text adsType);
    static void TrackClientAdsFailedToOpen(Text adsType, Text errorMsg);
    static void TrackClientAdsClosed(Text adsType);
    static void TrackClientAdsWatchAd(Text adsType, bool canWatch, Text cantWatchReason);
    static void TrackClientAdsEarnedReward(Text adsType);
};
