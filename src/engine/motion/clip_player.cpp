/*
 * Drives one mixer with a single clip at full weight. Play rewinds the cursor, LateUpdate moves it
 * and poses the owner, and Stop drops the clip but leaves the pose. Sample shares the mixer but
 * not the cursor.
 */
#include "engine/motion/clip_player.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"

std::shared_ptr<AnimationClip> ClipPlayer::FindClip(std::string_view name) const {
    if (name.empty() || (clip && clip->name == name)) return clip;
    for (const auto& other : clips)
        if (other && other->name == name) return other;
    return nullptr;
}

bool ClipPlayer::Play(std::string_view name) {
    const auto found = FindClip(name);
    if (!found) return false;
    if (found == std::exchange(mPlaying, found)) return true;
    Rewind();
    // Applies the first pose now, because this frame's LateUpdate may be over and the old pose would be drawn.
    Sample(name, 0);
    return true;
}

void ClipPlayer::Stop() {
    mPlaying = nullptr;
    Rewind();
}

void ClipPlayer::Sample(std::string_view name, float seconds) {
    const auto found = FindClip(name);
    if (!found) return;
    const bool wraps = found->looping && found->length > 0;
    // glm::mod rounds down, so a negative time counts from the end: -0.25 in a looping clip of 1
    // second gives 0.75.
    mMixer.Add(found, wraps ? glm::mod(seconds, found->length) : seconds, 1);
    mMixer.Apply(Owner());
}

void ClipPlayer::OnEnable() {
    if (playsOnAwake) Play();
}

void ClipPlayer::LateUpdate() {
    if (!mPlaying) return;
    mMixer.Advance(mPlaying, mCursor, Frame::Instance().deltaTime);
    mMixer.Add(mPlaying, mCursor.time, 1);
    // Stops before Apply raises the events, so that a Play called by one of them is not undone.
    // The last pose has already been added and is still applied.
    if (!mPlaying->looping && !mCursor.isFresh && mCursor.time >= mPlaying->length) Stop();
    mMixer.Apply(Owner());
}

GATHERED(TextTypes& types) { types.AddComponent<ClipPlayer>("ClipPlayer"); }
