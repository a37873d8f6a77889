// Settings that stay on the device: numbers and texts by key.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "base/singleton.h"

class PreferenceFile {
public:
    explicit PreferenceFile(std::filesystem::path file);  // reads it when it is there

    // A key that was never set, or holds another kind of value, gives the default.
    int64_t GetLong(std::string_view key, int64_t defaultValue = 0) const;
    int32_t GetInt(std::string_view key, int32_t defaultValue = 0) const {
        return static_cast<int32_t>(GetLong(key, defaultValue));
    }
    std::string GetString(std::string_view key, std::string_view defaultValue = "") const;
    void SetLong(std::string_view key, int64_t value) { mValues.insert_or_assign(std::string(key), value); }
    void SetInt(std::string_view key, int32_t value) { SetLong(key, value); }
    void SetString(std::string_view key, std::string_view value) {
        mValues.insert_or_assign(std::string(key), std::string(value));
    }

    bool HasKey(std::string_view key) const { return mValues.contains(key); }
    void DeleteKey(std::string_view key);

    // Nobody waits for the disk. A failure is logged: the old file then stays.
    void Save() const;

private:
    const std::filesystem::path mFile;
    std::map<std::string, std::variant<int64_t, std::string>, std::less<>> mValues;
};

// The ones of the whole program. The frame loop saves them at the end.
class Preferences : public PreferenceFile, public Singleton<Preferences> {
public:
    Preferences();
};
