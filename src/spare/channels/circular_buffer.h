// A stream of bytes that is written at its end and read from its front. It holds them in chunks that are used again, so
// nothing is moved, and nothing allocated once it has grown to what its user needs.
#pragma once

#include <deque>
#include <iosfwd>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/task.h"

// A stream whose reads and writes may take several frames.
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
    void Write(std::istream& stream);              // the rest of it
    Task<size_t> WriteAsync(AsyncStream& stream);  // one read of what the last chunk has room for

    size_t Read(std::span<char> bytes);             // as many as there are
    void Read(std::ostream& stream, size_t count);  // throws when there are fewer
    Task<> ReadAsync(AsyncStream& stream);          // one write of what the first chunk holds

private:
    using Chunk = std::unique_ptr<char[]>;

    std::span<char> Room();
    std::string_view First() const;
    void RemoveFirst(size_t count);  // bytes of the first chunk

    std::deque<Chunk> mChunks;
    std::vector<Chunk> mSpareChunks;
    size_t mFirstIndex = 0;  // in the first chunk: the next byte to read
    size_t mLastIndex = 0;   // in the last chunk: where the next byte goes
};
