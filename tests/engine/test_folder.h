// Temporary folders for one test. At its end, they are deleted and the singletons are destroyed.
#pragma once

#include <stdlib.h>

#include <filesystem>

#include "engine/folders.h"

struct TestFolder {
    TestFolder() { Use(); }
    TestFolder(const TestFolder&) = delete;
    ~TestFolder() {
        DestroySingletons();
        std::filesystem::remove_all(path);
    }

    // For another run within the same test, after DestroySingletons().
    void Use() const {
        auto& folders = Folders::Instance();
        folders.readOnly = path / "readonly";
        folders.writable = path / "writable";
        folders.temporary = path / "temporary";
    }

    const std::filesystem::path path = [] {
        std::string name = std::filesystem::temp_directory_path() / "client-test-XXXXXX";
        return std::filesystem::path(mkdtemp(name.data()));
    }();
};

// The next attempt to write this file fails with a full disk.
inline void LeaveNoRoomFor(const std::filesystem::path& file) {
    std::filesystem::create_directories(file.parent_path());
    std::filesystem::create_symlink("/dev/full", file.string() + ".new");
}
