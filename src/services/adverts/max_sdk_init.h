// Starts the adverts: asks for the player's consent, and reports the advertising id to analytics.
#pragma once

#include <string>

#include "base/singleton.h"
#include "base/tracked.h"

class MaxSDKInit : public Singleton<MaxSDKInit>, public Tracked {
public:
    void Start();  // throws if the device has no AdvertSdk
    bool IsInitialized() const;
    const std::string& CountryCode() const { return mCountryCode; }
    static std::string GetAndroidAdvertiserId();  // empty if unavailable

private:
    void OnMaxInitialized(const std::string& countryCode);

    std::string mCountryCode;
    bool Initialized = false;
};

// Shows the consent form while consent is required.
class UmpManager : public Singleton<UmpManager>, public Tracked {
public:
    void Init();

private:
    void LoadForm();
};
