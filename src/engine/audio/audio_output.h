// Plays the mixer's voices through OpenAL, to the speakers or into memory. Only one output can exist. The main camera
// is the listener.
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
    static std::unique_ptr<AudioOutput> Recording();  // throws if OpenAL cannot render into memory
    ~AudioOutput();

    bool IsConnected() const;  // false after the sound card was removed

    const std::vector<int16_t>& Recorded() const { return mRecorded; }  // left and right alternating
    std::string RecordedAsWav() const;

    // --- For the mixer, each frame
    void Pass(double seconds);
    void Sound(const Voice& voice, float gain);  // starts or updates the voice
    void End(const Voice& voice);

private:
    struct Device;
    class Channel;
    struct Buffer;

    explicit AudioOutput(std::unique_ptr<Device> device);
    std::shared_ptr<Buffer> BufferOf(const std::shared_ptr<AudioClip>& clip);

    std::unique_ptr<Device> mDevice;  // must be the first member: the others' destructors need it
    std::map<std::weak_ptr<AudioClip>, std::shared_ptr<Buffer>, std::owner_less<>> mBuffers;
    std::map<const Voice*, std::unique_ptr<Channel>> mChannels;
    std::vector<std::unique_ptr<Channel>> mRingingOut;
    std::vector<int16_t> mRecorded;
    double mRecordedSeconds = 0;
};
