// The player's small records on the server, such as formations and ship locks.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "services/lobby_session_service.h"

namespace protocol {
class LoadCustomDataAckMsg;
}

class CustomDataService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // Returns null if the record is not loaded, and an empty record if the server has none.
    template <class Record>
    std::shared_ptr<Record> Get(const std::string& key);

    // Loads the record first if necessary. If the server does not answer within a minute, the callback gets an empty
    // record. Changes to it are not saved. Do not keep it: a later Set would replace the real record.
    template <class Record>
    void TryGet(const std::string& key, Callback<void(std::shared_ptr<Record>)> callback);
    template <class Record>
    auto TryGet(const std::string& key) {
        return WaitFor<std::shared_ptr<Record>>([&](auto done) { TryGet<Record>(key, done); });
    }

    // True if the server did not send the record in time. TryGet then returns an empty one.
    bool IsMissing(const std::string& key) const { return mUnread.contains(key); }

    // Replaces the record, but does not save it yet.
    template <class Record>
    void Set(const std::string& key, std::shared_ptr<Record> record) {
        mRecords[key] = record;
        mToSave[key] = std::move(record);
    }
    void Save();
    void SetDirty();  // saves all changes after a second

private:
    using Message = google::protobuf::MessageLite;

    void StartLoad(const std::string& key, Callback<void()> callback);
    Task<> Load(std::string key);
    void TakeRecords(const protocol::LoadCustomDataAckMsg& answer);
    void TellWhoWaitsFor(const std::string& key);
    void CountLoginDay(bool isAnotherDay);

    std::map<std::string, std::string> mBytes;                 // serialized copies of the server's records, by key
    std::map<std::string, std::shared_ptr<Message>> mRecords;  // decoded on first use
    std::map<std::string, std::shared_ptr<Message>> mToSave;
    std::map<std::string, std::vector<Callback<void()>>> mLoads;
    std::set<std::string> mUnread;
    uint32_t mLastLoad = 0;
    int64_t mSaveCall = 0;
};

template <class Record>
std::shared_ptr<Record> CustomDataService::Get(const std::string& key) {
    if (const auto found = mRecords.find(key); found != mRecords.end())
        return std::dynamic_pointer_cast<Record>(found->second);
    const auto bytes = mBytes.find(key);
    if (bytes == mBytes.end()) return nullptr;
    auto record = std::make_shared<Record>();
    if (!record->ParseFromString(bytes->second)) LogError("Type {} deserialize failed!", record->GetTypeName());
    mRecords[key] = record;
    return record;
}

template <class Record>
void CustomDataService::TryGet(const std::string& key, Callback<void(std::shared_ptr<Record>)> callback) {
    if (auto record = Get<Record>(key)) callback(std::move(record));
    else
        StartLoad(key, Guard(this, [this, key, callback] {
                      if (auto loaded = Get<Record>(key)) callback(std::move(loaded));
                      else if (mUnread.contains(key)) callback(std::make_shared<Record>());
                  }));
}
