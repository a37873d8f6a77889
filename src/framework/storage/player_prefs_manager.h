// What the game remembers on the device about its players, in named groups with a file each. The keys carry the
// player's id, so that several players of one device keep apart.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "base/base64.h"
#include "base/log.h"
#include "engine/preferences.h"
#include "framework/manager_base.h"

class PreferenceGroup : public PreferenceFile {
public:
    using PreferenceFile::PreferenceFile;

    // Record is a message of the protocol. Nothing when there is none or it is damaged.
    template <class Record>
    std::optional<Record> GetRecord(std::string_view key) const {
        if (!HasKey(key)) return std::nullopt;
        const auto bytes = FromBase64(GetString(key));
        Record record;
        if (bytes && record.ParseFromString(*bytes)) return record;
        LogError("Type {} deserialize failed!", record.GetTypeName());
        return std::nullopt;
    }

    template <class Record>
    void SetRecord(std::string_view key, const Record& record) {
        SetString(key, ToBase64(record.SerializeAsString()));
    }
};

class PlayerPrefsManager : public ManagerBase<PlayerPrefsManager> {
public:
    PreferenceGroup& GetGroup(const std::string& name);  // read from the device when first asked for

    void OnApplicationPause(bool paused);  // saves all groups: the player may never come back

private:
    std::map<std::string, PreferenceGroup> mGroups;
};
