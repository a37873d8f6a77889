// Base class of the code that runs one scene, such as the login, the port or a battle.
#pragma once

#include "base/event.h"
#include "ui/framework/navigation_view.h"

struct SceneViewAttribute {
    std::string Tag;  // the scene's name
    // Has an effect only while AutoNavToDefaultSceneView is true.
    bool IsDefault = false;
};

// A page whose steps, unless overridden, run their callbacks before they return, so a move between
// two such scenes is complete when BeginNavTo returns.
class SceneView : public INavigationView, public Tracked {
public:
    Event<> OnUpdate, OnLateUpdate, OnFixedUpdate;  // all listeners are removed when the scene is left

    std::string Name() const override { return mName; }
    void SetName(std::string name) { mName = std::move(name); }
    const std::shared_ptr<bool>& PageLife() const override { return Life(); }

    void NavBeginInit(std::any, Callback<void()> callback) override {
        BeginInit();
        // NavToSceneView passes an empty callback, so this relies on such a call doing nothing.
        callback();
    }
    void NavBeginExit(Callback<void()> callback) override {
        BeginExit();
        callback();
    }
    void PreloadBeforeLastViewExit(std::any, Callback<void()> callback) override { callback(); }
    void PreloadBeforeViewInit(std::any, Callback<void()> callback) override { callback(); }
    void Update() override { OnUpdate.Raise(); }
    void LateUpdate() override { OnLateUpdate.Raise(); }
    void FixedUpdate() override { OnFixedUpdate.Raise(); }

protected:
    virtual void BeginInit() {}
    // An override must call this one; otherwise, old listeners would still be attached when the
    // same view object is entered again.
    virtual void BeginExit() {
        OnUpdate.Clear();
        OnLateUpdate.Clear();
        OnFixedUpdate.Clear();
    }

private:
    std::string mName;
};

class SceneViewManager : public ManagerBaseWithAttr<SceneViewManager, SceneView, SceneViewAttribute> {
public:
    void Init() override;
    void Start() override;  // enters the default view
    // Init must have run, because it sets the layer.
    void Update() override { mMainLayer->Update(); }
    void LateUpdate() override { mMainLayer->LateUpdate(); }
    void FixedUpdate() override { mMainLayer->FixedUpdate(); }

    void NavToSceneView(const std::string& sceneScreenName) { mMainLayer->BeginNavTo(sceneScreenName, {}, {}); }

    template <class View>
    View* GetSceneView() const {
        // Returns the first view that matches, so a base class finds whichever derived view was
        // created first.
        for (const auto& view : mSceneViews)
            if (auto* found = dynamic_cast<View*>(view.get())) return found;
        return nullptr;
    }
    template <class View>
    View* GetCurrentSceneView() const {  // null if the current view has another class
        return mMainLayer ? dynamic_cast<View*>(mMainLayer->CurrentView()) : nullptr;
    }

    // Read by Init, so change it before that. If it is false, Start enters no scene.
    bool AutoNavToDefaultSceneView = true;

private:
    std::string mDefaultSceneViewName;
    // Owned by NavigatorManager; null until Init.
    NavigationView* mMainLayer = nullptr;
    // Owns the views; the layer holds only plain pointers to them.
    std::vector<std::unique_ptr<SceneView>> mSceneViews;
};
