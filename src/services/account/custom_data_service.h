// Small records that the client itself keeps on the server for each player: formations, locks, what has been seen. A
// key always holds the same class of record.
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

    // Null for a key that was neither loaded nor set since the login. One that the server does not hold gives a record
    // with nothing in it. So does one that the server has not sent within a minute: it is asked for again and again,
    // and until it has come nothing replaces what the server holds.
    template <class Record>
    std::shared_ptr<Record> Get(const std::string& key);

    // The same, but loads the key first if need be. Without a callback, a task awaits it.
    template <class Record>
    void TryGet(const std::string& key, Callback<void(std::shared_ptr<Record>)> callback);
    template <class Record>
    auto TryGet(const std::string& key) {
        return WaitFor<std::shared_ptr<Record>>([&](auto done) { TryGet<Record>(key, done); });
    }

    // The server is silent about it so far, and what is here in its place says nothing.
    bool IsMissing(const std::string& key) const { return mUnread.contains(key); }

    // Goes to the server with the next save, together with what changes in the record until then.
    template <class Record>
    void Set(const std::string& key, std::shared_ptr<Record> record) {
        mRecords[key] = record;
        mToSave[key] = std::move(record);
    }
    void Save();
    void SetDirty();  // saves in a second, with whatever else changes until then

private:
    using Message = google::protobuf::MessageLite;

    void StartLoad(const std::string& key, Callback<void()> callback);
    Task<> Load(std::string key);
    void TakeRecords(const protocol::LoadCustomDataAckMsg& answer);
    void TellWhoWaitsFor(const std::string& key);
    void CountLoginDay(bool isAnotherDay);

    std::map<std::string, std::string> mBytes;                 // as the server has them
    std::map<std::string, std::shared_ptr<Message>> mRecords;  // decoded when first asked for
    std::map<std::string, std::shared_ptr<Message>> mToSave;
    std::map<std::string, std::vector<Callback<void()>>> mLoads;  // who waits for them
    std::set<std::string> mUnread;  // keys without an answer yet, or with none that can be read: they are not saved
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
                      // else the player has left
                  }));
}
