// Files shipped with the program, possibly inside an archive: "…/game.apk!assets/Sql/Local.bytes".
#pragma once

#include <filesystem>
#include <string>

// Does nothing if the destination exists or the archive has no such entry; throws if reading or writing fails.
void CopyFileReadOnlyTo(const std::string& readOnlyPath, const std::filesystem::path& destPath);
