#include "platform/analytics_file.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "base/log.h"
#include "engine/device.h"
#include "engine/device_date.h"
#include "engine/folders.h"

namespace {

nlohmann::ordered_json JsonOf(const AnalyticsValue& value) {
    return std::visit(
        []<class Kind>(const Kind& held) -> nlohmann::ordered_json {
            if constexpr (std::is_same_v<Kind, std::monostate>) return nullptr;
            else return held;
        },
        value);
}

}  // namespace

OutsideSdks::OutsideSdks() : analytics(std::make_unique<AnalyticsFile>()) {}

std::filesystem::path AnalyticsFile::Path() { return Folders::Instance().writable / "analytics.jsonl"; }

std::string AnalyticsFile::AnonymousId() const { return DeviceId(); }

void AnalyticsFile::Track(const std::string& event, const Values& fields) {
    if (!event.starts_with("recharge_")) return Append(event, fields);
    Values harmless = fields;
    // After a successful purchase, str2 is the transaction id. Leave it out, because some stores exchange it for the
    // purchase token.
    if (event == "recharge_channel_end_client" && harmless["str3"] != AnalyticsValue("Nothing")) harmless.erase("str2");
    harmless.erase("str3");  // receipt
    harmless.erase("google_purchase_token");
    Append(event, harmless);
}

void AnalyticsFile::Append(const std::string& event, const Values& fields) {
    nlohmann::ordered_json entry{{"event", event}, {"time", DeviceDate::Instance().Now()}, {"id", DistinctId()}};
    for (const auto& [name, value] : fields) entry[name] = JsonOf(value);
    const std::string line = entry.dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace) + "\n";
    if (line.size() > kLargestFile) return;

    const std::filesystem::path path = Path();
    std::error_code error;
    const uintmax_t size = std::filesystem::file_size(path, error);
    if (error) std::filesystem::create_directories(path.parent_path(), error);
    else if (size + line.size() > kLargestFile)
        std::filesystem::rename(path, path.parent_path() / "analytics.old.jsonl", error);
    const bool isWritten = !error && (std::ofstream(path, std::ios::app) << line << std::flush);
    if (!isWritten && !std::exchange(mHasFailed, true)) LogWarning("Analytics cannot be written to {}", path.string());
}
