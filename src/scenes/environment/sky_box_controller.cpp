/*
 * Moves a battle's sky dome, sunlight, fog and ambient light from one set of environment settings
 * to the next. Start waits for the frame to end. Initialize then prepares the flare, subscribes to
 * the environment's events, adds the light and fog fades and requests the dome, whose own fade
 * joins them in OnSkyBoxLoaded. Init and change events both lead to ChangeEnvConfig, which hands
 * the current settings to the shared list of fades. Independently of this, LateUpdate keeps the
 * sky centred on the camera.
 */
#include "scenes/environment/sky_box_controller.h"

#include "base/gathered.h"
#include "base/text.h"
#include "engine/render/render_settings.h"
#include "engine/render/renderer.h"
#include "engine/waits.h"
#include "scenes/environment/scene_env_controller.h"

namespace {

void PutAtTheMiddleOf(SceneObject& parent, SceneObject& object) {
    object.SetParent(&parent, KeepPlace::Local);
    object.SetLocalPosition(Vector3(0));
    object.SetLocalRotation(kNoRotation);
}

}  // namespace

// Fades the dome's material. While the texture changes, the new one sits in _DeputyTex and _Lerp
// follows t; at the end it moves to _MainTex and the deputy slot is emptied.
class SkyBoxController::SkyBoxFade : public EnvFade {
public:
    SkyBoxFade(SceneObject& skyBox, std::shared_ptr<Material> material)
        : mTrans(&skyBox), mSkyBoxMat(std::move(material)) {}

    void SetConfig(const SkyEnvConfig& config) override {
        // The rotation jumps to its new value here, because Fade does not blend it.
        if (mTrans) mTrans->SetRotation(config.SkyBoxMaterial.SkyDomeRot);
        EnvFade::SetConfig(config);
    }

    void Fade(float t) override {
        const auto &from = mCurrentConfig->SkyBoxMaterial, &to = mTargetConfig.SkyBoxMaterial;
        if (mNeedFadeTex) mSkyBoxMat->Set("_Lerp", t);
        mSkyBoxMat->Set("_Brightness", Mix(from.Brightness, to.Brightness, t));
        mSkyBoxMat->Set("_BlendColor", Mix(from.BlendSkyBoxColor, to.BlendSkyBoxColor, t));
        mSkyBoxMat->Set("_StartPosY", Mix(from.SkylineOffset, to.SkylineOffset, t));
        mSkyBoxMat->Set("_EndPosY", Mix(from.EndBlendY, to.EndBlendY, t));
        mSkyBoxMat->Set("_UvDirAndSpeed", Mix(from.UvDirAndSpeed, to.UvDirAndSpeed, t));
    }

private:
    void OnBegin() override {
        const auto& texture = mTargetConfig.SkyBoxMaterial.SkyBoxTexture;
        // Settings without a texture keep the one in the material, and an unchanged texture needs
        // no cross-fade. The comparison relies on OnEnd having stored the last new texture in
        // _MainTex.
        mNeedFadeTex = texture && texture != mSkyBoxMat->GetTexture(ShaderPropertyId("_MainTex"));
        if (mNeedFadeTex) SetDeputy(texture);
    }
    void OnEnd() override {
        if (!mNeedFadeTex) return;
        SetDeputy(nullptr);
        mSkyBoxMat->Set("_MainTex", mTargetConfig.SkyBoxMaterial.SkyBoxTexture);
    }
    void SetDeputy(const std::shared_ptr<Image>& texture) {
        mSkyBoxMat->SetKeyword("DEPUTY", texture != nullptr);
        mSkyBoxMat->Set("_DeputyTex", texture);
        mSkyBoxMat->Set("_Lerp", 0.0f);
    }

    Ref<SceneObject> mTrans;
    std::shared_ptr<Material> mSkyBoxMat;
    bool mNeedFadeTex = false;
};

class SkyBoxController::LightFade : public EnvFade {
public:
    explicit LightFade(const SkyBoxController& sky) : mSky(sky) {}

