// Materials for the states of a port building, such as "pressed".
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/renderer.h"

enum class BuildingMaterialState { None, Pressed };

struct BuildingMaterialConfig;

class BuildingMaterialController : public Tracked {
public:
    virtual ~BuildingMaterialController() = default;

    virtual void Init(BuildingMaterialState state, BuildingMaterialConfig& config);
    virtual void AddState() {}
    virtual void RemoveState() {}
    virtual void Destroy() {}

    BuildingMaterialState State() const { return mState; }

protected:
    BuildingMaterialConfig* mConfig = nullptr;

private:
    BuildingMaterialState mState = BuildingMaterialState::None;
};

// Fades the colour of a copy of the base material from white to the pressed colour, and back.
class BuildingPressedMaterialController : public BuildingMaterialController {
public:
    void Init(BuildingMaterialState state, BuildingMaterialConfig& config) override;
    void AddState() override;
    void RemoveState() override;
    void Destroy() override;

    void SetPressedColor(const Color& color) { mPressedColor = color; }
    void SetTweenColorDuration(float duration) { mTweenColorDuration = duration; }

private:
    void TweenColor(const Color& to, Callback<void()> onEnd = {});
    void Wear(const std::shared_ptr<Material>& material) const;

    std::shared_ptr<Material> mReplacedMaterial;  // copy of the base material; null if there is none
    Color mPressedColor;
    float mTweenColorDuration = 0.25f;
};

// Renderers that share a material.
struct BuildingMaterialConfig {
    std::shared_ptr<Material> BaseMaterial;
    std::vector<Ref<MeshRenderer>> MeshRenderers;
    FIELDS(BaseMaterial, MeshRenderers)

    template <class T>
    T* AddMaterialController(BuildingMaterialState state) {  // null if the state has a controller of another class
        auto& controller = mBuildingMaterialControllers[state];
        if (!controller) {
            controller = std::make_shared<T>();
            controller->Init(state, *this);
        }
        return dynamic_cast<T*>(controller.get());
    }
    BuildingMaterialController* GetBuildingMaterialState(BuildingMaterialState state) const;  // null if there is none
    void DestroyMaterialControllers();

private:
    // Not unique_ptr, because a BuildingMaterialConfig must be copyable.
    std::map<BuildingMaterialState, std::shared_ptr<BuildingMaterialController>> mBuildingMaterialControllers;
};

// Switches the materials of a building when its state changes.
class BuildingMaterialCollector : public Component {
public:
    std::vector<BuildingMaterialConfig> MaterialConfigs;  // can't change after Awake()
    FIELDS(MaterialConfigs)

    void AddState(BuildingMaterialState state);
    void RemoveState(BuildingMaterialState state);
    void SetPressedMaterialController(const Color& color, float duration);

private:
    void Awake() override;
    void OnDestroy() override;

    std::vector<BuildingMaterialState> mStates;
};
