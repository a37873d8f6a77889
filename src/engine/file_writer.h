// Writes files on a separate thread, so that no frame waits for the disk.
#pragma once

#include <condition_variable>
#include <filesystem>
#include <map>
#include <mutex>
#include <string>
#include <thread>

#include "base/singleton.h"

class FileWriter : public Singleton<FileWriter> {
public:
    // On failure, logs an error and keeps the old file.
    void Write(const std::filesystem::path& file, std::string content);
    void Finish();  // waits until everything is written

private:
    void Run(const std::stop_token& token);

    std::mutex mMutex;
    std::condition_variable_any mChanged;
    std::map<std::filesystem::path, std::string> mWaiting;
    bool mIsWriting = false;
    std::jthread mThread{[this](const std::stop_token& token) { Run(token); }};
};
