/*
 * Registers asset records, the basic timeline marker and components, each under a string equal to
 * its class name. Records and components go to TextTypes, the marker to SignalTypes, where
 * TimelineMarker::ReadText looks up kinds.
 */
#include "engine/motion/motion_table.h"

#include "engine/motion/animator.h"
#include "engine/motion/clip_player.h"
#include "engine/motion/named_state_player.h"
#include "engine/motion/skinned_mesh.h"
#include "engine/motion/timeline_player.h"
#include "engine/rig/camera_brain.h"
#include "engine/rig/clip_cameras.h"
#include "engine/rig/impulses.h"
#include "engine/scene/prefab.h"
#include "engine/scene/spawn_pool.h"

void AddMotionComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddRecord<AnimationClip>("AnimationClip");
    types.AddRecord<AnimatorController>("AnimatorController");
    types.AddRecord<CameraBlendTable>("CameraBlendTable");
    types.AddRecord<NoiseSignal>("NoiseSignal");
    types.AddRecord<SignalAsset>("SignalAsset");
    types.AddRecord<TimelineAsset>("TimelineAsset");
    // A marker that gives no kind is read as a SignalEmitter, so plain markers depend on this
    // name. Adding a name again replaces its reader.
    SignalTypes::Instance().Add<SignalEmitter>("SignalEmitter");

    // Some of these, such as ClipPlayer and TimelinePlayer, are also registered beside their
    // classes, so a new name has to be changed in both places.
    types.AddComponent<Animator>("Animator");
    types.AddComponent<BlendListCamera>("BlendListCamera");
    types.AddComponent<CameraBrain>("CameraBrain");
    types.AddComponent<ClipPlayer>("ClipPlayer");
    types.AddComponent<ImpulseSource>("ImpulseSource");
    types.AddComponent<MixingCamera>("MixingCamera");
    types.AddComponent<NamedStatePlayer>("NamedStatePlayer");
    types.AddComponent<OrbitCamera>("OrbitCamera");
    types.AddComponent<SkinnedMeshRenderer>("SkinnedMeshRenderer");
    types.AddComponent<SpawnPool>("SpawnPool");
    types.AddComponent<TargetGroup>("TargetGroup");
    types.AddComponent<TimelinePlayer>("TimelinePlayer");
    types.AddComponent<VirtualCamera>("VirtualCamera");
}
