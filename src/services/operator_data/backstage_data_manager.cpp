#include "services/operator_data/backstage_data_manager.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "base/json.h"
#include "engine/http.h"
#include "services/operator_data/activity_backstage_data.h"
#include "services/operator_data/device_performance_config_data.h"
#include "services/operator_data/fleet_siege_backstage_data.h"
#include "services/operator_data/lang_backstage_data.h"
#include "services/operator_data/recharge_backstage_data.h"
#include "services/operator_data/resident_backstage_data.h"
#include "services/operator_data/ship_atlas_backstage_data.h"
#include "services/operator_data/word_filter_backstage_data.h"

namespace {

template <class... Kinds>
std::vector<std::unique_ptr<IBackstageData>> Create() {
    std::vector<std::unique_ptr<IBackstageData>> datas;
    (datas.push_back(std::make_unique<Kinds>()), ...);
    return datas;
}

// Accepts numbers, also as texts. Returns 0 for anything else.
uint32_t Number(const nlohmann::json& value) {
    const std::string text = value.is_string() ? value.get<std::string>() : value.dump();
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? number : 0;
}

// Sets the flag, and resets it when the object is destroyed, even if its task was stopped.
struct Busy {
    explicit Busy(bool& flag) : flag(flag) { flag = true; }
    ~Busy() { flag = false; }
    bool& flag;
};

void RemoveByteOrderMarks(std::string& text) {
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    size_t kept = 0;
    for (size_t at = 0; at < text.size();) {
        if (text.compare(at, mark.size(), mark) == 0) at += mark.size();
        else text[kept++] = text[at++];
    }
    text.resize(kept);
}

}  // namespace

BackstageDataManager::BackstageDataManager()
    : mBackstageDatas(Create<ActivityBackstageData, LangBackstageData, DevicePerformanceConfigData,
                             WordFilterBackstageData, RechargeBackstageData, ResidentBackstageData,
                             ShipAtlasBackstageData, FleetSiegePointBackstageData, FleetSiegeTaskBackstageData>()) {}

Task<std::string> BackstageDataManager::CheckVersion(ServerInfo server) {
    mServerInfo = server;
    const std::string url = server.DataHost + "ver.json";
    const HttpRequest request{.url = url, .largestBody = 1 << 20};
    auto answer = co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send(request, done); });
    if (!answer.IsOk()) {
        LogError("Activity config version get failed from url: {}", url);
        co_return fmt::format("Version http request failed: [{}]{}", answer.status, answer.error);
    }
    RemoveByteOrderMarks(answer.body);
    const std::string error = ApplyVersions(answer.body);
    if (!error.empty()) co_return error;

    std::vector<IBackstageData*> datas;
    for (const auto& data : mBackstageDatas) datas.push_back(data.get());
    co_return co_await LoadBackstageDatas(std::move(datas));
}

std::string BackstageDataManager::ApplyVersions(const std::string& text) {
    const auto versions = TryParseJson(text);
    if (!versions.is_object()) {
        LogError("Backstage version is no JSON object: {}", text.substr(0, 100));
        return "Version data parse failed";
    }
    LogInfo("Backstage version:{}", versions.dump());
    for (const auto& data : mBackstageDatas) {
        const std::string key = data->VersionJsonKey();
        if (versions.contains(key)) data->Init(std::to_string(Number(versions[key])), mServerInfo);
        else LogInfo("Backstage data {} does not exist !", key);
    }
    if (versions.contains("internal_purchase"))
        GetData<RechargeBackstageData>().SetPurchaseEnable(Number(versions["internal_purchase"]) > 0);
    return "";
}

Task<std::string> LoadBackstageDatas(std::vector<IBackstageData*> datas) {
    std::vector<Task<std::string>> loads;
    for (IBackstageData* data : datas) {
        data->LoadSerialization();
        loads.push_back(data->LoadData(data->Version()));
    }
    std::string lastError;
    for (auto& load : loads)
        if (std::string error = co_await load; !error.empty()) lastError = std::move(error);
    co_return lastError;
}

Task<> BackstageDataManager::TryLoadNoMatchActivityData(std::vector<uint32_t> playersActivityIds) {
    if (mIsLoadingNoMatchActivities) co_return;
    auto& activities = GetData<ActivityBackstageData>();
    std::erase_if(playersActivityIds, [&](uint32_t id) { return activities.GetActivityInfo(id); });
    const auto missing = activities.CheckNoMatchProgressActivity(playersActivityIds);
    if (missing.empty()) co_return;

    const Busy busy(mIsLoadingNoMatchActivities);
    const std::string error = co_await LoadBackstageDatas({missing.begin(), missing.end()});
    for (const auto* activity : missing)
        if (activity->IsDataLoaded()) RunAndLogErrors([&] { activities.AddActivityConfigData(activity->Data()); });
    if (error.empty()) LogInfo("Load no match activity data success");
    else LogError("Load no match activity data failed: {}", error);
}