    void Fade(float t) override {
        Light* light = mSky.MainLight;
        if (!light) return;
        const auto &from = mCurrentConfig->LightConfig, &to = mTargetConfig.LightConfig;
        light->color = Mix(from.LightColor, to.LightColor, t);
        light->intensity = Mix(from.LightIntensity, to.LightIntensity, t);
        light->shadowStrength = Mix(from.ShadowStrength, to.ShadowStrength, t);
        // A quaternion and its negative describe the same rotation, so a target on the far side is
        // negated to turn the light the short way. For (1, 0, 0, 0) and (-1, 0, 0, 0) the dot
        // product is -1, the target is flipped, and the light rightly stays still.
        const float shortWay = glm::dot(from.LightRotation, to.LightRotation) < 0 ? -1 : 1;
        light->Owner().SetRotation(glm::normalize(Mix(from.LightRotation, to.LightRotation * shortWay, t)));
    }

private:
    // The flare is either on or off, so it switches here rather than in Fade. Flare is only
    // touched if FlareBatch exists.
    void OnEnd() override {
        if (!mSky.FlareBatch) return;
        mSky.FlareBatch->Owner().SetActive(mTargetConfig.LightConfig.EnableFlare);
        if (mSky.Flare) mSky.Flare->SetActive(mTargetConfig.LightConfig.EnableFlare);
    }

    const SkyBoxController& mSky;
};

class SkyBoxController::SceneEnvFade : public EnvFade {
public:
    void Fade(float t) override {
        const auto &from = mCurrentConfig->SceneEnvironment, &to = mTargetConfig.SceneEnvironment;
        if (mNeedFogFade) SetFog(from, to, t);
        RenderSettings::Instance().ambientLight = Mix(from.AmbientColor, to.AmbientColor, t);
        GlobalShaderValues::Instance().Set("_gShipLight", Mix(from.ShipLight, to.ShipLight, t));
    }

private:
    void OnBegin() override {
        const auto& to = mTargetConfig.SceneEnvironment;
        // Fog distances and colour are blended only if there is fog before and after. Otherwise
        // there is nothing sensible to blend from or to, so the new values are set at once, with
        // the target as both ends, and Fade leaves them alone.
        mNeedFogFade = mCurrentConfig->SceneEnvironment.FogEnabled && to.FogEnabled;
        if (!mNeedFogFade) SetFog(to, to, 1);
        RenderSettings& settings = RenderSettings::Instance();
        settings.fog = to.FogEnabled;
        settings.fogMode = FogMode::Linear;
        settings.ambientMode = AmbientMode::Flat;
    }
    static void SetFog(const SkyEnvConfig::SceneEnvConfig& from, const SkyEnvConfig::SceneEnvConfig& to, float t) {
        RenderSettings& settings = RenderSettings::Instance();
        settings.fogStart = Mix(from.FogStart, to.FogStart, t);
        settings.fogEnd = Mix(from.FogEnd, to.FogEnd, t);
        settings.fogColor = Mix(from.FogColor, to.FogColor, t);
    }

    bool mNeedFogFade = false;
};

Task<> SkyBoxController::InitializeAfterThisFrame() {
    // Until the frame has ended, this object has no fades and listens to no events.
    co_await EndOfFrame();
    Initialize();
}

void SkyBoxController::Initialize() {
    if (!mMainCameraTrans) UpdateCurrentMainCamera();
    InitFlare();
    // The listeners are in place before loading is requested, so that events raised in the course
    // of loading reach this object.
    RegisterEvent();
    mFades.all.push_back(std::make_unique<LightFade>(*this));
    mFades.all.push_back(std::make_unique<SceneEnvFade>());
    if (SceneEnvController* environment = SceneEnvController::Instance())
        environment->LoadSkyEnvConfigAsync(Guard(this, &SkyBoxController::OnSkyBoxLoaded));
}

void SkyBoxController::OnSkyBoxLoaded(SceneObject* skyBox) {
    if (!skyBox) return;
    PutAtTheMiddleOf(Owner(), *skyBox);
    // The search starts at this object, so it finds the dome only because it was made a child just
    // above. If one of the following checks fails, the dome stays in the scene but does not fade.
    auto* dome = Owner().GetComponentInChildren<MeshRenderer>(Inactive::Include);
    if (!dome || !dome->SharedMaterial()) return;
    if (Lower(dome->SharedMaterial()->shader).find("skydome") == std::string::npos) return;
    // The fade keeps writing to the material it is given, so materials[0] must be read after this
    // call, not before.
    dome->OwnMaterial();
    mFades.all.insert(mFades.all.begin(), std::make_unique<SkyBoxFade>(*skyBox, dome->materials[0]));
}

