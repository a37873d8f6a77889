/*
 * Controls the look of a battle's surroundings and the strip of islands that the camera travels
 * along. For the look, the water, the configs and the sky box load one after another, and later
 * changes of time or weather fade water and fog through mFades. For the strip, loaded pieces wait
 * in mPool, move to mShown as the camera advances, and return when the strip is full. Both meet in
 * mSceneEnvMaterials, the copies that the pieces wear and the fog writes to. Either may finish
 * loading first, so each applies the current config at its end.
 */
#include "scenes/environment/scene_env_controller.h"

#include <filesystem>

#include "base/gathered.h"
#include "battle/camera/camera_rig.h"
#include "battle/stage/battle_scene_stage.h"
#include "engine/render/renderer.h"
#include "engine/scene/scenes.h"
#include "scenes/environment/ocean_water_manager.h"
#include "scenes/environment/sky_box_controller.h"
#include "scenes/scenery/trees_generator.h"

namespace {

constexpr Vector3 kCameraMoveDirection = kRight;
constexpr float kEnvInnerBoundSizeScale = 100;

std::string WithoutExtension(const std::string& path) { return std::filesystem::path(path).replace_extension(); }

// Null while there is no stage or battle camera. CheckNeedGenerateNewActiveEnv() then asks again
// on later updates.
SceneObject* BattleCameraObject() {
    BattleSceneStage* stage = BattleSceneStage::Current();
    const Camera* camera = stage ? stage->CameraController().BattleCamera() : nullptr;
    return camera ? &camera->Owner() : nullptr;
}

}  // namespace

// --- The look

class SceneEnvController::OceanEnvFade : public EnvFade {
public:
    explicit OceanEnvFade(OceanWaterManager& water) : mWaterManager(&water) {}

    void Fade(float t) override {
        if (!mWaterManager) return;
        OceanWaterManager& water = *mWaterManager;
        // BeginFade() fills mCurrentConfig, so it must run before the first Fade().
        const auto &from = mCurrentConfig->BattleWater, &to = mTargetConfig.BattleWater;
        water.SetTintColor(Mix(from.WaterTintColor, to.WaterTintColor, t));
        water.SetLightDirection(Mix(from.WaterLightDirection, to.WaterLightDirection, t));
        water.SetBumpSpeed(Mix(from.WaterBumpSpeed, to.WaterBumpSpeed, t));
        water.SetBumpFresnel(Mix(from.WaterBumpFresnel, to.WaterBumpFresnel, t));
        water.SetWaterEdgeIntensity(Mix(from.WaterEdgeIntensity, to.WaterEdgeIntensity, t));
        water.SetWaterWaveDir(Mix(from.WaterWaveDir, to.WaterWaveDir, t));
        water.SetWaterWaveHeight(Mix(from.WaterWaveHeight, to.WaterWaveHeight, t));
        water.SetWaterWaveDisplacement(Mix(from.WaterWaveDisplacement, to.WaterWaveDisplacement, t));
        water.SetWaterWaveSpeed(Mix(from.WaterWaveSpeed, to.WaterWaveSpeed, t));
    }

private:
    Ref<OceanWaterManager> mWaterManager;
};

// Writes the fog to the material copies of the islands and woods. Fog counts as present if either
// end of the fade has it, so it can fade in from a config without fog and out to one.
class SceneEnvController::SceneEnvFakeFogFade : public EnvFade {
public:
    explicit SceneEnvFakeFogFade(const SceneEnvController& owner) : mEnvController(owner) {}

    void Fade(float t) override {
        if (!IsFoggy()) return;
        const auto &from = mCurrentConfig->SceneFakeFogConfig, &to = mTargetConfig.SceneFakeFogConfig;
        // Written at each step, so material copies that are added during a fade get it too.
        Set("_HasFakeFog", 1.0f);
        Set("_FakeFogColor", Mix(from.FakeFogColor, to.FakeFogColor, t));
        Set("_FakeFogFade", Mix(from.FakeFogFadeSetting, to.FakeFogFadeSetting, t));
        Set("_FakeFogFadeDepthOffset", Mix(from.FakeFogFadeDepthOffset, to.FakeFogFadeDepthOffset, t));
    }

private:
    void OnBegin() override {
        if (IsFoggy()) Set("_HasFakeFog", 1.0f);
    }
    void OnEnd() override {
        // The flag is cleared only here, so fog that is going away stays visible until the fade
        // ends.
        if (!mTargetConfig.SceneFakeFogConfig.EnableFakeFog) Set("_HasFakeFog", 0.0f);
    }
    bool IsFoggy() const {
        return mCurrentConfig->SceneFakeFogConfig.EnableFakeFog || mTargetConfig.SceneFakeFogConfig.EnableFakeFog;
    }
    void Set(const std::string& property, const auto& value) const {
        for (const auto& [shared, copy] : mEnvController.mSceneEnvMaterials) copy->Set(property, value);
    }

