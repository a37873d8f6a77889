// Writes files on a thread of its own, so that no frame waits for the disk.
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
    void Write(const std::filesystem::path& file, std::string content);  // logs a failure: the old file then stays
    void Finish();  // waits until everything is written. So does the end of the program.

private:
    void Run(const std::stop_token& token);

    std::mutex mMutex;
    std::condition_variable_any mChanged;
    std::map<std::filesystem::path, std::string> mWaiting;  // with the latest content
    bool mIsWriting = false;
    std::jthread mThread{[this](const std::stop_token& token) { Run(token); }};
};
