#include "ui/common/ui_loading.h"

#include "base/task.h"
#include "config/localization_manager.h"
#include "engine/frame.h"
#include "engine/ui/controller.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"
#include "framework/time_manager.h"
#include "ui/common/UI_Component_Loading.h"
#include "ui/framework/ui_window_manager.h"

namespace {

struct LoadingState : Singleton<LoadingState>, Tracked {
    int sShowIndex = 0;    // shows that no hide has answered yet
    bool sInited = false;  // the window has faded in
    bool isShowForUIOpen = false;
    bool isShowEmptyUI = false;
};

LoadingState& State() { return LoadingState::Instance(); }

Task<> HideWhenReady(LoadingState& state) {
    while (!state.sInited) co_await NextFrame();
    auto* window = UIWindowManager::Instance().GetWindow<UILoadingWindow>();
    if (window && state.sShowIndex < 1) window->SetVisible(false);
}

}  // namespace

UILoadingWindow::UILoadingWindow(std::string url) : UIWindow(std::move(url)) {
    mShouldDestroyOnHide = false;
    MaskAsDontDestroyOnLoad = true;
    DeviceBackButtonEnabled = false;
}

void UILoading::Show(const std::string& text) {
    ++State().sShowIndex;
    UIWindowManager::Instance().ShowWindow<UILoadingWindow>(
        {}, Unguarded([text](UILoadingWindow* window) { window->SetTip(text); }));
}

void UILoading::ShowLocId(const std::string& locId) {
    Show(locId.empty() ? "" : LocalizationManager::Instance().GetLocalizedStringInCommon(locId));
}

void UILoading::ShowForUIOpen() {
    State().isShowForUIOpen = true;
    Show();
}

void UILoading::ShowEmptyUI() {
    State().isShowEmptyUI = true;
    Show();
}

void UILoading::Hide() {
    if (State().sShowIndex <= 0) return;
    --State().sShowIndex;
    State().isShowEmptyUI = false;
    MyFacade::GetInstance().SendCommand<LoadingCommand>({}, LoadingCommand::HIDE);
}

bool UILoading::IsShown() { return State().sShowIndex > 0; }

void LoadingCommand::Execute(const Notification& notification) {
    if (notification.type == HIDE) HideWhenReady(State());
}

void UILoadingWindow::Init() {
    UIWindow::Init();
    mMain = GetComponent<common::UI_Component_Loading>();
}

void UILoadingWindow::SetTip(const std::string& text) {
    mMain->m_text->SetText(text);
    mShownFor = 0;
}

void UILoadingWindow::OnShow() {
    ui::Stage::Instance().onUpdate.Add(this, &UILoadingWindow::OnUpdate);
    UIWindow::OnShow();
    mMain->m_Visable->SetSelectedIndex(0);
    if (State().isShowEmptyUI) return;
    const Callback<void()> showContent = Guard(this, [this] { mMain->m_Visable->SetSelectedIndex(1); });
    if (std::exchange(State().isShowForUIOpen, false)) showContent();
    else mContentTimer = TimeManager::Instance().DoOnce(500, showContent);
}

void UILoadingWindow::OnHide() {
    UIWindow::OnHide();
    mMain->m_Visable->SetSelectedIndex(0);
    ui::Stage::Instance().onUpdate.Remove(this);
    TimeManager::Instance().ClearTimer(mContentTimer);
}

// An answer that never comes must not lock the player out.
void UILoadingWindow::OnUpdate() {
    mShownFor += Frame::Instance().deltaTime;
    if (mShownFor <= UILoading::DEFAULT_DURATION) return;
    State().sShowIndex = 0;
    SetVisible(false);
}

void UILoadingWindow::OnFadeInCompleted() { State().sInited = true; }

void UILoadingWindow::OnDestroy() { State().sInited = false; }