    // A plain reference is enough, because the controller's own mFades holds this fade.
    const SceneEnvController& mEnvController;
};

// Without a water path nothing is loaded, and onLoaded is not called.
void SceneEnvController::LoadSkyEnvConfigAsync(Callback<void(SceneObject*)> onLoaded) {
    if (!WaterPlaneEffect.empty()) LoadSkyEnvConfig(std::move(onLoaded));
}

Task<> SceneEnvController::LoadSkyEnvConfig(Callback<void(SceneObject*)> onLoaded) {
    SceneObject* water = co_await WaitFor<SceneObject*>(
        [&](auto done) { mLoadKit.LoadGameObject(WithoutExtension(WaterPlaneEffect), done); });
    mOceanWaterManager = water ? water->GetComponent<OceanWaterManager>() : nullptr;
    if (mOceanWaterManager) {
        // Both fades depend on the water: without an OceanWaterManager, the fog fade isn't added
        // either.
        mFades.all.push_back(std::make_unique<OceanEnvFade>(*mOceanWaterManager));
        mFades.all.push_back(std::make_unique<SceneEnvFakeFogFade>(*this));
    }
    mSkyEnvConfig = SkyEnvConfigWrapper(co_await WaitFor<SkyEnvConfigList*>([&](auto done) {
        mLoadKit.LoadAsync<SkyEnvConfigList>(SKY_ENV_CONFIG_PATH + "SkyBoxConfigList.asset", done);
    }));
    // The callback gets the sky box, not the water, and runs before the config is applied and the
    // listeners are told.
    onLoaded(co_await WaitFor<SceneObject*>(
        [&](auto done) { mLoadKit.LoadGameObject(SKY_ENV_CONFIG_PATH + "SkyBoxPrefab", done); }));
    UpdateCurrentEnvConfig();
    ChangeEnvConfig(0);
    OnSceneEnvInitListener.Raise();
}

void SceneEnvController::SetDayTimeAndWeatherType(int dayTimeType, int weatherType) {
    // Repeated values neither restart a fade nor notify the listeners.
    if (dayTimeType == mCurrentDayTimeType && weatherType == mCurrentWeatherType) return;
    mCurrentDayTimeType = dayTimeType;
    mCurrentWeatherType = weatherType;
    UpdateCurrentEnvConfig();
    ChangeEnvConfig(ENV_FADE_TIME);
    OnSceneEnvChangedListener.Raise();
}

void SceneEnvController::ChangeEnvConfig(float fadeTime) {
    // Without a config for the current time and weather, the look stays as it is.
    if (CurrentEnvConfig()) mFades.Change(*CurrentEnvConfig(), fadeTime);
}

void SceneEnvController::ToggleSkyAndWater(bool isOn) {
    if (!mOceanWaterManager) return;
    SceneObject& water = mOceanWaterManager->Owner();
    water.SetActive(isOn);
    // Looks only at the root objects of the water's scene and keeps the result, so later calls
    // skip the search.
    for (const auto& root : water.GetScene()->Roots())
        if (!mSkyBoxController) mSkyBoxController = root->GetComponent<SkyBoxController>();
    if (mSkyBoxController) mSkyBoxController->Owner().SetActive(isOn);
}

// --- The strip

void SceneEnvController::InitOnAwake() {
    mMainCameraTrans = BattleCameraObject();
    // Count the prefabs first, because loading an unknown path calls back immediately.
    mPendingPieces = static_cast<int>(std::ssize(SceneEvnPrefabs) - std::ranges::count(SceneEvnPrefabs, ""));
    for (const std::string& path : SceneEvnPrefabs)
        if (!path.empty())
            mLoadKit.LoadGameObject(WithoutExtension(path), Guard(this, &SceneEnvController::OnPieceLoaded), true);
}

