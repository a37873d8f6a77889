/*
 * Keeps a sound in memory as compressed Ogg Vorbis data and turns it into 16-bit samples on
 * request. The clip's constructor opens a temporary decoder on its own bytes to learn rate,
 * channels and length. The Vorbis library pulls its input through callbacks that copy from the
 * clip's string and move the decoder's own mPlace, so several decoders can read one clip
 * independently.
 */
#include "engine/audio/audio_clip.h"
#include "base/gathered.h"
#include "engine/assets/assets.h"

#define OV_EXCLUDE_STATIC_CALLBACKS
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <bit>
#include <stdexcept>

AudioClip::AudioClip(std::string bytes) : mBytes(std::move(bytes)) {
    const ClipDecoder decoder(*this);
    const vorbis_info* info = ov_info(decoder.mFile.get(), -1);
    mRate = static_cast<int>(info->rate);
    mChannels = info->channels;
    mFrames = ov_pcm_total(decoder.mFile.get(), -1);
    if (mChannels > 2 || mFrames < 1) throw std::runtime_error("a sound is empty or has more than two channels");
}

// The callbacks get `this` as their source, so a decoder must stay at its address while the file
// is open.
ClipDecoder::ClipDecoder(const AudioClip& clip) : mBytes(clip.mBytes), mFile(std::make_unique<OggVorbis_File>()) {
    const auto read = [](void* to, size_t size, size_t count, void* source) {
        auto& self = *static_cast<ClipDecoder*>(source);
        const size_t copied = self.mBytes.copy(static_cast<char*>(to), size * count, self.mPlace);
        self.mPlace += copied;
        return copied / size;
    };
    const auto seek = [](void* source, ogg_int64_t offset, int from) {
        auto& self = *static_cast<ClipDecoder*>(source);
        const size_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? self.mPlace : self.mBytes.size();
        // Negative offsets work through unsigned wrap-around: 100 plus -20 gives 80. The limit
        // matters because std::string::copy throws if it starts beyond the end.
        self.mPlace = std::min(start + static_cast<size_t>(offset), self.mBytes.size());
        return 0;
    };
    const auto tell = [](void* source) { return static_cast<long>(static_cast<ClipDecoder*>(source)->mPlace); };
    if (ov_open_callbacks(this, mFile.get(), nullptr, 0, {read, seek, nullptr, tell}) != 0)
        throw std::runtime_error("a sound is no Ogg Vorbis file");
}

ClipDecoder::~ClipDecoder() { ov_clear(mFile.get()); }

size_t ClipDecoder::Read(std::span<int16_t> samples) {
    size_t filled = 0;
    // One ov_read call may return far less than asked for, so it is repeated until the span is
    // full. Zero means the end and a negative result an error; both keep what was read so far.
    while (filled < samples.size()) {
        const std::span<int16_t> room = samples.subspan(filled);
        const long bytes =
            ov_read(mFile.get(), reinterpret_cast<char*>(room.data()), static_cast<int>(room.size_bytes()),
                    std::endian::native == std::endian::big, sizeof(int16_t), true, nullptr);
        if (bytes <= 0) break;
        filled += static_cast<size_t>(bytes) / sizeof(int16_t);
    }
    return filled;
}

void ClipDecoder::Seek(double seconds) { ov_time_seek(mFile.get(), seconds); }

GATHERED(Assets& assets) {
    assets.AddLoader(".ogg",
                     [](const std::string& bytes, const std::string&) { return std::make_shared<AudioClip>(bytes); });
}
