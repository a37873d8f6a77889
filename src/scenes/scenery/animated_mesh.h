// Plays a sequence of meshes, such as a gull's wingbeat, while its renderer is visible.
#pragma once

#include "engine/render/renderer.h"

class AnimatedMesh : public Component {
public:
    Ref<SceneObject> meshContainerFBX;         // the children contain the frames
    float playSpeed = 1, playSpeedRandom = 0;  // frames per second
    float RandomScale = 0;
    bool randomRotateX = false, randomRotateY = false, randomRotateZ = false;
    bool randomStartFrame = true, loop = true, pingPong = false, playOnAwake = true;
    // If true, choose a new random speed or rotation after each pass.
    bool randomSpeedLoop = false, randomRotateLoop = false;
    FIELDS(meshContainerFBX, playSpeed, playSpeedRandom, RandomScale, randomRotateX, randomRotateY, randomRotateZ,
           randomStartFrame, loop, pingPong, playOnAwake, randomSpeedLoop, randomRotateLoop)

    float currentFrame = 0, currentSpeed = 0;
    bool pingPongToggle = false;  // if true, plays forward
    bool isPlaying = false;

    void FillCacheArray();
    void Play();
    void RandomizePlaySpeed();
    void RandomRotate();
    void RandomizeScale();
    void Animate();
    bool NextFrame();  // returns true at the end of a pass through the frames
    bool PingPongFrame();

    void OnEnable() override;
    void LateUpdate() override;

private:
    float FrameCount() const { return static_cast<float>(meshCache.size()); }
    void ShowFrame();

    std::vector<Ref<MeshRenderer>> meshCache;
    Ref<SceneObject> meshCached;
    Ref<MeshRenderer> rendererComponent;
};
