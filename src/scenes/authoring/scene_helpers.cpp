// Components that are only used by scene files, not by other code.
#include "base/gathered.h"
#include "engine/motion/animator.h"
#include "engine/motion/timeline_player.h"
#include "engine/random.h"
#include "engine/render/camera.h"
#include "engine/rig/camera_brain.h"
#include "engine/scene/prefab.h"

namespace {

// Binds the camera tracks of the object's timeline to the main camera, even if they have another target.
class AutoBindCameraBrain : public Component {
    void Awake() override {
        auto* player = Owner().GetComponent<TimelinePlayer>();
        const Camera* camera = Camera::Main();
        if (!player || !player->timeline || !camera || !camera->Owner().GetComponent<CameraBrain>()) return;
        for (const TimelineTrack& track : player->timeline->tracks)
            if (track.kind == TrackKind::Camera) player->Bind(track, &camera->Owner());
    }
};

// Stores the object's forward direction for scene authors.
struct ForwardFromRotation : Component {
    Vector3 Forward{0};
    FIELDS(Forward)

    void Awake() override { Owner().DestroyComponent(*this); }
};

// Plays a random animation, "idle_1" to "idle_4", when the animator enters a state with onEnter = "RandmoIdle".
class RandmoIdle : public Component, public ClipEventReceiver {
    void OnClipEvent(const std::string& function, const std::string&) override {
        if (auto* animator = Owner().GetComponent<Animator>(); animator && function == "RandmoIdle")
            animator->Play(fmt::format("idle_{}", Random::Instance().Range(1, 5)));
    }
};

}  // namespace

GATHERED(TextTypes& types) {
    types.AddComponent<AutoBindCameraBrain>("AutoBindCameraBrain");
    types.AddComponent<ForwardFromRotation>("ForwardFromRotation");
    types.AddComponent<RandmoIdle>("RandmoIdle");
}
