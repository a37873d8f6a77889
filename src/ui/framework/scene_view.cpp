/*
 * Creates all registered scene views in one navigation layer, which Init must do before Start can
 * enter the default one.
 */
#include "ui/framework/scene_view.h"

void SceneViewManager::Init() {
    if (mMainLayer) return;
    mMainLayer = &NavigatorManager::Instance().CreateLayer();
    for (const auto& [name, data] : ClassDataMap) {
        SceneView& view = *mSceneViews.emplace_back(data.create());
        view.SetName(name);
        mMainLayer->RegView(view);
        LogInfo("Create scene view:{}", name);
        // If several scenes are marked as default, the last one visited here wins.
        if (AutoNavToDefaultSceneView && data.attribute.IsDefault) mDefaultSceneViewName = name;
    }
}

void SceneViewManager::Start() {
    if (mDefaultSceneViewName.empty()) LogInfo("Not found default SceneView, please create a default scene view.");
    else NavToSceneView(mDefaultSceneViewName);
}
