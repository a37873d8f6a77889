/*
 * Creates the folder and holds an exclusive lock on a file in it while the object lives; a second
 * game fails at once instead of waiting.
 */
#include "client/folder_lock.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <stdexcept>

FolderLock::FolderLock(const std::filesystem::path& folder) {
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    mFile = open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (mFile < 0) throw std::runtime_error(fmt::format("The game cannot write into its folder {}.", folder.string()));
    if (flock(mFile, LOCK_EX | LOCK_NB) == 0) return;
    // A constructor that throws gets no destructor call, so the file is closed here.
    close(mFile);
    throw std::runtime_error("The game is open already, in another window.");
}

FolderLock::~FolderLock() { close(mFile); }
