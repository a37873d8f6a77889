/*
 * Renders a scene object with a camera into an image that a Graph displays. SetTarget moves the
 * object to a remote place and uses its own camera or builds one that frames its bounds. Update
 * then runs on each stage update, follows the graph's visibility and replaces the image when its
 * pixel size changes. The holder destroys target and camera in Clear, unless ReleaseTarget has
 * handed the target over.
 */
#include "engine/ui/scene_holder.h"

#include <algorithm>
#include <cmath>

#include "engine/render/camera.h"
#include "engine/render/effect_renderer.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"

namespace ui {

namespace {

constexpr float kHeight = 10;        // visible height in world units, for objects without a size, such as effects
constexpr float kMostPixels = 2048;  // maximum width and height of the rendered image
constexpr float kDistance = 1000;    // distance between objects shown at the same time

// Cycles through 100 places, so the 101st target gets the place of the first again.
Vector3 NextPlace() {
    static int number = 0;
    number = (number + 1) % 100;
    return {static_cast<float>(number) * kDistance, -20000, 0};
}

void DrawOnNothing(Camera& camera) {
    camera.clear = CameraClear::SolidColor;
    camera.background = {0, 0, 0, 0};
    camera.rendersShadows = false;
}

}  // namespace

SceneHolder::SceneHolder(Graph& graph) : mGraph(graph) { Stage::Instance().onUpdate.Add(this, &SceneHolder::Update); }

SceneHolder::~SceneHolder() { Clear(); }

void SceneHolder::Clear() {
    for (Ref<SceneObject>* object : {&mCamera, &mTarget})
        if (SceneObject* old = std::exchange(*object, nullptr)) old->Destroy();
}

SceneObject* SceneHolder::ReleaseTarget() { return std::exchange(mTarget, nullptr); }

void SceneHolder::SetTarget(SceneObject* target, bool copyMaterials) {
    // Without this check, Clear would destroy the very object that is being set.
    if (target && target == mTarget) return;
    Clear();
    mTarget = target;
    if (!target) return mGraph.SetImage(nullptr);

    const Vector3 place = NextPlace();
    target->KeepOnLoad();
    target->SetPosition(place);
    if (Camera* own = target->GetComponentInChildren<Camera>(Inactive::Skip)) {
        DrawOnNothing(*own);
        mCamera = &own->Owner();
        return Update();
    }
    SceneObject& object = SceneObject::Create("UI camera");
    object.KeepOnLoad();
    ::Bounds bounds;
    for (Renderer* renderer : target->GetComponentsInChildren<Renderer>(Inactive::Skip)) {
        if (copyMaterials) renderer->OwnMaterial();
        if (auto* effect = dynamic_cast<EffectRenderer*>(renderer)) {
            // Effects do not count towards the bounds; they only learn which object views them.
            effect->seenFrom = &object;
            continue;
        }
        const ::Bounds part = renderer->WorldBounds();
        bounds.Add(part.least);
        bounds.Add(part.most);
    }
    // Nothing but effects, or no renderers at all: frame a cube of kHeight around the place.
    if (bounds.IsEmpty()) {
        bounds.Add(place - kHeight / 2);
        bounds.Add(place + kHeight / 2);
    }

    const float depth = glm::length(bounds.Extents());
    // With depth 5 the camera stands 6 from the centre, so a sphere of radius 5 spans the
    // distances 1 to 11, before the far plane at 12.
    object.SetPosition(bounds.Center() - kForward * (depth + 1));
    auto& camera = object.AddComponent<Camera>();
    DrawOnNothing(camera);
    camera.isOrthographic = true;
    camera.farPlane = depth * 2 + 2;
    const float aspect = mGraph.Width() / std::max(1.0f, mGraph.Height());
    // Takes whichever of height and width needs more room: extents of 8 by 2 at aspect 2 give
    // max(2, 4), plus 2% of margin. The limit of 0.01 guards against a graph without width.
    camera.orthographicSize = std::max(bounds.Extents().y, bounds.Extents().x / std::max(aspect, 0.01f)) * 1.02f;
    mCamera = &object;
    Update();
}

void SceneHolder::Update() {
    if (!mCamera) return;
    const bool isSeen = mGraph.IsActiveInHierarchy();
    if (mTarget) mTarget->SetActive(isSeen);  // pauses invisible effects
    mCamera->SetActive(mTarget && isSeen);
    auto& camera = *mCamera->GetComponent<Camera>();
    Vector2 pixels = mGraph.Size() * Stage::Instance().ContentScale();
    // Shrinks both sides by one factor to keep the aspect: 4096 by 1024 becomes 2048 by 512.
    pixels *= std::min(1.0f, kMostPixels / std::max({pixels.x, pixels.y, 1.0f}));
    const int width = std::max(1, static_cast<int>(std::lround(pixels.x)));
    const int height = std::max(1, static_cast<int>(std::lround(pixels.y)));
    // A new render target is made only when the size differs, not on every update.
    if (camera.target && camera.target->Width() == width && camera.target->Height() == height) return;
    camera.target = ::Image::RenderTarget(width, height);
    mGraph.SetImage(camera.target);
}

}  // namespace ui
