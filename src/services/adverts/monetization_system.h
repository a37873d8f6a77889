// Adverts with rewards. One is always preloaded. Without an AdvertSdk, none is ever ready.
//
//     if (MonetizationSystem::Instance().IsRewardedVideoReady()) MonetizationSystem::Instance().ShowRewardedVideo();
#pragma once

#include <string>

#include "base/event.h"
#include "base/singleton.h"
#include "base/task.h"

class MonetizationSystem : public Tracked {
public:
    static MonetizationSystem& Instance();

    virtual ~MonetizationSystem() = default;
    virtual void LoadRewardedVideo() = 0;
    virtual bool IsRewardedVideoReady() = 0;
    virtual void ShowRewardedVideo() = 0;

    Event<> OnRewardedVideoLoadedEvent;
    // Passes the error's code, its name and a message.
    Event<int, const std::string&, const std::string&> OnRewardedVideoLoadFailedEvent;
    Event<const std::string&> OnRewardedVideoFailedEvent;  // the loaded advert could not be shown
    Event<> OnRewardedVideoOpenEvent, OnRewardedVideoCloseEvent;
    // Passes the advert's revenue, and its revenuePrecision from the SDK.
    Event<double, const std::string&> OnRewardedVideoSuccessEvent;
    Event<> OnRewardedVideoCloseWithoutRewardedEvent;
    Event<> OnRewardedVideoPaidEvent;  // no code raises this event
};

// Uses the device's AdvertSdk. Retries after failures, with increasing delays.
class MaxSDKWrapper : public MonetizationSystem, public Singleton<MaxSDKWrapper> {
public:
    static MaxSDKWrapper& Instance() { return Singleton::Instance(); }
    static int GetRetryDelay(int attempt);  // seconds until the next attempt to load

    void RegisterCallbacks();  // call it when the SDK is ready; loads the first video
    void LoadRewardedVideo() override;
    bool IsRewardedVideoReady() override;
    void ShowRewardedVideo() override;

private:
    Task<> Reload(int delay);
    Task<> TellWhenClosedWithoutReward();

    int rewardedVideoLoadAttempt = 0;
    bool IsInPlayingMode = false, IsLoadingRewardedVideo = false;
    bool mIsRewarded = false;  // the player has earned the current video's reward
};
