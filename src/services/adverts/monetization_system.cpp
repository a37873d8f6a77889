/*
 * Keeps a rewarded video in stock by turning the SDK's callbacks into events and reloads. Failed
 * loads, failed displays and closed videos each start a Reload, which waits while a video is
 * loading or playing. The two flags it checks are set before the SDK is called and cleared only in
 * the callbacks, so RegisterCallbacks has to come before loading or showing.
 */
#include "services/adverts/monetization_system.h"

#include <algorithm>

#include "base/log.h"
#include "platform/outside_sdks.h"
#include "platform/outside_setting.h"
#include "services/analytics/attribution.h"

namespace {

AdvertSdk* Sdk() { return OutsideSdks::Instance().adverts.get(); }
const std::string& Unit() { return OutsideSetting::Instance().RewardedAdvertUnit; }

}  // namespace

MonetizationSystem& MonetizationSystem::Instance() { return MaxSDKWrapper::Instance(); }

// Doubles the delay with each failure: attempts 1, 2 and 3 give 2, 4 and 8 seconds, and from
// attempt 6 on it stays at 64.
int MaxSDKWrapper::GetRetryDelay(int attempt) { return 1 << std::min(attempt, 6); }

void MaxSDKWrapper::LoadRewardedVideo() {
    if (!Sdk()) return;
    IsLoadingRewardedVideo = true;
    Sdk()->LoadRewardedAd(Unit());
}

bool MaxSDKWrapper::IsRewardedVideoReady() { return Sdk() && Sdk()->IsRewardedAdReady(Unit()); }

void MaxSDKWrapper::ShowRewardedVideo() {
    if (!Sdk()) return;
    IsInPlayingMode = true;
    // Forgets the previous video's reward, which would otherwise hide that this one was closed
    // without a reward.
    mIsRewarded = false;
    Sdk()->ShowRewardedAd(Unit());
}

void MaxSDKWrapper::RegisterCallbacks() {
    AdvertSdk& sdk = Need(Sdk(), "advert SDK");
    sdk.OnLoaded.Add(this, [this] {
        IsLoadingRewardedVideo = false;
        // Lets the next series of failures begin with the shortest delay again.
        rewardedVideoLoadAttempt = 0;
        OnRewardedVideoLoadedEvent.Raise();
    });
    sdk.OnLoadFailed.Add(this, [this](const AdvertSdk::Error& error) {
        IsLoadingRewardedVideo = false;
        LogWarning("No advert could be loaded: {} ({})", error.message, error.name);
        OnRewardedVideoLoadFailedEvent.Raise(error.code, error.name, error.message);
        Reload(GetRetryDelay(++rewardedVideoLoadAttempt));
    });
    sdk.OnDisplayed.Add(this, [this] { OnRewardedVideoOpenEvent.Raise(); });
    sdk.OnDisplayFailed.Add(this, [this](const AdvertSdk::Error& error) {
        IsInPlayingMode = false;
        LogError("An advert could not be shown: {} ({})", error.message, error.name);
        OnRewardedVideoFailedEvent.Raise(error.message);
        Reload(0);
    });
    sdk.OnRevenuePaid.Add(this, [](const AdvertSdk::AdInfo& info) {
        AdjustHelper::TrackAdRevenueEvent(Unit(), info.revenue, info.network, info.adUnit, info.placement);
    });
    // Neither task is awaited, so the reload can begin while the check for a missing reward is
    // still waiting.
    sdk.OnHidden.Add(this, [this] {
        IsInPlayingMode = false;
        OnRewardedVideoCloseEvent.Raise();
        TellWhenClosedWithoutReward();
        Reload(0);
    });
    // The info may be null; the reward still counts, with a revenue of 0.
    sdk.OnRewardReceived.Add(this, [this](const AdvertSdk::AdInfo* info) {
        mIsRewarded = true;
        OnRewardedVideoSuccessEvent.Raise(info ? info->revenue : 0, info ? info->revenuePrecision : "");
    });
    LoadRewardedVideo();
}

// Waits a moment, because the SDK may report the reward shortly after the video was closed.
Task<> MaxSDKWrapper::TellWhenClosedWithoutReward() {
    co_await Seconds(0.1f);
    if (!mIsRewarded) OnRewardedVideoCloseWithoutRewardedEvent.Raise();
}

Task<> MaxSDKWrapper::Reload(int delay) {
    co_await Seconds(static_cast<float>(delay));
    while (IsInPlayingMode || IsLoadingRewardedVideo) co_await NextFrame();
    // Another load may have finished during the wait, so a second pending Reload finds the video
    // ready and ends here.
    if (!IsRewardedVideoReady()) LoadRewardedVideo();
}
