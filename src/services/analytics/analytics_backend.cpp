/*
 * Converts maps with enum keys into the named values that AnalyticsSdk takes. InitializeSDK has to
 * succeed first, because login, profiles and events then use mSdk without a check.
 */
#include "services/analytics/analytics_backend.h"

#include "base/log.h"
#include "services/analytics/track_analysis_manager.h"

namespace {

template <class Key>
AnalyticsSdk::Values ByName(const std::map<Key, AnalyticsValue>& values) {
    AnalyticsSdk::Values named;
    for (const auto& [key, value] : values)
        if (value != AnalyticsValue("")) named[EnumName(key)] = value;
    return named;
}

}  // namespace

void SensorsAnalyticsHelper::InitializeSDK(AnalyticsSdk* sdk) {
    if (!sdk) return LogError("[SensorsAnalyticsHelper] There is no SDK to start.");
    LogInfo("[SensorsAnalyticsHelper] SDK Version: {}", sdk->Version());
    sdk->enableLog = false;
    // Set before registering, so that Initialized is already true when TrackAnalysisManager
    // receives this object.
    mSdk = sdk;
    TrackAnalysisManager::Instance().RegisterAnalytics(*this);
}

std::string SensorsAnalyticsHelper::AnonymousId() const {
    // Falls back to the device's SDK, so the anonymous id can be read before InitializeSDK.
    const AnalyticsSdk* sdk = mSdk ? mSdk : OutsideSdks::Instance().analytics.get();
    return sdk ? sdk->AnonymousId() : "";
}

void SensorsAnalyticsHelper::PlayerLogin(const std::string& userId) {
    LogInfo("DistinctID BeforeLogin: {}", DistinctId());
    mSdk->Login(userId);
    LogInfo("DistinctID AfterLogin: {}", DistinctId());
}

void SensorsAnalyticsHelper::UpdateUserProfiles(const Properties& properties) {
    // A profile with nothing but empty texts is not sent, whereas TrackEvent sends an event even
    // without fields.
    if (const auto named = ByName(properties); !named.empty()) mSdk->SetProfile(named);
}

void SensorsAnalyticsHelper::TrackEvent(EEvent eventKey, const Fields& parameters, const std::any&) {
    mSdk->Track(EnumName(eventKey), ByName(parameters));
}
