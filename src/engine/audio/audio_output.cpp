/*
 * Turns the mixer's voices into OpenAL sources. Each frame the mixer calls Pass, then Sound for
 * living voices and End for ended ones. The first Sound of a voice creates its Channel, which
 * plays either a buffer shared by all voices of a short clip or a stream of small pieces. End
 * moves the channel to mRingingOut, where it stays until Pass finds it silent or faded out.
 */
#include "engine/audio/audio_output.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include "engine/audio/mixer.h"
#include "engine/render/camera.h"

namespace {

constexpr double kLongestUnpackedClip = 8;  // seconds; longer clips are decoded during playback
// Sounds have full volume up to this distance from the listener, and half the volume at twice the distance.
constexpr float kFullVolumeDistance = 60;
constexpr float kHeadroom = 0.89f;  // factor that keeps recorded samples one decibel below the maximum

// The size is given in bytes, not samples. OpenAL copies the data, so the caller can reuse its
// samples at once.
void Fill(ALuint buffer, const AudioClip& clip, std::span<const int16_t> samples) {
    alBufferData(buffer, clip.Channels() == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 static_cast<ALsizei>(samples.size_bytes()), clip.Rate());
}

// Position relative to the listener, who looks along -z in OpenAL.
Vector3 HeardFrom(const Vector3& position) {
    // Without a main camera, spatial sounds play at the listener's own place, at full volume.
    const Camera* ears = Camera::Main();
    if (!ears) return Vector3(0);
    // The sign of z changes between the engine and OpenAL: a sound 5 units ahead, at (0, 0, 5),
    // becomes (0, 0, -5).
    return ears->Owner().DirectionToLocal(position - ears->Owner().Position()) * Vector3(1, 1, -1);
}

}  // namespace

struct AudioOutput::Device {
    Device(ALCdevice* opened, std::vector<ALCint> wishes, bool records) : device(opened), isRecording(records) {
        if (!device) return;
        // The list consists of pairs of attribute and value, and OpenAL finds its end by the 0. If
        // the device did not open, the context stays null, which Speakers and Recording check.
        wishes.insert(wishes.end(), {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0});
        context = alcCreateContext(device, wishes.data());
        alcMakeContextCurrent(context);
    }
    ~Device() {
        // A context must not be current when it is destroyed, and a device can be closed only
        // after its context is gone.
        if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }

    ALCdevice* device;
    ALCcontext* context = nullptr;
    bool isRecording;
};

// Owns one OpenAL buffer name. A copy would delete the same name twice.
struct AudioOutput::Buffer {
    Buffer() { alGenBuffers(1, &name); }
    ~Buffer() { alDeleteBuffers(1, &name); }
    Buffer(const Buffer&) = delete;

    ALuint name = 0;
};

// An OpenAL source that plays one voice.
class AudioOutput::Channel {
public:
    // A null `whole` selects streaming. Positions are set relative to the listener, because
    // HeardFrom has already converted them.
    Channel(const Voice& voice, std::shared_ptr<Buffer> whole)
        : mClip(voice.clip), mWhole(std::move(whole)), mLoops(voice.loop) {
        alGenSources(1, &mSource);
        alSourcei(mSource, AL_SOURCE_RELATIVE, AL_TRUE);
        alSourcef(mSource, AL_REFERENCE_DISTANCE, kFullVolumeDistance);
        // Voices with a position are spatialized even if the clip is stereo. For the others,
        // stereo clips go directly to the left and right output, while mono clips keep the default
        // way.
        alSourcei(mSource, voice.mPosition ? AL_SOURCE_SPATIALIZE_SOFT : AL_DIRECT_CHANNELS_SOFT,
                  voice.mPosition || mClip->Channels() == 2);
        if (mWhole) {
            alSourcei(mSource, AL_BUFFER, static_cast<ALint>(mWhole->name));
            alSourcei(mSource, AL_LOOPING, mLoops);
            alSourcef(mSource, AL_SEC_OFFSET, static_cast<float>(voice.time));
        } else {
            mStream = std::make_unique<Stream>(*mClip);
            mStream->decoder.Seek(voice.time);
        }
    }
    // The source is deleted before the members, and so before the buffers it uses: OpenAL refuses
    // to delete a buffer that is still attached to a source.
    ~Channel() { alDeleteSources(1, &mSource); }

