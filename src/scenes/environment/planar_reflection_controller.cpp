/*
 * Before a camera draws, a shared second camera is placed as its mirror image under the water and
 * draws up to two textures, the reflection and the layer of wakes. OnBeginDraw() sets up that
 * camera, makes missing textures, lowers the detail for the duration, and raises an event before
 * each draw. The component is enabled while at least one of the two textures is wanted, and
 * disabling it releases the camera, the textures and the listeners.
 */
#include "scenes/environment/planar_reflection_controller.h"

#include "base/gathered.h"
#include "engine/render/render_settings.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"

namespace {

// Camera that all controllers share. It only draws on request.
struct ReflectionCamera : Singleton<ReflectionCamera> {
    Camera& Get() {
        // Also makes a new camera after a controller's OnDisable() has destroyed the last one.
        if (!camera) {
            SceneObject& object = SceneObject::Create("Planar Reflections");
            object.KeepOnLoad();
            camera = &object.AddComponent<Camera>();
            camera->SetEnabled(false);
        }
        return *camera;
    }

    Ref<Camera> camera;
};

float SizeFactor(ResolutionMultiplier multiplier) {
    // The order must match ResolutionMultiplier. Values outside the table, including negative
    // ones, which wrap to large indexes, count as a quarter.
    constexpr float kFactors[] = {1, 0.5f, 0.33f, 0.25f, 0.125f};
    const auto index = static_cast<size_t>(multiplier);
    return index < std::size(kFactors) ? kFactors[index] : 0.25f;
}

// Turns off fog and reduces detail during its lifetime.
class PlanarReflectionSettingData {
public:
    PlanarReflectionSettingData() {
        mSettings.fog = false;
        mSettings.quality.maximumLodLevel = 1;
        mSettings.quality.lodBias *= 0.5f;
    }
    ~PlanarReflectionSettingData() {
        mSettings.fog = mFog;
        mSettings.quality.maximumLodLevel = mMaximumLodLevel;
        mSettings.quality.lodBias = mLodBias;
    }

private:
    // Members are initialised in this order, before the constructor's body runs, so the three
    // below hold the values from before the change.
    RenderSettings& mSettings = RenderSettings::Instance();
    const bool mFog = mSettings.fog;
    const int mMaximumLodLevel = mSettings.quality.maximumLodLevel;
    const float mLodBias = mSettings.quality.lodBias;
};

}  // namespace

void PlanarReflectionController::SetReflectionEnable(bool isOn) {
    mReflectionEnabled = isOn;
    // One texture is enough to keep the component on, so turning off the reflection leaves the
    // wakes running.
    SetEnabled(mReflectionEnabled || mWaveReflectionEnabled);
}

void PlanarReflectionController::SetWaveReflectionEnabled(bool isOn) {
    mWaveReflectionEnabled = isOn;
    SetEnabled(mReflectionEnabled || mWaveReflectionEnabled);
}

void PlanarReflectionController::OnEnable() {
    CameraEvents::Instance().OnBeginDraw.Add(this, &PlanarReflectionController::OnBeginDraw);
}

void PlanarReflectionController::OnDisable() {
    CameraEvents::Instance().OnBeginDraw.Remove(this);
    // Listeners must add themselves again after the component is enabled.
    BeginRenderPlanarReflections.Clear();
    // Other controllers share this camera. They get a new one from Get() at their next draw.
    if (Camera* mirrored = std::exchange(ReflectionCamera::Instance().camera, nullptr)) {
        mirrored->target = nullptr;
        mirrored->Owner().Destroy();
    }
    mReflectionTexture = mWaveReflectionTexture = mBlurRt1 = mBlurRt2 = nullptr;
}

void PlanarReflectionController::OnBeginDraw(Camera& camera, SceneRenderer& renderer) {
    if (m_targetCamera && m_targetCamera != &camera) return;
    // Mirror() sets invertsCulling, so this also stops the mirrored camera's own draw from
    // starting another reflection.
    if (camera.invertsCulling || camera.drawsDepthOnly || camera.isOrthographic) return;
    Camera& mirrored = ReflectionCamera::Instance().Get();
    Mirror(camera, mirrored);
    MakeTextures(camera);

    // Must live until both draws are done, because its destructor restores the settings.
    const PlanarReflectionSettingData plainer;
    if (mReflectionEnabled) {
        mirrored.target = mReflectionTexture;
        BeginRenderPlanarReflections.Raise(renderer, mirrored);
        renderer.Draw(mirrored);
        if (m_settings.EnableReflectionBlur) Blur(renderer);
    }
    if (mWaveReflectionEnabled) {
        // Only the layers and the target differ from the first draw. The rest of what Mirror() set
        // up still applies.
        mirrored.layerMask = 1u << kWaveLayer;
        mirrored.target = mWaveReflectionTexture;
        BeginRenderWavePlanarReflections.Raise(renderer, mirrored);
        renderer.Draw(mirrored);
    }
}

