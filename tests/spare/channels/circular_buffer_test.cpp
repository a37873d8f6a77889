/*
 * Compares a chunked byte buffer with plain strings that record what went in and came out. The
 * first test mixes spans and standard streams in random sizes; the second uses streams that need a
 * frame for each operation and can fail. In both, the length must equal the bytes written less
 * those read.
 */
#include "spare/channels/circular_buffer.h"

#include <gtest/gtest.h>

#include <random>
#include <sstream>

namespace {

// Reads and writes any number of bytes, each time in the next frame.
struct SlowStream : AsyncStream {
    std::string toRead, written;
    bool broken = false;

    Task<std::string> Read(size_t atMost) override;
    Task<> Write(std::string bytes) override;
};

Task<std::string> SlowStream::Read(size_t atMost) {
    co_await NextFrame();
    const std::string bytes = toRead.substr(0, atMost);
    toRead.erase(0, bytes.size());
    co_return bytes;
}

Task<> SlowStream::Write(std::string bytes) {
    co_await NextFrame();
    // Thrown before anything is added, so a failed write leaves no partial output.
    if (broken) throw std::runtime_error("broken");
    written += bytes;
}

}  // namespace

TEST(CircularBuffer, GivesBackWhatWasWritten) {
    // A fixed seed, so a failure can be repeated.
    std::mt19937 random(1);
    CircularBuffer buffer;
    std::string written, read;
    for (int i = 0; i < 2000; ++i) {
        // A third of the sizes are exactly one chunk, to meet the chunk borders often. The fill
        // byte changes with each round, which makes mixed-up data visible.
        std::string bytes(random() % 3 == 0 ? CircularBuffer::ChunkSize : random() % 20000, static_cast<char>(i));
        written += bytes;
        if (std::istringstream stream("--" + bytes); i % 2 == 0) buffer.Write(bytes);
        else buffer.Write(stream.ignore(2));

        std::string out(random() % 3 == 0 ? CircularBuffer::ChunkSize : random() % 25000, '\0');
        // Reading into a stream needs the full number of bytes, while reading into a string takes
        // what is there.
        if (i % 3 == 0 && out.size() <= buffer.Length()) {
            std::ostringstream stream;
            buffer.Read(stream, out.size());
            read += stream.str();
        } else {
            const size_t before = buffer.Length();
            const size_t count = buffer.Read(out);
            ASSERT_EQ(count, std::min(before, out.size()));
            read.append(out, 0, count);
        }
        ASSERT_EQ(buffer.Length(), written.size() - read.size());
    }
    // The rest is still in the buffer, so only the beginning can be compared.
    EXPECT_TRUE(written.starts_with(read));
    std::ostringstream stream;
    EXPECT_THROW(buffer.Read(stream, buffer.Length() + 1), std::out_of_range);
    // The length is checked before the first byte is handed over.
    EXPECT_TRUE(stream.str().empty());
}

TEST(CircularBuffer, WaitsForSlowStreams) {
    CircularBuffer buffer;
    SlowStream stream;
    stream.toRead = std::string(10000, 'a');
    const auto step = [] { Clock::Instance().StepFrame(0.01); };
    buffer.WriteAsync(stream);
    EXPECT_EQ(buffer.Length(), 0u);
    step();
    // One call takes at most 8192 of the 10,000 bytes; the second gets the other 1808.
    EXPECT_EQ(buffer.Length(), 8192u);
    buffer.WriteAsync(stream);
    step();
    EXPECT_EQ(buffer.Length(), 10000u);

    stream.broken = true;
    const auto failing = buffer.ReadAsync(stream);
    step();
    EXPECT_THROW(failing.await_resume(), std::runtime_error);
    // Bytes leave the buffer only after the stream has accepted them, so they can be sent again.
    EXPECT_EQ(buffer.Length(), 10000u);
    stream.broken = false;
    // 10,000 less 8192 leaves 1808, and the next call empties the buffer.
    for (const size_t left : {1808, 0}) {
        buffer.ReadAsync(stream);
        step();
        EXPECT_EQ(buffer.Length(), left);
    }
    EXPECT_EQ(stream.written, std::string(10000, 'a'));
    DestroySingletons();
}
