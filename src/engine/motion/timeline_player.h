// Plays a timeline on game time. Its markers go to all signal receivers on this object, each once and in order, however
// long the frame; a receiver sees things as they are at its marker, and one that pauses stops the timeline right there.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/motion/timeline_asset.h"
#include "engine/scene/late_order.h"

class Voice;

// Stop gives the camera back; Hold keeps it. Things stay as the last moment has left them, and sounds ring out.
ENUM(TimelineEnd, Stop, Hold, Loop)

class TimelinePlayer : public Component {
public:
    static constexpr int kOrder = LateOrder::kTimelines;

    std::shared_ptr<TimelineAsset> timeline;
    bool playsOnAwake = true;  // whenever it is switched on
    TimelineEnd atEnd = TimelineEnd::Stop;
    float speed = 1;
    FIELDS(timeline, playsOnAwake, atEnd, speed)

    void Play();  // from its time, which is 0 again after a stop
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const { return mState == State::Playing; }

    double Duration() const { return timeline ? timeline->duration : 0; }
    double Time() const { return mTime; }
    void SetTime(double seconds);  // markers before it are passed over, those at it are still to come

    // In place of the target that a track of its timeline names; null: that one again.
    void Bind(const TimelineTrack& track, SceneObject* target);
    SceneObject* TargetOf(const TimelineTrack& track);

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    enum class State { Stopped, Playing, Paused };
    struct Output {  // of a track
        Ref<SceneObject> bound;
        ClipMixer mixer;
        std::vector<Ref<Voice>> voices;  // by clip
        size_t nextSound = 0;
    };

    Output& OutputOf(const TimelineTrack& track);
    void JumpTo(double seconds);
    void Advance(double seconds);
    bool PassSignals(double until);  // false when a receiver has paused, stopped or moved it
    void MoveTo(double time);
    void Animate(const TimelineTrack& track, double before);
    void Activate(const TimelineTrack& track);
    void ShowCameras(const TimelineTrack& track);
    void PlaySounds(const TimelineTrack& track);
    bool IsWithin(const TimelineClip& clip) const;

    std::shared_ptr<TimelineAsset> mOutputsFor;
    std::vector<Output> mOutputs;
    State mState = State::Stopped;
    double mTime = 0, mJumpTime = 0;
    size_t mNextSignal = 0;
    int mJumps = 0;        // counts them
    bool mIsFresh = true;  // it has not moved since the last jump
};
