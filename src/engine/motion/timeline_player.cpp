/*
 * Moves a playhead along the timeline and brings the tracks to its time. Each frame, LateUpdate
 * calls Advance, which splits the step at the timeline's end; PassSignals splits it again at each
 * marker, and MoveTo updates the tracks at each stop. Cameras and paused sounds follow once at the
 * end of the frame. Since receivers and animated objects may call back into the player, JumpTo
 * counts its calls in mJumps, and the loops give up when the count or the timeline has changed.
 */
#include "engine/motion/timeline_player.h"

#include <algorithm>

#include "base/gathered.h"
#include "engine/audio/mixer.h"
#include "engine/frame.h"
#include "engine/render/camera.h"
#include "engine/rig/camera_brain.h"
#include "engine/scene/prefab.h"

namespace {

const TimelineClip* LatestClip(const TimelineTrack& track, double time) {
    // Finds the first clip that starts later and steps back one. With starts at 0 and 2, time 2
    // gives the second clip. The result may have ended already; null means that no clip has
    // started.
    const auto next = std::ranges::upper_bound(track.clips, time, {}, &TimelineClip::start);
    return next == track.clips.begin() ? nullptr : &next[-1];
}

float WayInto(double seconds, float blendSeconds) {
    return CameraBlend{BlendStyle::EaseInOut, blendSeconds}.WayAfter(static_cast<float>(seconds));
}

}  // namespace

void TimelinePlayer::OnEnable() {
    if (playsOnAwake) Play();
}

void TimelinePlayer::Play() {
    // Leaves the time alone, so playback starts from a time set while stopped.
    if (timeline) mState = State::Playing;
}

void TimelinePlayer::Pause() {
    if (mState == State::Playing) mState = State::Paused;
}

void TimelinePlayer::Resume() {
    if (mState == State::Paused) mState = State::Playing;
}

void TimelinePlayer::Stop() {
    mState = State::Stopped;
    SetTime(0);
}

void TimelinePlayer::SetTime(double seconds) {
    // JumpTo alone does not silence voices, so sounds can ring out when Advance wraps around or
    // ends.
    for (const Output& output : mOutputs)
        for (Voice* voice : output.voices)
            if (voice) voice->Stop();
    JumpTo(seconds);
}

void TimelinePlayer::JumpTo(double seconds) {
    // Nothing is posed here. The next LateUpdate does that, unless the player is stopped.
    mTime = mJumpTime = std::clamp(seconds, 0.0, Duration());
    mIsFresh = true;
    ++mJumps;
    for (Output& output : mOutputs) output.nextSound = 0;
    if (!timeline) return;
    const auto& signals = timeline->signals;
    // Markers at exactly the new time are still to be sent: with markers at 1, 2 and 3, a jump to
    // 2 continues with the second.
    mNextSignal = static_cast<size_t>(
        std::ranges::lower_bound(signals, static_cast<float>(mTime), {}, &SignalEmitter::markerTime) - signals.begin());
}

TimelinePlayer::Output& TimelinePlayer::OutputOf(const TimelineTrack& track) {
    // A different timeline discards all outputs, including the targets set by Bind.
    if (mOutputsFor != timeline) {
        mOutputsFor = timeline;
        mOutputs.assign(timeline->tracks.size(), {});
    }
    // The index comes from the track's address, so the track must belong to the current timeline
    // and not be a copy.
    return mOutputs.at(static_cast<size_t>(&track - timeline->tracks.data()));
}

void TimelinePlayer::Bind(const TimelineTrack& track, SceneObject* target) {
    Output& output = OutputOf(track);
    // Gives the old target its original values back before the mixer moves on to another. Binding
    // null returns to the target named by the track.
    output.mixer.Restore();
    output.bound = target;
}

SceneObject* TimelinePlayer::TargetOf(const TimelineTrack& track) {
    if (SceneObject* bound = OutputOf(track).bound) return bound;
    // A path that finds nothing does not fall back to the default target.
    if (!track.target.empty()) return Owner().FindChild(track.target);
    if (track.kind == TrackKind::Camera) return Camera::Main() ? &Camera::Main()->Owner() : nullptr;
    return track.kind == TrackKind::Animation ? &Owner() : nullptr;
}

