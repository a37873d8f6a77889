// Settings stored on the device, by key.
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
    explicit PreferenceFile(std::filesystem::path file);  // reads the file if it exists

    // The Get functions return the default if the key is missing or has another type.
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

    // Saves in the background.
    void Save() const;

private:
    const std::filesystem::path mFile;
    std::map<std::string, std::variant<int64_t, std::string>, std::less<>> mValues;
};

class Preferences : public PreferenceFile, public Singleton<Preferences> {
public:
    Preferences();
};
