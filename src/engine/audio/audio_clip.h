// A song or a sound effect, as the bytes of an Ogg Vorbis file. It is unpacked only when somebody listens.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "engine/assets/asset.h"

struct OggVorbis_File;

class AudioClip : public Asset {
public:
    explicit AudioClip(std::string bytes);  // throws when they are no sound of one or two channels

    double Length() const { return static_cast<double>(mFrames) / mRate; }  // in seconds
    int Rate() const { return mRate; }                                      // frames a second
    int Channels() const { return mChannels; }
    int64_t Frames() const { return mFrames; }

private:
    friend class ClipDecoder;

    std::string mBytes;
    int mRate = 1, mChannels = 1;
    int64_t mFrames = 0;
};

// Unpacks a clip, which lives longer, piece by piece.
class ClipDecoder {
public:
    explicit ClipDecoder(const AudioClip& clip);
    ~ClipDecoder();
    ClipDecoder(const ClipDecoder&) = delete;

    size_t Read(std::span<int16_t> samples);  // how many it has filled: fewer only at the end
    void Seek(double seconds);

private:
    friend class AudioClip;

    const std::string& mBytes;
    size_t mPlace = 0;
    std::unique_ptr<OggVorbis_File> mFile;
};
