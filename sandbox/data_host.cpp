#include "sandbox/data_host.h"

#include <fmt/format.h>

#include <nlohmann/json.hpp>
#include <utility>

#include "base/log.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "protocol/operator_data/activity_config.pb.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "protocol/operator_data/recharge_shop_config.pb.h"

namespace sandbox {

DataHost::DataHost() {
    const std::tuple<const char*, const char*, std::string> files[] = {
        {"activity_ver", "activity_list_{}.data", protocol::ActivityConfigData().SerializeAsString()},
        {"lang_ver", "lang_list_en_{}.data", protocol::LangListData().SerializeAsString()},
        {"lang_ver", "lang_list_chs_{}.data", protocol::LangListData().SerializeAsString()},
        {"device_conf_ver", "device_conf_list_{}.data", protocol::DeviceConfItems().SerializeAsString()},
        {"keywords_ver", "keywords_list_{}.data", protocol::WordsFilterConfig().SerializeAsString()},
        {"recharge_conf_ver", "recharge_conf_{}.data", protocol::RechargeConfig().SerializeAsString()},
        {"resident_config_ver", "resident_list_{}.data", protocol::ResidentConfig().SerializeAsString()},
        {"ship_atlas_ver", "ship_atlas_list_{}.data", protocol::ShipAtlasConfig().SerializeAsString()},
        {"fleet_siege_point_ver", "fleet_siege_point_{}.data", protocol::FleetPvpPointRewardList().SerializeAsString()},
        {"fleet_siege_task_ver", "fleet_siege_task_{}.data", protocol::FleetPvpTaskRewardList().SerializeAsString()},
    };
    // Clients keep what they have of a version: other content must be another one.
    std::string all;
    for (const auto& [key, file, bytes] : files) all += bytes + file;
    const std::string version = std::to_string(1 + std::hash<std::string>()(all) % 1'000'000);
    for (const auto& [key, file, bytes] : files) {
        PublishFile(fmt::format(fmt::runtime(file), version), bytes);
        Set(key, version);
    }

    const std::filesystem::path folder = Folders().readOnly.parent_path() / "sandbox";
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder / kPictures))
        if (entry.is_regular_file()) PublishFile(entry.path().lexically_relative(folder), ReadFile(entry).value());

    mServer.Get(".*",
                [this](const httplib::Request& request, httplib::Response& response) { Answer(request, response); });
    mUrl = fmt::format("http://127.0.0.1:{}/", mThread.Start(mServer));
}

void DataHost::Publish(const std::string& key, const std::string& file, const std::string& version,
                       const google::protobuf::MessageLite& record) {
    PublishFile(fmt::format(fmt::runtime(file), version), record.SerializeAsString());
    Set(key, version);
}

void DataHost::PublishFile(const std::string& name, std::string bytes) {
    const std::lock_guard lock(mMutex);
    mFiles[name] = std::move(bytes);
}

void DataHost::Set(const std::string& key, const std::string& value) {
    const std::lock_guard lock(mMutex);
    mVersions[key] = value;
}

std::vector<std::string> DataHost::TakeRequests() {
    const std::lock_guard lock(mMutex);
    return std::exchange(mRequests, {});
}

void DataHost::Answer(const httplib::Request& request, httplib::Response& response) {
    const std::lock_guard lock(mMutex);
    const std::string name = request.path.substr(request.path.find_first_not_of('/'));
    mRequests.push_back(name);
    if (name == "ver.json") response.set_content(nlohmann::json(mVersions).dump(), "application/json");
    else if (const auto file = mFiles.find(name); file != mFiles.end())
        response.set_content(file->second, "application/octet-stream");
    else response.status = 404;
    // The client asks here for every picture that it lacks, and then does without. A misspelt one has to show.
    if (response.status == 404 && name.starts_with(kPictures))
        LogError("There is no picture {}", name.substr(sizeof kPictures - 1));
}

}  // namespace sandbox
