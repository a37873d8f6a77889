// Files that come with the program, which may lie inside of an archive: "…/game.apk!assets/Sql/Local.bytes".
#pragma once

#include <filesystem>
#include <string>

// To where it can be used as a plain file. Nothing happens when there is one already, or when the archive has no such
// entry; throws when reading or writing fails.
void CopyFileReadOnlyTo(const std::string& readOnlyPath, const std::filesystem::path& destPath);
