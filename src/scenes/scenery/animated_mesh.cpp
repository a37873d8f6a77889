/*
 * Plays a flipbook of meshes by swapping the mesh of the object's own renderer. The frames are the
 * children of a container, cached when the component is enabled and cached again only if the
 * container has changed. Play sets the start frame and the random variations; after that
 * LateUpdate advances a fractional frame position by speed and frame time.
 */
#include "scenes/scenery/animated_mesh.h"

#include "base/gathered.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "scenes/scenery/scenery_dice.h"

void AnimatedMesh::OnEnable() {
    if (meshContainerFBX && meshContainerFBX != meshCached) FillCacheArray();
    if (!rendererComponent) rendererComponent = Owner().GetComponent<MeshRenderer>();
    if (playOnAwake) Play();
}

void AnimatedMesh::FillCacheArray() {
    rendererComponent = Owner().GetComponent<MeshRenderer>();
    meshCache.clear();
    for (const auto& child : Need<SceneObject>(meshContainerFBX, "frames of an animated mesh").Children())
        meshCache.emplace_back(child->GetComponent<MeshRenderer>());
    meshCached = meshContainerFBX;
    currentFrame = SceneryDice().Range(0.0f, FrameCount());
    ShowFrame();
}

void AnimatedMesh::Play() {
    currentFrame = randomStartFrame ? SceneryDice().Range(0.0f, FrameCount()) : 0;
    ShowFrame();
    RandomizePlaySpeed();
    RandomRotate();
    RandomizeScale();
    isPlaying = true;
}

void AnimatedMesh::RandomizePlaySpeed() {
    // A speed of 10 with a spread of 2 gives a value between 8 and 12.
    currentSpeed =
        playSpeedRandom > 0 ? SceneryDice().Range(playSpeed - playSpeedRandom, playSpeed + playSpeedRandom) : playSpeed;
}

void AnimatedMesh::RandomRotate() {
    const auto angle = [](bool isRandom) { return isRandom ? SceneryDice().Range(0, 360) : 0; };
    Owner().SetLocalEulerAngles(Vector3{angle(randomRotateX), angle(randomRotateY), angle(randomRotateZ)});
}

void AnimatedMesh::RandomizeScale() {
    // One factor serves all three axes, which keeps the proportions; 0.2 gives 0.8 to 1.2.
    if (RandomScale != 0) Owner().SetLocalScale(Vector3(SceneryDice().Range(1 - RandomScale, 1 + RandomScale)));
}

void AnimatedMesh::LateUpdate() {
    // An invisible object stands still and later continues from the same frame.
    if (isPlaying && rendererComponent && rendererComponent->IsEnabled() && rendererComponent->IsVisible()) Animate();
}

void AnimatedMesh::Animate() {
    if (pingPong ? PingPongFrame() : NextFrame()) {
        if (randomSpeedLoop) RandomizePlaySpeed();
        if (randomRotateLoop) RandomRotate();
    }
    ShowFrame();
}

bool AnimatedMesh::NextFrame() {
    currentFrame += currentSpeed * Frame::Instance().deltaTime;
    if (currentFrame < FrameCount()) return false;
    // A loop restarts exactly at 0 and drops any overshoot; otherwise the last frame stays and
    // playback ends.
    currentFrame = loop ? 0 : FrameCount() - 1;
    if (!loop) isPlaying = false;
    return true;
}

bool AnimatedMesh::PingPongFrame() {
    currentFrame += (pingPongToggle ? currentSpeed : -currentSpeed) * Frame::Instance().deltaTime;
    if (currentFrame > 0 && currentFrame < FrameCount()) return false;
    // True means forwards. Reaching the start turns the direction forwards, reaching the end turns
    // it backwards.
    pingPongToggle = currentFrame <= 0;
    currentFrame = pingPongToggle ? 0 : FrameCount() - 1;
    return true;
}

void AnimatedMesh::ShowFrame() {
    if (!rendererComponent || meshCache.empty()) return;
    // The fraction is cut off, so 3.7 shows frame 3, and the clamp keeps the index inside the
    // cache. An empty entry leaves the previous mesh in place.
    if (const MeshRenderer* frame = meshCache[static_cast<size_t>(std::clamp(currentFrame, 0.0f, FrameCount() - 1))])
        rendererComponent->mesh = frame->mesh;
}

GATHERED(TextTypes& types) { types.AddComponent<AnimatedMesh>("AnimatedMesh"); }
