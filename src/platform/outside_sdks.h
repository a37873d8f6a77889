// Interfaces for services of other companies. A build that includes such a service adds it to OutsideSdks before the
// first scene starts.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "base/event.h"
#include "base/names.h"
#include "base/singleton.h"
#include "base/tracked.h"

using AnalyticsValue = std::variant<std::monostate, int32_t, uint32_t, int64_t, float, bool, std::string>;

class AnalyticsSdk {
public:
    using Values = std::map<std::string, AnalyticsValue>;

    virtual ~AnalyticsSdk() = default;
    virtual void Track(const std::string& event, const Values& fields) = 0;
    virtual void SetProfile(const Values& properties) = 0;
    virtual void Login(const std::string& userId) = 0;
    virtual void Logout() = 0;
    virtual std::string DistinctId() const = 0;   // the player's id if logged in, otherwise the device's
    virtual std::string AnonymousId() const = 0;  // the device's id
    virtual std::string Version() const = 0;

    bool enableLog = false;
};

// Reports to the operators which advert led the player to the game.
class AttributionSdk {
public:
    struct Revenue {
        double amount;
        std::string currency;
    };
    struct Event {
        std::string token;
        std::optional<Revenue> revenue = {};
        std::string transactionId = {};
    };
    struct AdRevenue {
        std::string source;
        Revenue revenue;
        std::string network, adUnit, placement;
    };

    virtual ~AttributionSdk() = default;
    virtual void Start(const std::string& appToken) = 0;  // must use production mode and log level "info"
    virtual void Track(const Event& event) = 0;
    virtual void Track(const AdRevenue& revenue) = 0;
};

// Videos that reward the player for watching to the end. Events are raised on the main thread.
class AdvertSdk {
public:
    struct Error {
        int code = 0;
        std::string name, message;
    };
    struct AdInfo {
        std::string network, adUnit, placement;
        double revenue = 0;
        std::string revenuePrecision;
    };

    virtual ~AdvertSdk() = default;
    virtual void Start(const std::string& key) = 0;
    virtual bool IsInitialized() const = 0;
    virtual std::string GetAdvertisingId() = 0;  // may throw
    virtual void LoadRewardedAd(const std::string& unit) = 0;
    virtual bool IsRewardedAdReady(const std::string& unit) = 0;
    virtual void ShowRewardedAd(const std::string& unit) = 0;  // requires a ready video

    Event<const std::string&> OnInitialized;  // the argument is a country code
    Event<> OnLoaded, OnDisplayed, OnHidden;
    Event<const Error&> OnLoadFailed, OnDisplayFailed;
    Event<const AdInfo&> OnRevenuePaid;
    Event<const AdInfo*> OnRewardReceived;  // null if details of the video are unknown
};

// Asks the player for consent to personalised adverts, where required by law.
class ConsentSdk {
public:
    enum class Status { Unknown, NotRequired, Required, Obtained };
    using OnDone = Callback<void(const AdvertSdk::Error* error)>;  // null on success

    virtual ~ConsentSdk() = default;
    virtual void RequestUpdate(bool isUnderAge, OnDone onDone) = 0;
    virtual Status GetStatus() const = 0;
    virtual bool IsFormAvailable() const = 0;
    virtual void LoadForm(OnDone onDone) = 0;
    virtual void ShowForm(OnDone onDismissed) = 0;
};

// The store's own dialog for rating the game.
class ReviewSdk {
public:
    using OnDone = Callback<void(bool isOk)>;

    virtual ~ReviewSdk() = default;
    virtual void RequestReviewFlow(OnDone onDone) = 0;  // reports whether the dialog is available for this player
    virtual void LaunchReviewFlow(OnDone onDone) = 0;   // shows the requested dialog
};

// Data passed here is added to crash reports.
class CrashReporter {
public:
    virtual ~CrashReporter() = default;
    virtual void Start() = 0;
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void Log(const std::string& line) = 0;
};

// Customer support. The configurations are JSON texts.
class SupportDesk {
public:
    virtual ~SupportDesk() = default;
    virtual void Install(const std::string& platformId, const std::string& domain,
                         const std::string& configuration) = 0;
    virtual void Login(const std::string& userId, const std::string& userName) = 0;
    virtual void Logout() = 0;
    virtual void ShowFAQs(const std::string& configuration) = 0;
};

// Information from the device's operating system. Each function may throw.
class DevicePlugIn {
public:
    virtual ~DevicePlugIn() = default;
    virtual void Start() = 0;
    virtual std::string GetCarrierInfo() = 0;
    virtual std::string GetNetworkType() = 0;
    virtual std::string GetCPUInfo() = 0;
    virtual int GetCPUScore() = 0;
    virtual bool HasEmulatorSpecific() = 0;
};

ENUM(AppStore, GooglePlay, AppleAppStore, Other)
ENUM(PurchaseFailureReason, PurchasingUnavailable, ExistingPurchasePending, ProductUnavailable, SignatureInvalid,
     UserCancelled, PaymentDeclined, DuplicateTransaction, Unknown)

// Sells products for real money. The store delivers a paid purchase again at every start until it is confirmed.
class PurchasingSdk {
public:
    using Failure = PurchaseFailureReason;
    struct Product {
        std::string id;
        std::string localizedPrice = {}, currencyCode = {};
        double price = 0;
        std::string transactionId = {}, receipt = {};  // empty if the product hasn't been bought
    };

    virtual ~PurchasingSdk() = default;
    virtual AppStore Kind() const = 0;
    virtual void Initialize(const std::vector<std::string>& productIds) = 0;
    virtual void FetchAdditionalProducts(const std::vector<std::string>& productIds,
                                         Callback<void(const std::string& error)> onFetched) = 0;
    virtual const Product* Find(const std::string& productId) const = 0;  // null if the store doesn't sell it
    virtual void InitiatePurchase(const std::string& productId, const std::string& payload) = 0;
    virtual void ConfirmPendingPurchase(const Product& purchase) = 0;

    Callback<void()> onInitialized;
    Callback<void(const std::string& reason, const std::string& message)> onInitializeFailed;
    Callback<void(const Product& purchase)> onPurchase;  // paid, but not confirmed yet
    Callback<void(const Product& purchase, Failure reason, const std::string& message)> onPurchaseFailed;
    Callback<void(const Product& purchase)> onDeferredPurchase;  // the player will pay later
};

struct OutsideSdks : Singleton<OutsideSdks> {
    OutsideSdks();  // only creates an AnalyticsFile

    std::unique_ptr<AnalyticsSdk> analytics;
    std::unique_ptr<AttributionSdk> attribution;
    std::unique_ptr<AdvertSdk> adverts;
    std::unique_ptr<ConsentSdk> consent;
    std::unique_ptr<CrashReporter> crashReporter;
    std::unique_ptr<SupportDesk> supportDesk;
    std::unique_ptr<DevicePlugIn> devicePlugIn;
    std::unique_ptr<PurchasingSdk> purchasing;
    std::unique_ptr<ReviewSdk> reviews;
};
