/*
 * Starts the advert SDK and does the rest in its initialization callback: connects the rewarded
 * videos, begins the consent flow if there is a consent SDK, and reports the advertising id. The
 * consent flow runs through nested callbacks, each of which stops at an error.
 */
#include "services/adverts/max_sdk_init.h"

#include "base/log.h"
#include "platform/outside_sdks.h"
#include "platform/outside_setting.h"
#include "services/adverts/monetization_system.h"
#include "services/analytics/track_analysis_manager.h"

namespace {

constexpr const char* kNoAdvertisingId = "00000000-0000-0000-0000-000000000000";

// Returns true for an error, so callers stop; a null pointer means success.
bool Failed(const AdvertSdk::Error* error) {
    if (error) LogError("The player could not be asked for consent: [{}] {}", error->code, error->message);
    return error;
}

}  // namespace

void MaxSDKInit::Start() {
    AdvertSdk& sdk = Need(OutsideSdks::Instance().adverts.get(), "advert SDK");
    // Subscribes before Start, so that an initialization reported during the call is not missed.
    sdk.OnInitialized.Add(this, &MaxSDKInit::OnMaxInitialized);
    sdk.Start(OutsideSetting::Instance().AdvertKey);
}

bool MaxSDKInit::IsInitialized() const {
    const auto& sdk = OutsideSdks::Instance().adverts;
    return Initialized && sdk && sdk->IsInitialized();
}

void MaxSDKInit::OnMaxInitialized(const std::string& countryCode) {
    mCountryCode = countryCode;
    MaxSDKWrapper::Instance().RegisterCallbacks();
    // Set after RegisterCallbacks, so IsInitialized cannot be true before the video callbacks
    // exist.
    Initialized = true;
    if (OutsideSdks::Instance().consent) UmpManager::Instance().Init();
    const std::string id = GetAndroidAdvertiserId();
    const bool isValid = !id.empty() && id != kNoAdvertisingId;
    TrackAnalysisManager::Instance().UpdateAdvertisingProperties(id, isValid, isValid ? "NoError" : "UnknownError");
}

std::string MaxSDKInit::GetAndroidAdvertiserId() {
    std::string id;
    if (const auto& sdk = OutsideSdks::Instance().adverts) RunAndLogErrors([&] { id = sdk->GetAdvertisingId(); });
    return id;
}

void UmpManager::Init() {
    ConsentSdk& sdk = *OutsideSdks::Instance().consent;
    sdk.RequestUpdate(false, Guard(this, [this, &sdk](const AdvertSdk::Error* error) {
                          if (!Failed(error) && sdk.IsFormAvailable()) LoadForm();
                      }));
}

void UmpManager::LoadForm() {
    ConsentSdk& sdk = *OutsideSdks::Instance().consent;
    sdk.LoadForm(Guard(this, [this, &sdk](const AdvertSdk::Error* error) {
        if (Failed(error) || sdk.GetStatus() != ConsentSdk::Status::Required) return;
        // A dismissal without an error leads back to LoadForm, whose status check ends the cycle
        // once consent is no longer required.
        sdk.ShowForm(Guard(this, [this](const AdvertSdk::Error* dismissal) {
            if (!Failed(dismissal)) LoadForm();
        }));
    }));
}