void TimelinePlayer::LateUpdate() {
    if (mState == State::Stopped || !timeline) return;
    const auto playing = timeline;  // keeps the timeline alive, because a signal receiver may replace it
    // While paused, a jump still has to show its poses, although no time passes.
    if (mState == State::Playing) Advance(Frame::Instance().deltaTime * std::max(speed, 0.0f));
    else if (mIsFresh) MoveTo(mTime);
    // The outputs now belong to another timeline if a receiver replaced it, so the old tracks must
    // not be looked up.
    if (mState == State::Stopped || timeline != playing) return;
    for (const TimelineTrack& track : playing->tracks) {
        if (track.kind == TrackKind::Camera) ShowCameras(track);
        for (Voice* voice : OutputOf(track).voices)
            if (voice) voice->isPaused = mState == State::Paused || Clock::Instance().timeScale == 0;
    }
}

void TimelinePlayer::Advance(double seconds) {
    while (true) {
        const double until = std::min(mTime + seconds, Duration());
        // Computed before PassSignals moves mTime. At 9.9 of 10 seconds, a step of 0.25 uses 0.1
        // here and carries 0.15 into the next round.
        seconds -= until - mTime;
        // Hold stays in the Playing state at the end. If a receiver interferes, the rest of the
        // step is dropped.
        if (!PassSignals(until) || mTime < Duration() || atEnd == TimelineEnd::Hold) return;
        JumpTo(0);
        // Without the check of the duration, an empty looping timeline would never leave this
        // loop.
        if (atEnd == TimelineEnd::Loop && Duration() > 0) continue;
        mState = State::Stopped;
        return;
    }
}

bool TimelinePlayer::PassSignals(double until) {
    const auto playing = timeline;
    // False as soon as a callback has paused, stopped, jumped or replaced the timeline; a jump to
    // the same time counts too.
    const auto goesOn = [&, jumps = mJumps] { return IsPlaying() && mJumps == jumps && timeline == playing; };
    while (mNextSignal < playing->signals.size() && playing->signals[mNextSignal]->markerTime <= until) {
        const SignalEmitter& signal = *playing->signals[mNextSignal];
        // Brings the tracks to the marker's time first, so receivers find the scene as it is at
        // that moment and not at the end of the frame.
        MoveTo(signal.markerTime);
        if (!goesOn()) return false;
        // Counted before the receivers run: one that pauses must not get the same signal again on
        // resuming, and one that jumps sets its own next signal.
        ++mNextSignal;
        // Goes by index because a receiver may add components, which can invalidate iterators. A
        // pause does not keep the remaining receivers from being notified.
        for (size_t i = 0; *Life() && i < Owner().Components().size(); ++i)
            if (auto* receiver = dynamic_cast<SignalReceiver*>(Owner().Components()[i].get()))
                RunAndLogErrors([&] { receiver->OnNotify(signal); });
        if (!goesOn()) return false;
    }
    MoveTo(until);
    return goesOn();
}

void TimelinePlayer::MoveTo(double time) {
    const double before = std::exchange(mTime, time);
    const auto playing = timeline;
    const int jumps = mJumps;
    for (const TimelineTrack& track : playing->tracks) {
        if (track.kind == TrackKind::Animation) Animate(track, before);
        if (track.kind == TrackKind::Activation) Activate(track);
        // Showing a new time while paused starts no sounds.
        if (track.kind == TrackKind::Sound && IsPlaying()) PlaySounds(track);
        // A component called by this track may have changed the time or replaced the timeline.
        if (mJumps != jumps || timeline != playing) return;
    }
    // Cleared after all tracks have seen it, and not by a step of zero length, so the events at
    // the start of playback are not lost.
    if (time > before) mIsFresh = false;
}

bool TimelinePlayer::IsWithin(const TimelineClip& clip) const {
    // The end is exclusive, except for a clip that reaches the end of the timeline. One from 8 to
    // 10 in a timeline of 10 seconds still counts at 10, where Hold stays.
    return mTime >= clip.start && (mTime < clip.End() || clip.End() >= timeline->duration);
}

