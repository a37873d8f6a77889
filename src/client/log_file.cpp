/*
 * Sends log lines to the terminal and to a file that is exchanged when it is full. The sink set by
 * LogToTerminalAndFile owns the LogFile, adds time and level to a line, and passes it to stderr
 * and to Write. A lock in Write keeps the stream and the counted size in step.
 */
#include "client/log_file.h"

#include <fmt/chrono.h>

#include <chrono>
#include <memory>

std::string WithTimeAndLevel(LogLevel level, const std::string& line) {
    // Indexed by the value of LogLevel, so the order must match that enum.
    constexpr const char* kLevels[] = {"", "WARNING ", "ERROR "};
    const auto now = std::chrono::system_clock::now();
    return fmt::format("{:%H:%M:%S}.{:03} {}{}\n", fmt::localtime(std::chrono::system_clock::to_time_t(now)),
                       now.time_since_epoch() / std::chrono::milliseconds(1) % 1000, kLevels[static_cast<int>(level)],
                       line);
}

LogFile::LogFile(std::filesystem::path file, size_t limit) : mFile(std::move(file)), mLimit(limit) {
    std::error_code error;
    std::filesystem::create_directories(mFile.parent_path(), error);
    // Counts what earlier runs wrote, so the limit holds across starts.
    if (const auto size = std::filesystem::file_size(mFile, error); !error) mSize = size;
    mStream.open(mFile, std::ios::app);
}

void LogFile::Write(const std::string& text) {
    const std::string_view written = std::string_view(text).substr(0, mLimit);
    const std::lock_guard guard(mLock);
    // With a limit of 1048576, a file of 1048500 bytes still takes 76 more, but 77 start a new
    // file.
    if (mSize + written.size() > mLimit) {
        std::error_code error;
        std::filesystem::rename(mFile, mFile.string() + ".old", error);
        mStream = std::ofstream(mFile);
        mSize = 0;
    }
    mStream << written << std::flush;
    mSize += written.size();
}

void LogToTerminalAndFile(const std::filesystem::path& file) {
    logSink = [log = std::make_shared<LogFile>(file)](LogLevel level, const std::string& line) {
        const std::string text = WithTimeAndLevel(level, line);
        std::fputs(text.c_str(), stderr);
        log->Write(text);
    };
}
