// Settings that stay on the device: numbers and texts by key.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <variant>

#include "base/singleton.h"

class Preferences : public Singleton<Preferences> {
public:
    Preferences();  // reads the file of the writable folder

    // A key that was never set, or holds another kind of value, gives the default.
    int32_t GetInt(std::string_view key, int32_t defaultValue = 0) const;
    std::string GetString(std::string_view key, std::string_view defaultValue = "") const;
    void SetInt(std::string_view key, int32_t value) { mValues.insert_or_assign(std::string(key), value); }
    void SetString(std::string_view key, std::string_view value) { mValues.insert_or_assign(std::string(key), std::string(value)); }

    bool HasKey(std::string_view key) const { return mValues.contains(key); }
    void DeleteKey(std::string_view key);

    // Writes them now; the frame loop does so at the end as well. Logs a failure: the old file then stays.
    void Save() const;

private:
    std::map<std::string, std::variant<int32_t, std::string>, std::less<>> mValues;
};
