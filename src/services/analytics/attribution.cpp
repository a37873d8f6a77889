/*
 * Reports milestones and revenue to the attribution SDK, and does nothing but log when there is no
 * SDK. Named events go through TrackAttributionEvent, which swaps the name for a token from
 * OutsideSetting; a name that is not listed there is not sent. Ad revenue needs no token and goes
 * straight to the SDK.
 */
#include "services/analytics/attribution.h"

#include "base/log.h"
#include "platform/outside_sdks.h"
#include "platform/outside_setting.h"

namespace {

constexpr int kNewbieLastTutorial = 308;

// Takes the event by value because it fills in the token. The loop doesn't stop at the first
// match, so a name listed twice with different tokens is sent once for each.
void TrackAttributionEvent(const std::string& name, AttributionSdk::Event event = {}) {
    const auto& sdk = OutsideSdks::Instance().attribution;
    if (!sdk) return;
    RunAndLogErrors([&] {
        for (const auto& known : OutsideSetting::Instance().AttributionEvents)
            if (known.Event == name) {
                event.token = known.Token;
                sdk->Track(event);
            }
    });
}

}  // namespace

void AdjustHelper::TrackOpenApp() {
    LogInfo("[AdjustHelper] TrackOpenApp");
    TrackAttributionEvent("OpenApp");
}

void AdjustHelper::TrackLogin() {
    LogInfo("[AdjustHelper] TrackLogin");
    TrackAttributionEvent("Login");
}

void AdjustHelper::TrackCharacterCreated() {
    LogInfo("[AdjustHelper] TrackCharacterCreated");
    TrackAttributionEvent("CharacterCreated");
}

void AdjustHelper::TrackFinishTutorial(int tutorialId) {
    LogInfo("[AdjustHelper] TrackFinishTutorial {}", tutorialId);
    if (tutorialId == kNewbieLastTutorial) TrackAttributionEvent("FinishTutorial");
}

void AdjustHelper::TrackLevelUp(int level) {
    LogInfo("[AdjustHelper] TrackLevelUp {}", level);
    // Level 12 becomes "Level12", which must match the name in the settings exactly.
    TrackAttributionEvent(fmt::format("Level{}", level));
}

void AdjustHelper::TrackRevenue(double localizedPrice, const std::string& isoCurrencyCode,
                                const std::string& transactionId) {
    // Does not log transactionId, because for some stores, it is the secret purchase token.
    LogInfo("[AdjustHelper] TrackRevenue {} {}", localizedPrice, isoCurrencyCode);
    // The token is filled in later, by TrackAttributionEvent.
    TrackAttributionEvent("Revenue", {"", AttributionSdk::Revenue{localizedPrice, isoCurrencyCode}, transactionId});
}

void AdjustHelper::TrackAdRevenueEvent(const std::string& adUnitId, double revenue, const std::string& networkName,
                                       const std::string& adUnitIdentifier, const std::string& placement) {
    LogInfo("[AdjustHelper] TrackAdRevenueEvent {} {} {} {} {}", adUnitId, revenue, networkName, adUnitIdentifier,
            placement);
    // The currency is fixed, so callers must pass revenue in US dollars. adUnitId goes only to the
    // log; the record carries adUnitIdentifier.
    const AttributionSdk::AdRevenue record{
        "applovin_max_sdk", {revenue, "USD"}, networkName, adUnitIdentifier, placement};
    if (const auto& sdk = OutsideSdks::Instance().attribution) RunAndLogErrors([&] { sdk->Track(record); });
}
