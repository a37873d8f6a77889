/*
 * Passes events, logins, logouts and profile updates to the registered backends in the order of
 * their registration, with a separate RunAndLogErrors around each call. Track is the route for
 * events that need the common fields: it rebuilds CommonDict, merges it into the event and hands
 * the result to TrackEvent. Registration also connects the manager to network and platform events,
 * so logouts and lag are reported without a direct call.
 */
#include "services/analytics/track_analysis_manager.h"

#include <algorithm>

#include "base/log.h"
#include "framework/settings/global_define.h"
#include "net/network_manager.h"
#include "platform/platform_manager.h"
#include "platform/system_information.h"
#include "services/analytics/ab_test_service.h"

void TrackAnalysisManager::RegisterAnalytics(IAnalytics& backend) {
    // The list holds plain pointers, and a backend entered twice would get each event twice.
    if (std::ranges::count(mAnalyticsList, &backend) == 0) mAnalyticsList.push_back(&backend);

    NetworkManager& network = NetworkManager::Instance();
    network.onLogout.Add(this, &TrackAnalysisManager::PlayerLogout);
    network.onLag.Add(this, [this](int milliseconds) { TrackWifiWarning(0, milliseconds); });
    PlatformManager::Instance().onBindingListUpdated.Add(this, &TrackAnalysisManager::OnBindingListUpdated);
}

void TrackAnalysisManager::TrackEvent(EEvent eventKey, const IAnalytics::Fields& parameters) {
    for (IAnalytics* backend : mAnalyticsList) RunAndLogErrors([&] { backend->TrackEvent(eventKey, parameters); });
}

void TrackAnalysisManager::UpdateUserProfiles(const IAnalytics::Properties& properties) {
    for (IAnalytics* backend : mAnalyticsList) RunAndLogErrors([&] { backend->UpdateUserProfiles(properties); });
}

void TrackAnalysisManager::PlayerLogin(Text userId) {
    for (IAnalytics* backend : mAnalyticsList) RunAndLogErrors([&] { backend->PlayerLogin(userId); });
}

void TrackAnalysisManager::PlayerLogout() {
    for (IAnalytics* backend : mAnalyticsList) RunAndLogErrors([&] { backend->PlayerLogout(); });
}

void TrackAnalysisManager::RefreshCommonDict() {
    const SystemInformation& system = SystemInformation::Instance();
    // Assigning a new map also drops the A/B fields of the previous event, so they do not linger
    // once no test is running.
    CommonDict = {{EField::app_ver, system.AppVersion()},
                  {EField::res_ver, system.ResVersion()},
                  {EField::codename, GlobalDefine::SERVER_CODE_NAME}};
    if (const auto test = RunningABTest()) {
        CommonDict[EField::ab_test_id] = test->id;
        CommonDict[EField::ab_test_case] = test->caseName;
    }
}

void TrackAnalysisManager::Track(EEvent eventKey, IAnalytics::Fields fields) {
    if (mAnalyticsList.empty()) return;
    RefreshCommonDict();
    fields.insert(CommonDict.begin(), CommonDict.end());  // does not overwrite fields of the event
    TrackEvent(eventKey, fields);
}
