/*
 * Leads the player to an element of a window in steps that wait on one another: load the window,
 * open it if it is not visible, find the element, then report through the completion callback. The
 * callbacks are tied to mSearch, so a new search or a Stop ends the one in progress.
 */
#include "ui/tasks/window_guide_op.h"

#include "engine/ui/button.h"
#include "engine/ui/packages.h"
#include "services/service_manager.h"
#include "ui/common/unlock_button_controller.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/tutorial/ui_steps.h"

void WindowGuideOp::Start(const ::GuideOpData& opData, Completed onCompleted) {
    // Must come first, because the url below refers to the copy stored here.
    GuideOpBase::Start(opData, {});
    const std::string& url = GuideOpData().WindowGuideOpData.Url;
    auto& windows = UIWindowManager::Instance();
    if (ui::Packages::Instance().NormalizeUrl(url) == windows.GetUrl<UIShipDevelopMainWindow>() &&
        UnlockButtonController::TellIfLocked(protocol::SysShipStrengthBtn))
        return;
    mGuideCompletedCallback = std::move(onCompleted);
    mGuideGObject = nullptr;
    mSearch = std::make_unique<Tracked>();
    windows.LoadWindow(url, Guard(mSearch.get(), [this, url](UIWindow* window) {
                           if (window && window->Visible()) return WindowOpened();
                           const auto onShown = Guard(mSearch.get(), [this] { WindowOpened(); });
                           if (window) UIWindowManager::Instance().OpenWindow(url, onShown);
                       }));
}

void WindowGuideOp::WindowOpened() { FindTargetGObject(); }

void WindowGuideOp::FindTargetGObject() {
    const WindowGuideOpData& way = GuideOpData().WindowGuideOpData;
    if (way.ChildPath.empty()) return OnFound(nullptr);
    TutorialFingerStepController::FindTargetObject(
        way.Url, way.ChildPath, {}, Guard(mSearch.get(), [this](ui::Object* target) { OnFound(target); }));
}

void WindowGuideOp::OnFound(ui::Object* target) {
    mGuideGObject = target;
    // With IsShowFinger set, the button is left for the player to press; otherwise it is pressed
    // before completion is reported. A null target or one that is not a button still completes.
    if (auto* button = dynamic_cast<ui::Button*>(target); button && !IsShowFinger) button->FireClick();
    mGuideCompletedCallback(*this);
}
