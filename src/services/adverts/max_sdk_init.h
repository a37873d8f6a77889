// Starts the device's adverts, and what belongs to them: the player's consent, and the analytics' advertising id.
#pragma once

#include <string>

#include "base/singleton.h"
#include "base/tracked.h"

class MaxSDKInit : public Singleton<MaxSDKInit>, public Tracked {
public:
    void Start();  // only on a device that has an AdvertSdk
    bool IsInitialized() const;
    const std::string& CountryCode() const { return mCountryCode; }
    static std::string GetAndroidAdvertiserId();  // empty when the device does not tell

private:
    void OnMaxInitialized(const std::string& countryCode);

    std::string mCountryCode;
    bool Initialized = false;
};

// Shows the form in which he consents, while that is required.
class UmpManager : public Singleton<UmpManager>, public Tracked {
public:
    void Init();

private:
    void LoadForm();
};
