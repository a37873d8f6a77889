// A song or sound effect in Ogg Vorbis format, decoded during playback.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/assets/asset.h"

struct OggVorbis_File;

class AudioClip : public Asset {
public:
    explicit AudioClip(std::string bytes);  // throws if this is no Ogg Vorbis sound with one or two channels

    double Length() const { return static_cast<double>(mFrames) / mRate; }  // in seconds
    int Rate() const { return mRate; }                                      // samples per second and channel
    int Channels() const { return mChannels; }
    int64_t Frames() const { return mFrames; }

private:
    friend class ClipDecoder;

    std::string mBytes;
    int mRate = 1, mChannels = 1;
    int64_t mFrames = 0;
};

// Decodes a clip piece by piece. The clip must outlive it.
class ClipDecoder {
public:
    explicit ClipDecoder(const AudioClip& clip);
    ~ClipDecoder();
    ClipDecoder(const ClipDecoder&) = delete;

    // Returns the number of samples read, which is smaller than the span only at the clip's end.
    size_t Read(std::span<int16_t> samples);
    void Seek(double seconds);

private:
    friend class AudioClip;

    const std::string& mBytes;
    size_t mPlace = 0;
    std::unique_ptr<OggVorbis_File> mFile;
};
