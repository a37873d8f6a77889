#include "ui/common/ui_loading.h"

#include <set>

#include "base/task.h"
#include "config/loc.h"
#include "engine/frame.h"
#include "engine/ui/button.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"
#include "net/network_manager.h"
#include "services/account/login_service.h"
#include "services/service_manager.h"
#include "ui/common/UI_Component_Loading.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"

namespace {

// If loading takes longer than this many milliseconds, taps made meanwhile are discarded.
constexpr int kStillMeant = 2000;

struct LoadingState : Singleton<LoadingState>, Tracked {
    int sShowIndex = 0;           // number of Show calls without a matching Hide
    std::set<const void*> waits;  // addresses of the objects that called BeginWait
    bool sInited = false;         // whether the window has faded in
    bool isShowForUIOpen = false;
    bool isShowEmptyUI = false;
};

LoadingState& State() { return LoadingState::Instance(); }

Task<> HideOnceFadedIn(LoadingState& state) {
    while (!state.sInited) co_await NextFrame();
    auto* window = UIWindowManager::Instance().GetWindow<UILoadingWindow>();
    if (window && !UILoading::IsShown()) window->SetVisible(false);
}

ui::Button* ButtonAt(const Vector2& position) {
    return ui::Button::Around(ui::Stage::Instance().Root().HitTest(position));
}

}  // namespace

UILoadingWindow::UILoadingWindow() {
    mShouldDestroyOnHide = false;
    MaskAsDontDestroyOnLoad = true;
    DeviceBackButtonEnabled = false;
    EnableTouchableOnPlayTransition = true;  // stores taps while it fades in, to replay them later
    EnableTrackEvent = false;
}

void UILoading::Show(const std::string& text) {
    ++State().sShowIndex;
    UIWindowManager::Instance().ShowWindow<UILoadingWindow>(
        Unguarded([text](UILoadingWindow* window) { window->SetTip(text); }));
}

void UILoading::ShowLocId(const std::string& locId) { Show(locId.empty() ? "" : Loc(locId)); }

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
    HideWhenReady();
}

void UILoading::BeginWait(const void* who) {
    State().waits.insert(who);
    UIWindowManager::Instance().ShowWindow<UILoadingWindow>([](UILoadingWindow* window) { window->SetTip(""); });
}

void UILoading::EndWait(const void* who) {
    if (State().waits.erase(who) > 0) HideWhenReady();
}

void UILoading::EndAllWaits() {
    State().waits.clear();
    HideWhenReady();
}

void UILoading::HideWhenReady() { HideOnceFadedIn(State()); }

bool UILoading::IsShown() { return State().sShowIndex > 0 || !State().waits.empty(); }

void UILoadingWindow::Init() {
    UIWindow::Init();
    mMain->m_LogIn->onClick.Add(this, [] {
        Service<LoginService>().AllowAutoLogin = true;
        NetworkManager::Instance().StartLogout(true);
    });
    mMain->onTouchBegin.Add(this, [](ui::EventContext& context) {
        if (!State().isShowEmptyUI) context.CaptureTouch();
    });
    mMain->onTouchEnd.Add(this, &UILoadingWindow::KeepTap);
}

// Records a tap, for example on the next "Claim" button, while the indicator is still invisible. After the wait, the
// tap is replayed if its button is still there. Repeated taps in one place count once.
void UILoadingWindow::KeepTap(const ui::EventContext& context) {
    const bool isShort = !State().isShowEmptyUI && mMain->m_Visable->SelectedPage() == Layout::Page_Visable::hidden;
    const auto isThere = [&](const Vector2& place) {
        return glm::distance(context.position, place) < ui::kSlipDistance;
    };
    if (!isShort || context.cancelled || !isThere(context.start)) return;
    if (isThere(mAskedAt) || std::ranges::any_of(mTaps, isThere, &KeptTap::position)) return;
    ui::TapRest::Instance().LiftFinger();
    mMain->SetTouchable(false);
    const ui::Button* button = ButtonAt(context.position);
    mMain->SetTouchable(true);
    if (button) mTaps.push_back({button->Name(), context.position});
    if (!Visible()) CountTapsSoon();
}

void UILoadingWindow::OnHide() {
    UIWindow::OnHide();
    CountTapsSoon();
}

// Waits one frame for the current touch to end, then clicks the buttons that were tapped during loading.
void UILoadingWindow::CountTapsSoon() { Clock::Instance().frames.After(1, Guard(this, &UILoadingWindow::CountTaps)); }

void UILoadingWindow::CountTaps() {
    while (!mTaps.empty() && !UILoading::IsShown()) {
        const KeptTap tap = mTaps.front();
        mTaps.erase(mTaps.begin());
        ui::Button* button = ButtonAt(tap.position);
        if (!button || button->Name() != tap.button || ui::TapRest::IsNeededAt(tap.position)) continue;
        ui::Touches::Instance().Click(button, tap.position, 0);
        mAskedAt = tap.position;
    }
}

void UILoadingWindow::ShowContent() { mMain->m_Visable->SetSelectedPage(Layout::Page_Visable::shown); }

void UILoadingWindow::SetTip(const std::string& text) {
    mMain->m_text->SetText(text);
    mShownFor = 0;
}

void UILoadingWindow::OnShow() {
    Listen(ui::Stage::Instance().onUpdate, &UILoadingWindow::OnUpdate);
    UIWindow::OnShow();
    mAskedAt = ui::Touches::Instance().Position();
    mMain->m_Visable->SetSelectedPage(Layout::Page_Visable::hidden);
    After(kStillMeant, [this] { mTaps.clear(); });
    if (State().isShowEmptyUI) return;
    if (std::exchange(State().isShowForUIOpen, false)) ShowContent();
    else After(500, &UILoadingWindow::ShowContent);
}

// After a minute, unblocks the screen. If a task still waits for an answer, offers a new login instead, because a late
// answer could arrive while the player is on another screen.
void UILoadingWindow::OnUpdate() {
    mShownFor += Frame::Instance().deltaTime;
    if (mShownFor <= UILoading::DEFAULT_DURATION) return;
    State().sShowIndex = 0;
    const bool wasEmpty = std::exchange(State().isShowEmptyUI, false);
    if (!State().waits.empty()) return mMain->m_Visable->SetSelectedPage(Layout::Page_Visable::silence);
    if (!wasEmpty) Toast::ShowLocId("LOC_NETWORK_UNSTABLE");
    SetVisible(false);
}

void UILoadingWindow::OnFadeInCompleted() { State().sInited = true; }

void UILoadingWindow::OnDestroy() { State().sInited = false; }

WINDOW(UILoadingWindow, .layer = UILayerOrder::LOADING)