    void Update(const Voice& voice, float gain) {
        const int state = Ask(AL_SOURCE_STATE);
        // Loops start silently, to avoid a click.
        const bool fadesIn = state == AL_INITIAL && mLoops;
        // A loop gets gain 0 only in its first Update; the next frame's Update sets the real gain.
        alSourcef(mSource, AL_GAIN, fadesIn ? 0 : std::clamp(gain, 0.0f, 1.0f));
        alSourcef(mSource, AL_PITCH, voice.pitch);
        if (voice.mPosition) {
            const Vector3 place = HeardFrom(*voice.mPosition);
            alSource3f(mSource, AL_POSITION, place.x, place.y, place.z);
        }
        // Comes before the play call below, because a source without queued pieces would stop at
        // once.
        if (mStream) QueuePieces();
        // True if the source stopped because a long frame delayed the next pieces of the clip.
        const bool ranDry = state == AL_STOPPED && mStream && Ask(AL_BUFFERS_QUEUED) > 0;
        // A source that stopped at the clip's end is not started again: a whole buffer never
        // counts as run dry, and a finished stream has no pieces queued.
        if (voice.isPaused) alSourcePause(mSource);
        else if (state == AL_INITIAL || state == AL_PAUSED || ranDry) alSourcePlay(mSource);
    }

    // Mutes the source before its removal, to avoid a click.
    void FadeOut() {
        alSourcef(mSource, AL_GAIN, 0);
        mSecondsLeft = 0.1;
    }
    // Without FadeOut, mSecondsLeft is practically endless and only the source's state counts.
    // After FadeOut with frames of 0.04 seconds, the third call returns true.
    bool HasEnded(double seconds) {
        mSecondsLeft -= seconds;
        return mSecondsLeft <= 0 || Ask(AL_SOURCE_STATE) != AL_PLAYING;
    }

private:
    // Twelve pieces of a quarter second are a reserve of 3 seconds. At 44100 Hz in stereo, one
    // piece has 11025 * 2 = 22050 samples.
    static constexpr int kPieces = 12, kPiecesASecond = 4;
    struct Stream {
        explicit Stream(const AudioClip& clip)
            : decoder(clip), samples(static_cast<size_t>(clip.Rate() / kPiecesASecond * clip.Channels())) {}

        ClipDecoder decoder;
        std::vector<int16_t> samples;
        Buffer pieces[kPieces];
        size_t next = 0;
    };

    int Ask(ALenum what) const {
        ALint answer = 0;
        alGetSourcei(mSource, what, &answer);
        return answer;
    }

    // Decodes at most two pieces per frame, because more would make the frame too long.
    void QueuePieces() {
        ALuint played[kPieces];
        // At most kPieces buffers are ever queued, so `played` has room for all the processed
        // ones.
        alSourceUnqueueBuffers(mSource, Ask(AL_BUFFERS_PROCESSED), played);
        for (int count = 0; count < 2 && Ask(AL_BUFFERS_QUEUED) < kPieces; ++count) {
            const std::span<int16_t> samples = mStream->samples;
            size_t filled = mStream->decoder.Read(samples);
            // Fills the rest of a loop's last piece from the clip's start, so that there is no
            // gap: with 5000 of 22050 samples left, 17050 come from the beginning.
            if (filled < samples.size() && mLoops) {
                mStream->decoder.Seek(0);
                filled += mStream->decoder.Read(samples.subspan(filled));
            }
            if (filled == 0) return;
            // Buffers are reused in the order they were queued. As fewer than kPieces are queued
            // here, the next one in the ring is free.
            const ALuint piece = mStream->pieces[mStream->next++ % kPieces].name;
            Fill(piece, *mClip, samples.first(filled));
            alSourceQueueBuffers(mSource, 1, &piece);
        }
    }

    // Keeps the clip alive for the decoder in mStream, which refers to the clip's bytes. It must
    // be declared before mStream, to be destroyed after it.
    std::shared_ptr<AudioClip> mClip;
    std::shared_ptr<Buffer> mWhole;
    std::unique_ptr<Stream> mStream;
    bool mLoops;
    ALuint mSource = 0;
    double mSecondsLeft = std::numeric_limits<double>::max();
};

std::unique_ptr<AudioOutput> AudioOutput::Speakers() {
    auto device = std::make_unique<Device>(alcOpenDevice(nullptr), std::vector<ALCint>(), false);
    return device->context ? std::unique_ptr<AudioOutput>(new AudioOutput(std::move(device))) : nullptr;
}

