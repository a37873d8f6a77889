#include "services/adverts/monetization_system.h"

#include "game_fixture.h"
#include "platform/outside_sdks.h"

namespace {

// An advert network controlled by the test.
struct Network : AdvertSdk {
    void Start(const std::string&) override {}
    bool IsInitialized() const override { return true; }
    std::string GetAdvertisingId() override { return ""; }
    void LoadRewardedAd(const std::string&) override { ++loads; }
    bool IsRewardedAdReady(const std::string&) override { return isReady; }
    void ShowRewardedAd(const std::string&) override { OnDisplayed.Raise(); }

    int loads = 0;
    bool isReady = false;
};

struct Adverts : GameTest {
    Adverts() {
        auto made = std::make_unique<Network>();
        network = made.get();
        OutsideSdks::Instance().adverts = std::move(made);
        MaxSDKWrapper::Instance().RegisterCallbacks();
    }

    int LoadsAfter(double seconds) {
        for (double step = 0; step < seconds; step += 0.5) Step(0.5);
        return network->loads;
    }

    Network* network;
};

TEST_F(Adverts, FailedLoadsAreRetriedWithGrowingDelay) {
    EXPECT_EQ(network->loads, 1);
    const auto fail = [&] { network->OnLoadFailed.Raise({.code = 3, .name = "NoFill", .message = "none left"}); };
    fail();
    EXPECT_EQ(LoadsAfter(1.5), 1);
    EXPECT_EQ(LoadsAfter(1), 2);
    fail();
    EXPECT_EQ(LoadsAfter(3.5), 2);
    EXPECT_EQ(LoadsAfter(1), 3);
    network->OnLoaded.Raise();
    fail();
    EXPECT_EQ(LoadsAfter(2.5), 4);
    EXPECT_EQ(MaxSDKWrapper::GetRetryDelay(9), 64);
}

TEST_F(Adverts, TheRewardMayArriveBeforeOrAfterClosingTheAdvert) {
    MonetizationSystem& adverts = MonetizationSystem::Instance();
    int unrewarded = 0;
    adverts.OnRewardedVideoCloseWithoutRewardedEvent.Add(&listener, [&] { ++unrewarded; });
    const auto watch = [&](bool earnsBefore, bool earnsAfter) {
        adverts.ShowRewardedVideo();
        if (earnsBefore) network->OnRewardReceived.Raise(nullptr);
        network->OnHidden.Raise();
        if (earnsAfter) network->OnRewardReceived.Raise(nullptr);
        Step(0.5);
        return std::exchange(unrewarded, 0);
    };
    EXPECT_EQ(watch(true, false), 0);
    EXPECT_EQ(watch(false, true), 0);
    EXPECT_EQ(watch(false, false), 1);
}

}  // namespace
