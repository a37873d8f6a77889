/*
 * Keeps integers and strings in a map that is filled from a JSON file at construction and written
 * back only by Save. Changes stay in memory until then, so callers must call Save to keep them. A
 * file without a usable JSON object is set aside if possible, and the map starts empty.
 */
#include "engine/preferences.h"

#include <nlohmann/json.hpp>

#include "base/json.h"
#include "base/log.h"
#include "engine/file_writer.h"
#include "engine/files.h"
#include "engine/folders.h"

namespace {

template <class T>
const T* Find(const auto& values, std::string_view key) {
    const auto found = values.find(key);
    return found == values.end() ? nullptr : std::get_if<T>(&found->second);
}

void SetDamagedAside(const std::filesystem::path& file) {
    try {
        LogWarning("Damaged preferences are now {}: they start afresh", SetAside(file).string());
    } catch (const std::exception& error) {
        LogWarning("{} cannot be read, nor set aside: {}", file.string(), error.what());
    }
}

}  // namespace

PreferenceFile::PreferenceFile(std::filesystem::path file) : mFile(std::move(file)) {
    // Save hands its text to this writer, so pending writes must be finished before the file is
    // read.
    FileWriter::Instance().Finish();
    if (std::error_code ignored; !std::filesystem::exists(mFile, ignored)) return;
    const auto text = ReadFile(mFile);
    const auto stored = text ? TryParseJson(*text) : nlohmann::json();
    // An unreadable file gives null, which is no object either, so it takes the same path as
    // damaged text.
    if (!stored.is_object()) {
        SetDamagedAside(mFile);
        return;
    }
    // Values of other types, such as fractions or booleans, are skipped, and the next Save drops
    // them from the file.
    for (const auto& [key, value] : stored.items())
        if (value.is_string()) SetString(key, value.get<std::string>());
        else if (value.is_number_integer()) SetLong(key, value.get<int64_t>());
}

int64_t PreferenceFile::GetLong(std::string_view key, int64_t defaultValue) const {
    const auto* value = Find<int64_t>(mValues, key);
    return value ? *value : defaultValue;
}

std::string PreferenceFile::GetString(std::string_view key, std::string_view defaultValue) const {
    const auto* value = Find<std::string>(mValues, key);
    return value ? *value : std::string(defaultValue);
}

void PreferenceFile::DeleteKey(std::string_view key) {
    if (const auto found = mValues.find(key); found != mValues.end()) mValues.erase(found);
}

void PreferenceFile::Save() const {
    auto stored = nlohmann::json::object();
    for (const auto& [key, value] : mValues) std::visit([&](const auto& plain) { stored[key] = plain; }, value);
    // Invalid UTF-8 in a string is replaced; by default, dump would throw.
    FileWriter::Instance().Write(mFile, stored.dump(1, ' ', false, nlohmann::json::error_handler_t::replace));
}

Preferences::Preferences() : PreferenceFile(Folders::Instance().writable / "preferences.json") {}
