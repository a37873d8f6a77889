/*
 * Loads the scene a window names, with touches switched off from the request until its outcome is
 * reported.
 */
#include "ui/framework/window_scene.h"

#include "scenes/additive_scene_manager.h"
#include "ui/framework/ui_window_manager.h"

void WindowWithScene::LoadCurrentScene(Callback<void(AdditiveSceneLoadTask*)> callback) const {
    const std::string name = GetLoadSceneName();
    if (name.empty()) return callback(nullptr);
    const auto end = [callback](AdditiveSceneLoadTask* task) {
        UIWindowManager::Instance().SetTouchableEnable(true);
        callback(task);
    };
    UIWindowManager::Instance().SetTouchableEnable(false);
    const auto onDone = Unguarded([end](AdditiveSceneLoadTask& task) { end(task.IsDone() ? &task : nullptr); });
    // If LoadScene returns false, end runs here, so touches come back on and the caller still gets
    // its answer.
    if (!AdditiveSceneManager::Instance().LoadScene(name, true, onDone)) end(nullptr);
}
