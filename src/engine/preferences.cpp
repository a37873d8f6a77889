#include "engine/preferences.h"

#include <nlohmann/json.hpp>

#include "base/log.h"
#include "engine/files.h"
#include "engine/folders.h"

namespace {

std::filesystem::path File() { return Folders::Instance().writable / "preferences.json"; }

template <class T>
const T* Find(const auto& values, std::string_view key) {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

}  // namespace

Preferences::Preferences() {
    const auto text = ReadFile(File());
    if (!text) return;
    const auto stored = nlohmann::json::parse(*text, nullptr, false);
    if (!stored.is_object()) {
        LogWarning("{} cannot be read: the preferences start afresh", File().string());
        return;
    }
    for (const auto& [key, value] : stored.items())
        if (value.is_string()) SetString(key, value.get<std::string>());
        else if (value.is_number_integer()) SetInt(key, value.get<int32_t>());
}

int32_t Preferences::GetInt(std::string_view key, int32_t defaultValue) const {
    const auto* value = Find<int32_t>(mValues, key);
    return value ? *value : defaultValue;
}

std::string Preferences::GetString(std::string_view key, std::string_view defaultValue) const {
    const auto* value = Find<std::string>(mValues, key);
    return value ? *value : std::string(defaultValue);
}

void Preferences::DeleteKey(std::string_view key) {
    if (const auto found = mValues.find(key); found != mValues.end()) mValues.erase(found);
}

void Preferences::Save() const {
    auto stored = nlohmann::json::object();
    for (const auto& [key, value] : mValues) std::visit([&](const auto& plain) { stored[key] = plain; }, value);
    RunAndLogErrors([&] {
        WriteFile(File(), stored.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
    });
}
