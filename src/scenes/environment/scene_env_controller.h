// Applies the time of day and weather to a battle's surroundings, and lays an endless strip of islands ahead of the
// camera.
#pragma once

#include <deque>
#include <map>

#include "base/event.h"
#include "engine/render/material.h"
#include "framework/assets/asset_load_kit.h"
#include "scenes/environment/env_fade.h"

class OceanWaterManager;
class SkyBoxController;

class SceneEnvController : public MonoSingleton<SceneEnvController> {
public:
    static constexpr float ENV_FADE_TIME = 1;
    static constexpr size_t MAX_ACTIVE_ENV_OBJ = 3;

    Ref<SceneObject> EnvRoot;   // parent of the islands
    float SingleEnvSize = 250;  // length of one piece of the strip of islands
    std::vector<std::string> SceneEvnPrefabs;
    std::string WaterPlaneEffect;
    std::string SKY_ENV_CONFIG_PATH = "Assets/InnerResources/Prefab/Environment/Weather/SkyBoxConfig/";
    FIELDS(EnvRoot, SingleEnvSize, SceneEvnPrefabs, WaterPlaneEffect, SKY_ENV_CONFIG_PATH)

    Event<> OnSceneEnvInitListener, OnSceneEnvChangedListener, OnSceneLightDirectionResetListener;
    Event<float> OnSceneLightDirectionChangeListener;

    // Loads the water, the sky's settings and the sky dome, which is passed to the callback. Then applies the first
    // settings.
    void LoadSkyEnvConfigAsync(Callback<void(SceneObject*)> onLoaded);
    void SetDayTimeAndWeatherType(int dayTimeType, int weatherType);
    void UpdateCurrentEnvConfig() { mSkyEnvConfig.UpdateCurrentEnvConfig(mCurrentDayTimeType, mCurrentWeatherType); }
    void ChangeEnvConfig(float fadeTime);

    const SkyEnvConfig* CurrentEnvConfig() const { return mSkyEnvConfig.CurrentConfig(); }  // null until loaded
    SkyEnvConfigList* ConfigList() const { return mSkyEnvConfig.ConfigList(); }
    int CurrentDayTimeType() const { return mCurrentDayTimeType; }
    int CurrentWeatherType() const { return mCurrentWeatherType; }

    void RotateSceneLight(float yAngle) { OnSceneLightDirectionChangeListener.Raise(yAngle); }
    void ResetSceneLightRotation() { OnSceneLightDirectionResetListener.Raise(); }
    void ToggleSkyAndWater(bool isOn);
    void Reset();  // restarts the strip of islands
    void Dispose();

    void Update() override;

private:
    class OceanEnvFade;
    class SceneEnvFakeFogFade;

    void InitOnAwake() override;
    void ReleaseOnDestroy() override { Dispose(); }

    Task<> LoadSkyEnvConfig(Callback<void(SceneObject*)> onLoaded);
    void OnPieceLoaded(SceneObject* piece);
    void CopyMaterials(const SceneObject& piece);
    bool CheckNeedGenerateNewActiveEnv();
    void ShowNextPiece();
    void ReturnOldestPiece();

    AssetLoadKit mLoadKit;
    SkyEnvConfigWrapper mSkyEnvConfig;
    int mCurrentDayTimeType = -1, mCurrentWeatherType = -1;
    EnvFades mFades;
    Ref<OceanWaterManager> mOceanWaterManager;
    Ref<SkyBoxController> mSkyBoxController;

    std::deque<Ref<SceneObject>> mPool;   // hidden pieces of the strip of islands
    std::deque<Ref<SceneObject>> mShown;  // visible pieces of the strip of islands, oldest first
    // Original materials and their copies for this scene.
    std::map<std::shared_ptr<Material>, std::shared_ptr<Material>> mSceneEnvMaterials;
    Ref<SceneObject> mMainCameraTrans;
    int mPendingPieces = 0;
    bool mIsInitialized = false;
};
