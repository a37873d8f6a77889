// A byte queue in reusable chunks: nothing is moved, and nothing is allocated once it has reached its maximum size.
#pragma once

#include <deque>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/task.h"

struct AsyncStream : Tracked {
    virtual ~AsyncStream() = default;
    virtual Task<std::string> Read(size_t atMost) = 0;
    virtual Task<> Write(std::string bytes) = 0;
};

class CircularBuffer : public Tracked {
public:
    static constexpr size_t ChunkSize = 8192;

    size_t Length() const;

    void Write(std::string_view bytes);
    void Write(std::istream& stream);              // appends everything left in the stream
    Task<size_t> WriteAsync(AsyncStream& stream);  // appends the bytes of a single read from the stream

    size_t Read(std::span<char> bytes);             // returns the number of bytes read, which may be smaller
    void Read(std::ostream& stream, size_t count);  // throws if fewer bytes are available
    Task<> ReadAsync(AsyncStream& stream);          // writes the first chunk's content to the stream

private:
    using Chunk = std::unique_ptr<char[]>;

    std::span<char> Room();
    std::string_view First() const;
    void RemoveFirst(size_t count);  // count must be within the first chunk

    std::deque<Chunk> mChunks;
    std::vector<Chunk> mSpareChunks;
    size_t mFirstIndex = 0;  // in the first chunk: next byte to read
    size_t mLastIndex = 0;   // in the last chunk: position for the next byte
};