// Runs for each loaded path. A piece that failed to load is null but still counts, so the strip
// can start with the others.
void SceneEnvController::OnPieceLoaded(SceneObject* piece) {
    if (piece) {
        mPool.emplace_back(piece);
        piece->SetParent(EnvRoot, KeepPlace::Local);
        CopyMaterials(*piece);
    }
    // If no piece could be loaded, the strip stays uninitialised and Update() does nothing.
    if (--mPendingPieces > 0 || mPool.empty()) return;
    // The pool needs one piece more than can be shown, so that one is free when the strip is full.
    // With pieces A and B and a maximum of 3, it becomes A, B, A, B.
    for (size_t i = 0; mPool.size() <= MAX_ACTIVE_ENV_OBJ; ++i)
        mPool.emplace_back(&SceneObject::Instantiate(*mPool[i], EnvRoot));
    mIsInitialized = true;
    Reset();
    ChangeEnvConfig(0);  // applies the current time of day and weather to the new islands
}

void SceneEnvController::CopyMaterials(const SceneObject& piece) {
    const auto replace = [this](std::shared_ptr<Material>& material) {
        // The lookup adds an empty entry for a new material, which is filled below. Pieces with
        // the same material therefore share one copy, and a fog change is written once for all of
        // them.
        auto& copy = mSceneEnvMaterials[material];
        if (!copy) {
            copy = std::make_shared<Material>(*material);
            copy->name += "_temp";
        }
        material = copy;
    };
    // Replaces only the first material of each renderer. Others stay shared and get no fog.
    for (MeshRenderer* renderer : piece.GetComponentsInChildren<MeshRenderer>(Inactive::Include))
        if (renderer->SharedMaterial()) replace(renderer->materials[0]);
    // Woods get the same fog as their islands. Include inactive ones, because the islands are loaded inactive.
    const auto woods = piece.GetComponentsInChildren<TreesGenerator>(Inactive::Include);
    TreesGenerator::Join(woods);
    for (TreesGenerator* wood : woods)
        for (TreeDrawMeshInfo& kind : wood->DrawMeshInfoData->Trees)
            if (kind.IntanceMaterial) replace(kind.IntanceMaterial);
}

void SceneEnvController::Update() {
    if (mIsInitialized && CheckNeedGenerateNewActiveEnv()) ShowNextPiece();
}

bool SceneEnvController::CheckNeedGenerateNewActiveEnv() {
    if (!mMainCameraTrans) mMainCameraTrans = BattleCameraObject();
    if (mShown.empty() || !mMainCameraTrans) return false;
    // Leaves out the camera's height, because the pieces lie at height 0.
    const Vector3 way = mMainCameraTrans->Position() * Vector3(1, 0, 1) - mShown.back()->Position();
    // The next piece is due before the camera reaches the end of the last one. With a size of 300
    // the reach is 100, which is 50 short of half the size.
    const float reach = (SingleEnvSize - kEnvInnerBoundSizeScale) / 2;
    // The first test ignores a camera that is still behind the last piece, however far away, so
    // moving back adds nothing.
    return glm::dot(way, kCameraMoveDirection) > 0 && glm::dot(way, way) > reach * reach;
}

// Adds an unused piece to the end of the strip of islands. The first piece is placed behind the origin.
void SceneEnvController::ShowNextPiece() {
    if (mPool.empty()) return;
    SceneObject& piece = *mPool.front();
    mPool.pop_front();
    // The returned piece goes to the back of the pool, so the pieces take turns.
    if (mShown.size() == MAX_ACTIVE_ENV_OBJ) ReturnOldestPiece();
    const Vector3 step = SingleEnvSize * kCameraMoveDirection;
    // With a size of 300 the first piece lies at -300 and the next ones at 0 and 300. After a
    // reset with the camera at the origin, the next update already adds the piece at 0.
    piece.SetPosition(mShown.empty() ? -step : mShown.back()->Position() + step);
    piece.SetActive(true);
    mShown.emplace_back(&piece);
}

void SceneEnvController::ReturnOldestPiece() {
    mShown.front()->SetActive(false);
    mPool.push_back(mShown.front());
    mShown.pop_front();
}

// Empties the strip and starts it again behind the origin. Does nothing until the pieces are
// loaded.
void SceneEnvController::Reset() {
    if (!mIsInitialized) return;
    while (!mShown.empty()) ReturnOldestPiece();
    ShowNextPiece();
}

void SceneEnvController::Dispose() {
    mPool.clear();
    mSceneEnvMaterials.clear();
    mLoadKit.Dispose();
    mSkyBoxController = nullptr;
    mOceanWaterManager = nullptr;
    // Stops Update() and Reset() from using the emptied pool.
    mIsInitialized = false;
}

GATHERED(TextTypes& types) { types.AddComponent<SceneEnvController>("SceneEnvController"); }
