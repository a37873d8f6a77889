// When the game runs with its built-in server, shows a card instead of a real advert.
#pragma once

#include "platform/outside_sdks.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_AdvertCard;
}

// Its state is two flags: mIsInitialized stays true once set, while mIsReady falls with each
// showing. Being Tracked lets the delayed callbacks be guarded by this object.
class AdvertCards : public AdvertSdk, public Tracked {
public:
    void Start(const std::string& key) override;
    bool IsInitialized() const override { return mIsInitialized; }
    std::string GetAdvertisingId() override { return ""; }
    void LoadRewardedAd(const std::string& unit) override;
    bool IsRewardedAdReady(const std::string&) override { return mIsReady; }
    void ShowRewardedAd(const std::string& unit) override;

private:
    bool mIsInitialized = false, mIsReady = false;
};

class UIAdvertCardWindow : public WindowOf<lobby::UI_AdvertCard> {
public:
    UIAdvertCardWindow();

    // Both are called from OnHide, onEarned only if the countdown has reached zero.
    Callback<void()> onEarned, onClosed;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();

    // Zero means that the reward is earned, so OnShow must set it before the countdown starts.
    int mSecondsLeft = 0;
};
