// Makes the mixer's voices heard, through OpenAL: from the speakers, or into memory. There is one at a time. The ears
// are those of the main camera, and a limiter keeps the sum of all voices from clipping.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

class AudioClip;
class Voice;

class AudioOutput {
public:
    static constexpr int kRate = 44100;

    static std::unique_ptr<AudioOutput> Speakers();   // null without a sound card
    static std::unique_ptr<AudioOutput> Recording();  // throws when OpenAL cannot mix into memory
    ~AudioOutput();

    bool IsConnected() const;  // false once its sound card has gone

    const std::vector<int16_t>& Recorded() const { return mRecorded; }  // left and right in turn
    std::string RecordedAsWav() const;

    // --- For the mixer, in each frame
    void Pass(double seconds);
    void Sound(const Voice& voice, float gain);  // begins it, or brings it up to date
    void End(const Voice& voice);

private:
    struct Device;
    class Channel;
    struct Buffer;

    explicit AudioOutput(std::unique_ptr<Device> device);
    std::shared_ptr<Buffer> BufferOf(const std::shared_ptr<AudioClip>& clip);

    std::unique_ptr<Device> mDevice;  // first, since the others need it to free what they hold
    std::map<std::weak_ptr<AudioClip>, std::shared_ptr<Buffer>, std::owner_less<>> mBuffers;
    std::map<const Voice*, std::unique_ptr<Channel>> mChannels;
    std::vector<std::unique_ptr<Channel>> mRingingOut;  // the speakers lag behind the clock, and fade what stops
    std::vector<int16_t> mRecorded;
    double mRecordedSeconds = 0;
};
