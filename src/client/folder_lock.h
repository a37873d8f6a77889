// Reserves the game's folder for one running game, because two would overwrite each other's files.
#pragma once

#include <filesystem>

class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);  // if it is in use, throws an error for the player
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int mFile;
};
