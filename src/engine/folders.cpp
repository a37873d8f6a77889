/*
 * Chooses the program's folders from its own location and the user's environment, without creating
 * them.
 */
#include "engine/folders.h"

#include <cstdlib>
#include <string>

namespace {

constexpr const char* kName = "naval-client";

std::filesystem::path UserFolder(const char* variable, const char* belowHome) {
    // Relative values are ignored. With XDG_DATA_HOME unset and HOME=/home/user, the path is
    // /home/user/.local/share followed by kName.
    if (const char* folder = std::getenv(variable); folder && *folder == '/')
        return std::filesystem::path(folder) / kName;
    if (const char* home = std::getenv("HOME"); home && *home) return std::filesystem::path(home) / belowHome / kName;
    return std::filesystem::temp_directory_path() / kName;
}

}  // namespace

Folders::Folders()
    : readOnly(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content"),
      writable(UserFolder("XDG_DATA_HOME", ".local/share")),
      temporary(UserFolder("XDG_CACHE_HOME", ".cache")) {}
