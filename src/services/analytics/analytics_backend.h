// A receiver of analytics events and player profiles.
#pragma once

#include <any>
#include <map>

#include "platform/outside_sdks.h"
#include "services/analytics/analytics_names.h"

class IAnalytics {
public:
    using Fields = std::map<EField, AnalyticsValue>;
    using Properties = std::map<EProperty, AnalyticsValue>;

    virtual ~IAnalytics() = default;
    // Check this before login, logout, profiles or events: SensorsAnalyticsHelper dereferences its
    // SDK there without a test.
    virtual bool Initialized() const = 0;
    virtual bool EnableDebugLog() const = 0;
    virtual void PlayerLogin(const std::string& userId) = 0;
    virtual void PlayerLogout() = 0;
    virtual void UpdateUserProfiles(const Properties& properties) = 0;
    // SensorsAnalyticsHelper ignores specialParam. Its override repeats the defaults, because C++
    // takes them from the static type of the call.
    virtual void TrackEvent(EEvent eventKey, const Fields& parameters = {}, const std::any& specialParam = {}) = 0;
};

// Forwards events and profiles to the AnalyticsSdk, but omits empty texts.
class SensorsAnalyticsHelper : public IAnalytics, public Singleton<SensorsAnalyticsHelper> {
public:
    void InitializeSDK(AnalyticsSdk* sdk);
    // Has no fallback, unlike AnonymousId, and returns an empty text before InitializeSDK.
    std::string DistinctId() const { return mSdk ? mSdk->DistinctId() : ""; }
    std::string AnonymousId() const;

    bool Initialized() const override { return mSdk != nullptr; }
    bool EnableDebugLog() const override { return mSdk && mSdk->enableLog; }
    void PlayerLogin(const std::string& userId) override;
    void PlayerLogout() override { mSdk->Logout(); }
    void UpdateUserProfiles(const Properties& properties) override;
    void TrackEvent(EEvent eventKey, const Fields& parameters = {}, const std::any& specialParam = {}) override;

private:
    // Null until InitializeSDK. This class does not delete it, so the SDK must stay alive as long
    // as events are forwarded.
    AnalyticsSdk* mSdk = nullptr;
};