void SkyBoxController::RegisterEvent() {
    SceneEnvController* environment = SceneEnvController::Instance();
    if (!environment) return;
    environment->OnSceneEnvChangedListener.Add(this, &SkyBoxController::OnSceneEnvChanged);
    environment->OnSceneEnvInitListener.Add(this, &SkyBoxController::OnSceneEnvInited);
    environment->OnSceneLightDirectionChangeListener.Add(this, &SkyBoxController::OnSceneLightRotationChanged);
    environment->OnSceneLightDirectionResetListener.Add(this, &SkyBoxController::OnSceneLightRotationReset);
}

void SkyBoxController::UnregisterEvent() {
    SceneEnvController* environment = SceneEnvController::Instance();
    if (!environment) return;
    environment->OnSceneEnvChangedListener.Remove(this);
    environment->OnSceneEnvInitListener.Remove(this);
    environment->OnSceneLightDirectionChangeListener.Remove(this);
    environment->OnSceneLightDirectionResetListener.Remove(this);
}

void SkyBoxController::ChangeEnvConfig(float fadeTime) {
    const SceneEnvController* environment = SceneEnvController::Instance();
    // Before the settings are loaded there is no current config, and the request is dropped.
    if (environment && environment->CurrentEnvConfig()) mFades.Change(*environment->CurrentEnvConfig(), fadeTime);
}

void SkyBoxController::OnSceneLightRotationChanged(float yAngle) {
    if (!MainLight) return;
    // Only the rotation before the latest turn is kept. After turns of 30 and then 20 degrees, a
    // reset goes back to 30, not to 0. Multiplying from the left turns the light about the
    // vertical axis of the world, so its height above the horizon stays the same.
    mLightRotation = MainLight->Owner().Rotation();
    MainLight->Owner().SetRotation(FromEuler({0, yAngle, 0}) * *mLightRotation);
}

void SkyBoxController::OnSceneLightRotationReset() {
    // Taking the stored rotation also clears it, so a second reset in a row does nothing.
    const auto before = std::exchange(mLightRotation, std::nullopt);
    if (before && MainLight) MainLight->Owner().SetRotation(*before);
}

void SkyBoxController::UpdateCurrentMainCamera() {
    if (const Camera* camera = Camera::Main()) mMainCameraTrans = &camera->Owner();
}

void SkyBoxController::InitFlare() {
    if (!FlareBatch) return;
    Camera* camera = Camera::Main();
    // Without a camera there is nothing to attach the flare to, so it is hidden.
    if (!camera) return FlareBatch->Owner().SetActive(false);
    FlareBatch->camera = camera;
    PutAtTheMiddleOf(camera->Owner(), FlareBatch->Owner());
    FlareBatch->Refresh();
}

void SkyBoxController::LateUpdate() {
    if (!FollowMainCamera) return;
    // A camera that was destroyed or switched off is replaced by the current main camera. If there
    // is none, the sky stays where it is and the search is repeated in the next frame.
    if (!mMainCameraTrans || !mMainCameraTrans->IsActive()) {
        mMainCameraTrans = nullptr;
        UpdateCurrentMainCamera();
    }
    // The height is dropped: with the camera at (10, 50, -3) the sky goes to (10, 0, -3), so the
    // horizon does not rise with the camera.
    if (mMainCameraTrans) Owner().SetPosition(mMainCameraTrans->Position() * Vector3(1, 0, 1));
}

// Also destroys the lens flare, because it is a child of the camera and would remain.
void SkyBoxController::OnDestroy() {
    // This value is global and would outlive the sky, so it is cleared here.
    GlobalShaderValues::Instance().Set("_gShipLight", Color(0, 0, 0, 0));
    UnregisterEvent();
    if (FlareBatch) FlareBatch->Owner().Destroy();
}

GATHERED(TextTypes& types) { types.AddComponent<SkyBoxController>("SkyBoxController"); }