std::unique_ptr<AudioOutput> AudioOutput::Recording() {
    // Pass relies on this format: it takes two floats per frame at kRate.
    const std::vector<ALCint> format = {ALC_FREQUENCY,        kRate,         ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT,
                                        ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT};
    auto device = std::make_unique<Device>(alcLoopbackOpenDeviceSOFT(nullptr), format, true);
    if (!device->context) throw std::runtime_error("this OpenAL cannot mix into memory");
    return std::unique_ptr<AudioOutput>(new AudioOutput(std::move(device)));
}

bool AudioOutput::IsConnected() const {
    // Stays true if OpenAL doesn't know the query and writes no answer.
    ALCint isConnected = ALC_TRUE;
    alcGetIntegerv(mDevice->device, ALC_CONNECTED, 1, &isConnected);
    return isConnected == ALC_TRUE;
}

AudioOutput::AudioOutput(std::unique_ptr<Device> device) : mDevice(std::move(device)) {}

AudioOutput::~AudioOutput() = default;

void AudioOutput::Pass(double seconds) {
    if (mDevice->isRecording) {
        mRecordedSeconds += seconds;
        // Computes the frames from the total time, so that rounding errors don't add up. Two steps
        // of 0.0101 seconds give 445 and 446 frames, together the rounded 890.82.
        const size_t frames = static_cast<size_t>(std::llrint(mRecordedSeconds * kRate)) - mRecorded.size() / 2;
        std::vector<float> mixed(frames * 2);
        if (frames > 0) alcRenderSamplesSOFT(mDevice->device, mixed.data(), static_cast<ALCsizei>(frames));
        for (const float sample : mixed)
            mRecorded.push_back(static_cast<int16_t>(std::clamp(sample * kHeadroom, -1.0f, 1.0f) * 32767));
    }
    std::erase_if(mRingingOut, [=](const auto& channel) { return channel->HasEnded(seconds); });
    // The map's weak keys don't keep clips alive. Once a clip is gone, its unpacked samples go
    // too.
    std::erase_if(mBuffers, [](const auto& entry) { return entry.first.expired(); });
}

void AudioOutput::Sound(const Voice& voice, float gain) {
    // The voice's address is the key, so End must be called before the voice is destroyed.
    // Otherwise a new voice at the same address would take over the old channel.
    auto& channel = mChannels[&voice];
    if (!channel) channel = std::make_unique<Channel>(voice, BufferOf(voice.clip));
    channel->Update(voice, gain);
}

void AudioOutput::End(const Voice& voice) {
    auto entry = mChannels.extract(&voice);
    if (!entry) return;
    // Only stopped voices are muted. One that reached its end may still have a few samples to
    // play, because the mixer's clock and the sound card don't run in step.
    if (voice.mIsStopped) entry.mapped()->FadeOut();
    mRingingOut.push_back(std::move(entry.mapped()));
}

// Returns null for a long clip, which is streamed.
std::shared_ptr<AudioOutput::Buffer> AudioOutput::BufferOf(const std::shared_ptr<AudioClip>& clip) {
    // At 44100 Hz in stereo, the longest unpacked clip takes 8 * 44100 * 2 samples of two bytes,
    // about 1.4 MB.
    if (clip->Length() > kLongestUnpackedClip) return nullptr;
    auto& buffer = mBuffers[clip];
    if (buffer) return buffer;
    std::vector<int16_t> samples(static_cast<size_t>(clip->Frames() * clip->Channels()));
    ClipDecoder(*clip).Read(samples);
    buffer = std::make_shared<Buffer>();
    Fill(buffer->name, *clip, samples);
    return buffer;
}

std::string AudioOutput::RecordedAsWav() const {
    std::string wav;
    // Writes the lowest byte first, as WAV requires: 44100 is 0xAC44 and becomes 44 AC 00 00.
    const auto add = [&](size_t number, int bytes) {
        for (int i = 0; i < bytes; ++i) wav += static_cast<char>(number >> 8 * i);
    };
    const size_t dataSize = mRecorded.size() * 2;
    // The 36 bytes are the rest of the header after this size: 4 for WAVE, 24 for the format block
    // and 8 for the start of the data block.
    wav += "RIFF", add(36 + dataSize, 4);
    wav += "WAVEfmt ", add(16, 4);
    add(1, 2), add(2, 2);  // WAV header: PCM, two channels
    add(kRate, 4), add(kRate * 4, 4);
    add(4, 2), add(16, 2);  // bytes per frame, bits per sample
    wav += "data", add(dataSize, 4);
    for (const int16_t sample : mRecorded) add(static_cast<uint16_t>(sample), 2);
    return wav;
}
