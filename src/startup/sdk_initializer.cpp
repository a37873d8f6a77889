/*
 * Initialises the device information, starts the external services that are present, and schedules
 * the analytics work for shortly afterwards. The component then destroys itself, while the
 * scheduled calls remain with the real-time clock.
 */
#include "startup/sdk_initializer.h"

#include "base/clock.h"
#include "base/gathered.h"
#include "base/log.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scene_object.h"
#include "framework/settings/ab_test.h"
#include "platform/native_extension.h"
#include "platform/outside_setting.h"
#include "platform/system_information.h"
#include "services/adverts/max_sdk_init.h"
#include "services/analytics/track_analysis_manager.h"

namespace {

void StartAnalytics() { SensorsAnalyticsHelper::Instance().InitializeSDK(OutsideSdks::Instance().analytics.get()); }

void TrackStart() {
    TrackAnalysisManager& analytics = TrackAnalysisManager::Instance();
    analytics.UpdateInitializeProperties(SystemInformation::Instance().MemSize(), ABTest::Instance().Mask());
    analytics.TrackOpenApp();
}

}  // namespace

void SDKInitializer::Start() {
    NativeExtension::Initialize();
    SystemInformation::Instance().InitializeDeviceInfo();
    const OutsideSdks& sdks = OutsideSdks::Instance();
    // Each service may be absent. Errors are logged one service at a time, so a failure in one
    // does not keep the next from starting.
    if (sdks.attribution)
        RunAndLogErrors([&] { sdks.attribution->Start(OutsideSetting::Instance().AttributionAppToken); });
    if (sdks.crashReporter) RunAndLogErrors([&] { sdks.crashReporter->Start(); });
    if (sdks.adverts) RunAndLogErrors([] { MaxSDKInit::Instance().Start(); });
    if (sdks.analytics) {
        sdks.analytics->enableLog = false;
        // Runs 0.1 seconds after the start, ahead of TrackStart at 0.5 seconds, so the analytics
        // are initialised before the first event.
        Clock::Instance().real.After(0.1, Unguarded([] { StartAnalytics(); }));
    }
    Clock::Instance().real.After(0.5, Unguarded([] { TrackStart(); }));
    // The delayed callbacks capture nothing from this component, so they can run after it is gone.
    Owner().DestroyComponent(*this);
}

GATHERED(TextTypes& types) { types.AddComponent<SDKInitializer>("SDKInitializer"); }