// Holds the first pose before the first clip, and the last pose after each clip.
void TimelinePlayer::Animate(const TimelineTrack& track, double before) {
    SceneObject* target = TargetOf(track);
    if (!target || track.clips.empty()) return;
    ClipMixer& mixer = OutputOf(track).mixer;
    const auto within = [](const TimelineClip& clip, double time) {
        return std::clamp<double>(time - clip.start, 0, std::max(clip.length, 0.0f));
    };
    // Goes through all clips, so that one passed entirely within a long step still raises its
    // events. For a clip from 2 to 5, a step from 1.9 to 2.1 starts at 0, fresh, and advances by
    // 0.1; clips outside the step advance by 0.
    for (const TimelineClip& clip : track.clips) {
        ClipCursor cursor{within(clip, before), mIsFresh || before <= clip.start};
        mixer.Advance(clip.animation, cursor, within(clip, mTime) - cursor.time);
    }
    const TimelineClip* latest = LatestClip(track, mTime);
    const TimelineClip* clip = latest ? latest : track.clips.data();
    // The first clip has no predecessor, so during its blend the weights stay below 1 and the
    // original values provide the rest.
    const float way = WayInto(std::max(0.0, mTime - clip->start), clip->blendIn);
    if (clip != track.clips.data()) mixer.Add(clip[-1].animation, within(clip[-1], mTime), 1 - way);
    mixer.Add(clip->animation, within(*clip, mTime), way);
    // Comes last because the events raised here may jump or replace the timeline, which can
    // invalidate the mixer and the clips.
    mixer.Apply(*target);
}

void TimelinePlayer::Activate(const TimelineTrack& track) {
    // A track without clips keeps its target inactive.
    if (SceneObject* target = TargetOf(track))
        target->SetActive(std::ranges::any_of(track.clips, [&](const TimelineClip& clip) { return IsWithin(clip); }));
}

void TimelinePlayer::ShowCameras(const TimelineTrack& track) {
    const SceneObject* target = TargetOf(track);
    auto* brain = target ? target->GetComponent<CameraBrain>() : nullptr;
    const TimelineClip* clip = LatestClip(track, mTime);
    if (!brain || !clip || !IsWithin(*clip)) return;
    const auto cameraOf = [&](const TimelineClip& shot) {
        const SceneObject* object = Owner().FindChild(shot.camera);
        return object ? object->GetComponent<VirtualCamera>() : nullptr;
    };
    const double left = clip->End() - mTime;
    // The time left serves as progress, so the clip's share falls from 1 to 0 towards its end.
    if (left < clip->blendOut) return brain->ShowShot(nullptr, cameraOf(*clip), WayInto(left, clip->blendOut));
    // The tolerance absorbs rounding in start + length. After a longer gap, the blend does not
    // start from the previous clip's camera.
    const bool followsAnother = clip != track.clips.data() && clip[-1].End() >= clip->start - 0.001f;
    brain->ShowShot(followsAnother ? cameraOf(clip[-1]) : nullptr, cameraOf(*clip),
                    WayInto(mTime - clip->start, clip->blendIn));
}

void TimelinePlayer::PlaySounds(const TimelineTrack& track) {
    Output& output = OutputOf(track);
    output.voices.resize(track.clips.size());
    for (size_t i = 0; i < output.nextSound; ++i) {
        const TimelineClip& clip = track.clips[i];
        Voice* voice = output.voices[i];
        // Cuts off a sound that is longer than its clip; others end by themselves.
        if (voice && mTime >= clip.End() && clip.length < static_cast<float>(clip.sound->Length())) voice->Stop();
    }
    // The reference advances nextSound itself, so each clip is handled once until the next jump.
    for (size_t& i = output.nextSound; i < track.clips.size() && track.clips[i].start <= mTime; ++i) {
        const TimelineClip& clip = track.clips[i];
        // Skips clips that were already over at the time of the jump.
        if (!clip.sound || clip.End() <= mJumpTime) continue;
        Voice& voice = Mixer::Instance().Play(clip.sound, AudioBus::Effects, clip.volume);
        // A jump to 3 starts a sound from a clip at 1 two seconds in; a clip reached by playing
        // starts at 0.
        voice.time = std::max(0.0, mJumpTime - clip.start);
        if (SceneObject* target = TargetOf(track)) voice.Follow(*target);
        output.voices[i] = &voice;
    }
}

GATHERED(TextTypes& types) { types.AddComponent<TimelinePlayer>("TimelinePlayer"); }
