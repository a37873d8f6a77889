// What a building of the port wears in each of its states. So far there is one: it lights up while it is pressed.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/renderer.h"

enum class BuildingMaterialState { None, Pressed };

struct BuildingMaterialConfig;

// Dresses one group of renderers for one state.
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

// A copy of the base material, whose colour fades from white to the pressed one, and back before it is taken off.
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

    std::shared_ptr<Material> mReplacedMaterial;  // null when the group has no material
    Color mPressedColor;
    float mTweenColorDuration = 0.25f;
};

// Renderers that share a material.
struct BuildingMaterialConfig {
    std::shared_ptr<Material> BaseMaterial;
    std::vector<Ref<MeshRenderer>> MeshRenderers;
    FIELDS(BaseMaterial, MeshRenderers)

    template <class T>
    T* AddMaterialController(BuildingMaterialState state) {  // null when the state has one of another class
        auto& controller = mBuildingMaterialControllers[state];
        if (!controller) {
            controller = std::make_shared<T>();
            controller->Init(state, *this);
        }
        return dynamic_cast<T*>(controller.get());
    }
    BuildingMaterialController* GetBuildingMaterialState(BuildingMaterialState state) const;  // null for none
    void DestroyMaterialControllers();

private:
    // Not unique_ptr, since what a scene sets has to be copyable.
    std::map<BuildingMaterialState, std::shared_ptr<BuildingMaterialController>> mBuildingMaterialControllers;
};

// All groups of a building. Of its states the latest is seen.
class BuildingMaterialCollector : public Component {
public:
    std::vector<BuildingMaterialConfig> MaterialConfigs;  // fixed once it is awake
    FIELDS(MaterialConfigs)

    void AddState(BuildingMaterialState state);
    void RemoveState(BuildingMaterialState state);
    void SetPressedMaterialController(const Color& color, float duration);

private:
    void Awake() override;
    void OnDestroy() override;

    std::vector<BuildingMaterialState> mStates;
};
