// The client's log, written to the terminal and to a file of limited size.
#pragma once

#include <cstddef>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <string>

#include "base/log.h"

// Returns "14:03:27.512 WARNING the line", with a line break.
std::string WithTimeAndLevel(LogLevel level, const std::string& line);

class LogFile {
public:
    // Appends to the existing file. A full file is renamed to "<file>.old", and replaces the previous one.
    explicit LogFile(std::filesystem::path file, size_t limit = 1 << 20);

    void Write(const std::string& text);  // from any thread; does nothing if the file cannot be written

private:
    const std::filesystem::path mFile;
    const size_t mLimit;
    std::mutex mLock;
    std::ofstream mStream;
    size_t mSize = 0;
};

void LogToTerminalAndFile(const std::filesystem::path& file);  // call it before starting threads
