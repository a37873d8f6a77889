// Islands for fleets that sail on for ever: what has fallen far behind the camera comes up again far ahead of it.
#include "base/gathered.h"
#include "engine/render/camera.h"
#include "engine/scene/late_order.h"
#include "engine/scene/prefab.h"

namespace {

// Its children repeat along x. Near both ends they sink into the sea, so that none is seen to jump.
class EndlessScenery : public Component {
public:
    static constexpr int kOrder = LateOrder::kCameraFollowers;

    float Length = 1600;    // after which all repeats
    float SinkDepth = 120;  // more than the highest of them is high
    FIELDS(Length, SinkDepth)

    void LateUpdate() override {
        const Camera* camera = Camera::Main();
        if (!camera) return;
        const float eye = camera->Owner().Position().x, half = Length / 2;
        for (const auto& piece : Owner().Children()) {
            const Vector3 place = piece->LocalPosition();
            const float x = place.x + Length * std::round((eye - place.x) / Length);
            const Vector3 now(x, -SinkDepth * glm::smoothstep(0.75f * half, half, std::abs(x - eye)), place.z);
            if (now != place) piece->SetLocalPosition(now);
        }
    }
};

}  // namespace

GATHERED(TextTypes& types) { types.AddComponent<EndlessScenery>("EndlessScenery"); }
