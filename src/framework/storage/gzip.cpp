/*
 * Packs and unpacks .gz data through zlib. Both functions set up a stream and let RunToEnd feed
 * it, and their step decides the direction.
 */
#include "framework/storage/gzip.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace {

constexpr int kGzip = MAX_WBITS + 16;  // zlib's setting for the .gz format

// Calls `step` until all bytes are processed.
template <class Step>
std::string RunToEnd(z_stream& stream, std::string_view bytes, size_t largest, Step step) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    std::string result;
    int state = Z_OK;
    while (state == Z_OK) {
        const size_t size = result.size();
        // Adds a fresh block each round, since the final size is unknown.
        result.resize(size + std::max<size_t>(bytes.size(), 4096));
        stream.next_out = reinterpret_cast<Bytef*>(result.data() + size);
        stream.avail_out = static_cast<uInt>(result.size() - size);
        state = step(&stream);
        // Cuts off the part of the block that zlib left unused.
        result.resize(result.size() - stream.avail_out);
        // Checked each round, so a tiny input can't expand without limit before it is refused.
        if (result.size() > largest) throw std::runtime_error("packed bytes hold too much");
    }
    // Input that ends early makes inflate return Z_BUF_ERROR, which ends the loop without
    // Z_STREAM_END.
    if (state != Z_STREAM_END) throw std::runtime_error(stream.msg ? stream.msg : "packed bytes are cut short");
    return result;
}

}  // namespace

std::string GZipCompress(std::string_view bytes) {
    z_stream stream{};
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip, 8, Z_DEFAULT_STRATEGY);
    const std::string result = RunToEnd(stream, bytes, SIZE_MAX, [](z_stream* all) { return deflate(all, Z_FINISH); });
    deflateEnd(&stream);
    return result;
}

std::string GZipDecompress(std::string_view bytes, size_t largest) {
    // The destructor frees zlib's state even when RunToEnd throws.
    struct Inflating : z_stream {
        Inflating() : z_stream{} { inflateInit2(this, kGzip); }
        ~Inflating() { inflateEnd(this); }
    } stream;
    return RunToEnd(stream, bytes, largest, [](z_stream* all) { return inflate(all, Z_NO_FLUSH); });
}
