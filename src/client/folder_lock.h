// Reserves the game's folder, because two running games would overwrite each other's files.
#pragma once

#include <filesystem>

class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);  // throws an error for the player if the folder is in use
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int mFile;
};
