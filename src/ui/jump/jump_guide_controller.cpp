/*
 * Runs a guide in three steps: clear the pop-ups, load the guide's asset, then open its target.
 * StartJump picks the kind of jump from the asset, and RunCommonJump checks the required feature
 * before it opens the window and presses a button in it. Loading and opening both finish in
 * callbacks, so StartJump can return before the target is visible.
 */
#include "ui/jump/jump_guide_controller.h"

#include "base/gathered.h"
#include "config/system_unlock_raw.h"
#include "engine/scene/prefab.h"
#include "engine/ui/button.h"
#include "engine/ui/packages.h"
#include "framework/assets/asset_paths.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/expedition/expedition_window.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/tasks/task_window.h"

namespace {

// A step that finds no component leaves null, which later steps carry along, so a broken path
// presses nothing. An empty path tries the given component itself.
void PressChild(ui::Component* component, const std::vector<GuideUIPath>& path) {
    for (const GuideUIPath& step : path)
        if (step.Type == UIPathType::Name)
            component = component ? dynamic_cast<ui::Component*>(component->GetChild(step.Name)) : nullptr;
    if (auto* button = dynamic_cast<ui::Button*>(component)) button->FireClick();
}

}  // namespace

void JumpGuideController::StartJump(const std::string& jumpConfigName, Callback<void(UIWindow*)> onJumpEnd) {
    // Runs before the load, so the pop-ups close even if the guide turns out to be missing or
    // empty.
    CloseWindowsInTheWay();
    mAssetLoadKit.LoadAsync<JumpTargetConfigData>(
        GlobalDefine::JUMP_GUIDE_PREFAB_PATH + jumpConfigName + ".asset",
        Unguarded([onJumpEnd](JumpTargetConfigData* guide) {
            if (!guide || guide->ConfigDatas.empty()) return;
            // Only the first entry of a guide is used.
            const JumpConfigData& jump = guide->ConfigDatas.front();
            if (jump.JuType == JumpType::Common) RunCommonJump(jump.CommonJuData, onJumpEnd);
            if (jump.JuType == JumpType::Draft && !jump.DraftJuData.Url.empty())
                UIWindowManager::Instance().OpenWindow(jump.DraftJuData.Url);
        }));
}

void JumpGuideController::CloseWindowsInTheWay() {
    auto& windows = UIWindowManager::Instance();
    windows.HideAllPopWindows(UILayerOrder::POP);
    windows.HideAllPopWindows(UILayerOrder::MESSAGE_BOX);
    // Overlays stay open, and the others leave with their transition.
    for (UIWindow* window : windows.GetVisiblePopWindows(UILayerOrder::DEFAULT))
        if (!window->IsOverlay) window->TransitionHide();
}

void JumpGuideController::RunCommonJump(const CommonJumpData& jump, const Callback<void(UIWindow*)>& onJumpEnd) {
    // An UnlockId of 0, or one without a row, puts no condition on the jump.
    const system_unlock_raw* unlock = jump.UnlockId > 0 ? system_unlock_raw::GetData(jump.UnlockId) : nullptr;
    if (unlock && UnlockButtonController::TellIfLocked(static_cast<protocol::SystemFunctionType>(unlock->system_id)))
        return;
    // Normalized only for the comparisons below; OpenWindow gets the configured URL.
    const std::string url = ui::Packages::Instance().NormalizeUrl(jump.Url);
    // This window and the task window have their own ways to open. They return here, so ChildPath
    // and onJumpEnd apply only to the windows below.
    if (url == UIWindowManager::Instance().GetUrl<UIExpeditionWindow>()) return UIExpeditionWindow::Show();
    if (url == UIWindowManager::Instance().GetUrl<UITaskWindow>()) return UITaskWindow::Open();
    UIWindowManager::Instance().OpenWindow(jump.Url, Unguarded([path = jump.ChildPath, onJumpEnd](UIWindow* window) {
                                               if (!window) return;
                                               // The press can close the window, so the reference
                                               // is checked again before onJumpEnd receives it.
                                               const Ref<UIWindow> opened = window;
                                               PressChild(window->GetComponent(), path);
                                               if (opened) onJumpEnd(window);
                                           }));
}

GATHERED(TextTypes& types) {
    types.AddRecord<JumpTargetConfigData>("JumpTargetConfigData");
    types.AddRecord<TaskTargetGuideConfigData>("TaskTargetGuideConfigData");
}
