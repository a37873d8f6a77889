// The client's log: each line with its time, on the terminal and in a file that does not grow without end.
#pragma once

#include <cstddef>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>

#include "base/log.h"

// "14:03:27.512 WARNING the line", with its end.
std::string WithTimeAndLevel(LogLevel level, const std::string& line);

class LogFile {
public:
    // Goes on where the last run stopped. A full file becomes "<file>.old", in place of the one before.
    explicit LogFile(std::filesystem::path file, size_t limit = 1 << 20);

    void Write(const std::string& text);  // from any thread; nothing happens where it cannot be written

private:
    const std::filesystem::path mFile;
    const size_t mLimit;
    std::mutex mLock;
    std::ofstream mStream;
    size_t mSize = 0;
};

void LogToTerminalAndFile(const std::filesystem::path& file);  // before there are threads
