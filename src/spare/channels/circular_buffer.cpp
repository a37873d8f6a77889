#include "spare/channels/circular_buffer.h"

#include <fmt/core.h>

#include <algorithm>
#include <istream>
#include <ostream>
#include <stdexcept>

size_t CircularBuffer::Length() const {
    return mChunks.empty() ? 0 : (mChunks.size() - 1) * ChunkSize + mLastIndex - mFirstIndex;
}

void CircularBuffer::Write(std::string_view bytes) {
    while (!bytes.empty()) {
        const std::span<char> room = Room();
        const size_t count = bytes.copy(room.data(), room.size());
        mLastIndex += count;
        bytes.remove_prefix(count);
    }
}

void CircularBuffer::Write(std::istream& stream) {
    while (stream.peek() != std::istream::traits_type::eof()) {
        const std::span<char> room = Room();
        stream.read(room.data(), static_cast<std::streamsize>(room.size()));
        mLastIndex += stream.gcount();
    }
}

Task<size_t> CircularBuffer::WriteAsync(AsyncStream& stream) {
    const std::string bytes = co_await stream.Read(Room().size());
    Write(bytes);
    co_return bytes.size();
}

size_t CircularBuffer::Read(std::span<char> bytes) {
    size_t done = 0;
    while (done < bytes.size() && Length() > 0) {
        const size_t count = First().copy(bytes.data() + done, bytes.size() - done);
        RemoveFirst(count);
        done += count;
    }
    return done;
}

void CircularBuffer::Read(std::ostream& stream, size_t count) {
    if (Length() < count) throw std::out_of_range(fmt::format("bufferList length < count, {} {}", Length(), count));
    while (count > 0) {
        const std::string_view bytes = First().substr(0, count);
        stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        count -= bytes.size();
        RemoveFirst(bytes.size());
    }
}

Task<> CircularBuffer::ReadAsync(AsyncStream& stream) {
    const std::string bytes(First());
    co_await stream.Write(bytes);
    RemoveFirst(bytes.size());
}

std::span<char> CircularBuffer::Room() {
    if (mChunks.empty() || mLastIndex == ChunkSize) {
        if (mSpareChunks.empty()) mSpareChunks.push_back(std::make_unique<char[]>(ChunkSize));
        mChunks.push_back(std::move(mSpareChunks.back()));
        mSpareChunks.pop_back();
        mLastIndex = 0;
    }
    return {mChunks.back().get() + mLastIndex, ChunkSize - mLastIndex};
}

std::string_view CircularBuffer::First() const {
    if (mChunks.empty()) return {};
    return {mChunks.front().get() + mFirstIndex, std::min(Length(), ChunkSize - mFirstIndex)};
}

void CircularBuffer::RemoveFirst(size_t count) {
    mFirstIndex += count;
    if (mFirstIndex < ChunkSize) return;
    mSpareChunks.push_back(std::move(mChunks.front()));
    mChunks.pop_front();
    mFirstIndex = 0;
}
