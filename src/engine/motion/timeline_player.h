// Plays a timeline in game time. Signal receivers on this object get each marker once and in order, even in long
// frames.
#pragma once

#include "engine/motion/clip_mixer.h"
#include "engine/motion/timeline_asset.h"
#include "engine/scene/late_order.h"

class Voice;

// Behaviour at the end: Hold keeps the time, Stop sets it to 0. Both leave animated objects as they are.
ENUM(TimelineEnd, Stop, Hold, Loop)

class TimelinePlayer : public Component {
public:
    static constexpr int kOrder = LateOrder::kTimelines;

    std::shared_ptr<TimelineAsset> timeline;
    bool playsOnAwake = true;  // starts whenever the component is enabled
    TimelineEnd atEnd = TimelineEnd::Stop;
    float speed = 1;
    FIELDS(timeline, playsOnAwake, atEnd, speed)

    void Play();  // continues at the current time, which is 0 after Stop
    void Pause();
    void Resume();
    void Stop();
    bool IsPlaying() const { return mState == State::Playing; }

    double Duration() const { return timeline ? timeline->duration : 0; }
    double Time() const { return mTime; }
    void SetTime(double seconds);  // skips markers before this time, but not those at it

    // Replaces the track's target; null restores it.
    void Bind(const TimelineTrack& track, SceneObject* target);
    SceneObject* TargetOf(const TimelineTrack& track);

    void OnEnable() override;
    void OnDisable() override { Stop(); }
    void LateUpdate() override;

private:
    enum class State { Stopped, Playing, Paused };
    struct Output {
        Ref<SceneObject> bound;
        ClipMixer mixer;
        std::vector<Ref<Voice>> voices;  // one per clip of the track
        size_t nextSound = 0;
    };

    Output& OutputOf(const TimelineTrack& track);
    void JumpTo(double seconds);
    void Advance(double seconds);
    bool PassSignals(double until);  // false if a receiver has paused or stopped the timeline, or changed its time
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
    int mJumps = 0;        // counts calls of JumpTo
    bool mIsFresh = true;  // true from JumpTo until playback continues
};
