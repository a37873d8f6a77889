#include "services/operator_data/backstage_data.h"

#include <charconv>

#include "engine/http.h"
#include "framework/assets/checksum.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"

namespace {

// Storage key of the checksum for the device's copy of the data. The checksum detects damaged copies, which can often
// still be parsed, but contain wrong prices or lack events.
std::string ChecksumKey(const std::string& copy) { return copy + "_crc"; }

PreferenceGroup& Copies() { return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::BACKSTAGE_PRE); }

}  // namespace

void IBackstageData::Init(std::string version, ServerInfo server) {
    mVersion = std::move(version);
    mServerInfo = std::move(server);
}

std::string IBackstageData::SerializationKey() const {
    return fmt::format("{}_{}", RecordName(), mServerInfo.ServerId);
}

std::string IBackstageData::VersionOf(const protocol::BackstageDataSerialization& copy) const {
    return std::to_string(copy.version());
}

void IBackstageData::SetVersionOf(protocol::BackstageDataSerialization& copy, const std::string& version) const {
    uint32_t number = 0;
    std::from_chars(version.data(), version.data() + version.size(), number);
    copy.set_version(number);
}

bool IBackstageData::IsNeedReloadData(const std::string& version) const {
    if (!mSerialization) return true;
    return version != VersionOf(*mSerialization) && !version.empty() && version != "0";
}

void IBackstageData::LoadSerialization() {
    mSerialization = Copies().GetRecord<protocol::BackstageDataSerialization>(SerializationKey());
    if (!mSerialization) return DropData();
    try {
        const uint32_t checksum = ComputeCRC32OfBytes(mSerialization->data());
        if (Copies().GetLong(ChecksumKey(SerializationKey()), checksum) != checksum)
            throw std::runtime_error("its checksum is wrong");
        TakeData(mSerialization->data());
        LogInfo("Load backstage serialization {} success, version={}!!!", RecordName(), VersionOf(*mSerialization));
    } catch (const std::exception& error) {
        LogError("Load backstage serialization failed: {}!!!", error.what());
        mSerialization.reset();
        DropData();
    }
}

Task<std::string> IBackstageData::LoadData(std::string version) {
    if (!IsNeedReloadData(version)) co_return "";
    const std::string url = mServerInfo.DataHost + "/" + GetDataFileName(version);
    const auto answer =
        co_await WaitFor<HttpAnswer>([&](auto done) { HttpClient::Instance().Send({.url = url}, done); });
    if (!answer.IsOk()) {
        LogError("Backstage data parse failed: Backstage data load failed from url: {}!!!", url);
        co_return fmt::format("v:{} - HttpCode{} - {} http request failed/HttpMsg:{}", version, answer.status,
                              RecordName(), answer.error);
    }
    try {
        TakeData(answer.body);
    } catch (const std::exception& error) {
        LogError("Backstage data parse failed: {}!!!", error.what());
        co_return fmt::format("v:{} {} data parse failed", version, RecordName());
    }
    mVersion = version;
    mSerialization.emplace().set_data(answer.body);
    SetVersionOf(*mSerialization, version);
    SaveSerialization();
    LogInfo("Load backstage {} success, version={}!!!", RecordName(), version);
    co_return "";
}

void IBackstageData::SaveSerialization() const {
    Copies().SetRecord(SerializationKey(), *mSerialization);
    Copies().SetLong(ChecksumKey(SerializationKey()), ComputeCRC32OfBytes(mSerialization->data()));
}
