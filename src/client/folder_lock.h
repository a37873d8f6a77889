// Keeps the game's folder to one game at a time: two would overwrite each other.
#pragma once

#include <filesystem>

class FolderLock {
public:
    explicit FolderLock(const std::filesystem::path& folder);  // throws, for the player to read, when it cannot be had
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int mFile;
};