void PlanarReflectionController::Mirror(const Camera& camera, Camera& mirrored) const {
    // Must come first, because it would overwrite the settings below.
    mirrored.CopyFrom(camera);
    mirrored.depth = -10;
    mirrored.viewport = {0, 0, 1, 1};
    mirrored.rendersShadows = mirrored.postProcessing = false;
    // Mirroring reverses the winding of triangles, so without this the back faces would be drawn
    // instead of the front.
    mirrored.invertsCulling = true;
    mirrored.clear = CameraClear::SolidColor;
    mirrored.background = m_settings.m_ReflectionBackgroundColor;
    mirrored.layerMask = m_settings.m_ReflectLayers;

    const Vector3 upsideDown(1, -1, 1);
    mirrored.Owner().SetPosition(camera.Owner().Position() * upsideDown);
    mirrored.Owner().SetRotation(LookRotation(camera.Owner().Forward() * upsideDown));
    const float offset = m_settings.m_ClipPlaneOffset;
    // Flips the world before the camera's view is applied. With an offset of 0.1, a point at
    // height 3 goes to -3 + 0.2 = -2.8, so the mirror plane lies at height 0.1.
    const Matrix view = camera.ViewMatrix() * Placement({0, 2 * offset, 0}, kNoRotation, upsideDown);
    mirrored.SetViewMatrix(view);

    // Clip everything under water.
    const Vector3 point(view * Vector4(0, offset - 0.1f, 0, 1)), normal = Normalized(Vector3(view * Vector4(kUp, 0)));
    // The plane is given in view space, as a normal and a distance. With an offset of 0.1 it lies
    // at world height 0.
    mirrored.SetProjectionMatrix(camera.ObliqueProjection({normal, -glm::dot(point, normal)}));
}

void PlanarReflectionController::MakeTextures(const Camera& camera) {
    // A texture keeps its size until OnDisable() drops it. A target of 1920 x 1080 at a render
    // scale of 1 and an eighth gives 240 x 135.
    if (mReflectionEnabled && !mReflectionTexture) {
        const Vector2 size = camera.TargetSize() * RenderSettings::Instance().quality.renderScale *
                             SizeFactor(m_settings.m_ResolutionMultiplier);
        const glm::ivec2 pixels = glm::max(glm::ivec2(size), 1);
        mReflectionTexture = Image::RenderTarget(pixels.x, pixels.y);
        OnSwitchBlurEnabled();
    }
    if (mWaveReflectionEnabled && !mWaveReflectionTexture)
        mWaveReflectionTexture = Image::RenderTarget(WaveReflectionTextureSize, WaveReflectionTextureSize);
}

// Makes the two work textures in the reflection's size, or drops them if blur is off or there is
// no reflection yet.
void PlanarReflectionController::OnSwitchBlurEnabled() {
    const Image* like = m_settings.EnableReflectionBlur ? mReflectionTexture.get() : nullptr;
    for (auto* work : {&mBlurRt1, &mBlurRt2})
        *work = like ? Image::RenderTarget(like->Width(), like->Height()) : nullptr;
}

void PlanarReflectionController::Blur(SceneRenderer& renderer) {
    // Blur may have been turned on after the reflection texture was made.
    if (!mBlurRt1) OnSwitchBlurEnabled();
    mBlurMat.shader = "Hidden/Gaussian Blur Filter";
    ScreenPasses& passes = renderer.Passes();
    passes.Copy(mReflectionTexture, mBlurRt1);
    // Each round goes to the second texture and back, so the result is in the first one after any
    // number of rounds, even 0.
    for (int i = 0; i < m_settings.BlurIteration; ++i) {
        passes.Copy(mBlurRt1, mBlurRt2, mBlurMat, 1);
        passes.Copy(mBlurRt2, mBlurRt1, mBlurMat, 2);
    }
    passes.Copy(mBlurRt1, mReflectionTexture);
}

GATHERED(TextTypes& types) { types.AddComponent<PlanarReflectionController>("PlanarReflectionController"); }
