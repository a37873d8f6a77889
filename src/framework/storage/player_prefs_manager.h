// Data about players stored on the device, in named groups with one file each. Keys contain the player's id.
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

    // Reads a protocol message. Returns nothing if it is missing or damaged.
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
    PreferenceGroup& GetGroup(const std::string& name);

    void OnApplicationPause(bool paused);  // saves all groups, because a paused game may be closed

private:
    std::map<std::string, PreferenceGroup> mGroups;
};
