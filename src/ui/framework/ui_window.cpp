/*
 * Places a loaded window in its layer, fits it to the screen and its notch, and does the work of
 * each show and hide: blur, scene, events and tracking. A full-screen window switches off the main
 * camera's drawing after its fade-in and gives it back before its fade-out. All windows share one
 * count for this, so each cover needs exactly one uncover. A preload shows the window off the
 * screen until it reports that it is ready.
 */
#include "ui/framework/ui_window.h"

#include <algorithm>

#include "engine/draw/screen_blur.h"
#include "engine/render/camera.h"
#include "engine/ui/loader.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "framework/device/notch_screen_ui_adaptor.h"
#include "framework/time_manager.h"
#include "platform/outside_sdks.h"
#include "scenes/additive_scene_load_task.h"
#include "services/analytics/lobby_events.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/window_scene.h"

void UIWindow::Init() {
    mScreenMarginSize = sDefaultScreenMarginSize;
    // An order set before loading was only stored; now that there is a component, this call
    // attaches it.
    SetLayerOrder(mLayerOrder);
    mComponent->SetPivot(0, 0);
    FillScreen();
    // Windows that need no preload count as done, so PreLoad calls back right after loading them.
    mPreloadCompleted = !IsNeedPreload;
    mAutoNotchAdaptor = dynamic_cast<ui::Component*>(mComponent->GetChild("auto_notch"));
    OnTransitionShow.Add(this, &UIWindow::CoverScene);
}

void UIWindow::FillScreen() {
    const Vector2& screen = ui::Stage::Instance().Root().Size();
    // The margins are left and right: a screen 2000 wide with margins 50 and 30 gives a window
    // 1920 wide.
    mComponent->SetSize(screen.x - mScreenMarginSize.x - mScreenMarginSize.y, screen.y);
}

void UIWindow::SetScreenMarginSize(const Vector2& leftAndRight) {
    mScreenMarginSize = leftAndRight;
    if (IsLoaded()) FillScreen();
}

void UIWindow::SetLayerOrder(UILayerOrder order) {
    mLayerOrder = order;
    ui::Component* layer = UILayerManager::Instance().GetLayer(order);
    if (!IsLoaded() || !layer) return;
    layer->AddChild(mComponent);
    mComponent->AddRelation(layer, ui::Relation::Size);
}

int UIWindow::Order() const {
    const ui::Component* layer = UILayerManager::Instance().GetLayer(mLayerOrder);
    // The layer decides first, then the place in it: the child with index 3 in POP has 10 * 1000 +
    // 3 = 10003. Layers stay apart while each has fewer than 1000 children.
    return static_cast<int>(mLayerOrder) * 1000 + (layer && IsLoaded() ? layer->GetChildIndex(mComponent) : 0);
}

// Takes the index of the first child with this address. Without such a child the window stays
// where it is.
void UIWindow::SetSortingOrderAfterAt(const std::string& url) {
    ui::Component* layer = UILayerManager::Instance().GetLayer(mLayerOrder);
    if (!IsLoaded() || !layer) return;
    for (int i = 0; i < layer->ChildCount(); ++i)
        if (layer->GetChildAt(i)->Url() == url) return layer->AddChildAt(mComponent, i);
}

void UIWindow::ShowBlur() {
    const auto image = ScreenBlur::Instance().image;
    // Without a captured image mBlur stays null, which later keeps CoverScene from switching the
    // camera off.
    if (!IsBlurred || !image) return;
    if (!mBlur) {
        mBlur = ui::Make<ui::Loader>();
        mBlur->SetTouchable(false);
        mBlur->SetFit(ui::LoaderFit::Stretch);
        mComponent->AddChildAt(mBlur, 0);
        mBlur->AddRelation(mComponent, ui::Relation::Size);
    }
    // Repeated at each show, as the window's size and the captured image may have changed since
    // the last one.
    mBlur->SetSize(mComponent->Size());
    mBlur->SetImage(image);
}

void UIWindow::AutoAdaptToSafeArea() {
    if (!mAutoNotchAdaptor || !mAutoNotchAdaptor->Parent()) return;
    const NotchScreenUIAdaptor& notch = NotchScreenUIAdaptor::Instance();
    const auto kind = mAutoNotchAdaptor->customData.find("notch");
    // With "w" the height and the vertical position stay those of the parent.
    const bool onlyAdaptWidth = kind != mAutoNotchAdaptor->customData.end() && kind->second == "w";
    const int height = onlyAdaptWidth ? 0 : notch.UISafeAreaHeightOffset();
    const int bottom = onlyAdaptWidth ? 0 : notch.UISafeAreaBottomOffset();
    const Vector2& whole = mAutoNotchAdaptor->Parent()->Size();
    mAutoNotchAdaptor->SetSize(whole.x + notch.UISafeAreaWidthOffset(), whole.y + height);
    // The lower edge ends `bottom` above the parent's. For a parent 1000 high, a height offset of
    // -60 and a bottom of 20, the size is 940 and the position 40, so the edge is at 980.
    mAutoNotchAdaptor->SetPosition(notch.UISafeAreaLeftOffset(), -(bottom + height));
}

namespace {

// Delays OnSceneLoaded by a frame, so that OnShow ends first.
void ShowSceneOf(WindowWithScene& staged, const Tracked& window) {
    staged.LoadCurrentScene(Guard(&window, [&staged, &window](AdditiveSceneLoadTask* scene) {
        // The scene may be unloaded within that frame, so it is held by a Ref and OnSceneLoaded
        // may get null.
        Clock::Instance().frames.After(
            1, Guard(&window, [&staged, scene = Ref<AdditiveSceneLoadTask>(scene)] { staged.OnSceneLoaded(scene); }));
    }));
}

}  // namespace

void UIWindow::OnShow() {
    ShowBlur();
    AutoAdaptToSafeArea();
    NotchScreenUIAdaptor::Instance().OnSafeAreaChangedListener.Add(this, &UIWindow::AutoAdaptToSafeArea);
    SetSortingOrderAtLast();
    UIWindowManager::Instance().onWindowShown.Raise(mUrl);
    if (auto* staged = dynamic_cast<WindowWithScene*>(this)) ShowSceneOf(*staged, *this);
    // What follows is only for tracking, so work that each show needs must stand above this line.
    if (!EnableTrackEvent) return;
    mShowTime = ServerNow();
    const std::string address = ui::Packages::Instance().ReadableUrl(mUrl);
    HotfixThinkingAnalyticsHelper::TrackOpenUI(address);
    if (const auto& crashes = OutsideSdks::Instance().crashReporter) crashes->Log("UIWindow Open - URL: " + address);
}

void UIWindow::OnHide() {
    NotchScreenUIAdaptor::Instance().OnSafeAreaChangedListener.Remove(this);
    UIWindowManager::Instance().onWindowHidden.Raise(mUrl);
    // Needed for a window that is hidden without a fade-out; after one, this does nothing.
    UncoverScene();
    if (!EnableTrackEvent) return;
    HotfixThinkingAnalyticsHelper::TrackCloseUI(ui::Packages::Instance().ReadableUrl(mUrl),
                                                static_cast<int>(ServerNow() - mShowTime));
}

// Call this after the fade-in, during which the scene is still visible.
void UIWindow::CoverScene() {
    // The flag makes a window count once, however often it is shown. The window may also have been
    // hidden during its fade-in, and then it must not cover anything.
    if (mCoversScene || !VisibleInHierarchy() || !IsFullScreen || (IsBlurred && !mBlur)) return;
    mCoversScene = true;
    SetMainCameraCullingMaskEnable(false);
}

void UIWindow::UncoverScene() {
    if (std::exchange(mCoversScene, false)) SetMainCameraCullingMaskEnable(true);
}

void UIWindow::PlayFadeOutAnimation(Callback<void()> callback) {
    // Before the fade, so that the scene is drawn behind the window while it disappears.
    UncoverScene();
    UIView::PlayFadeOutAnimation(std::move(callback));
}

bool UIWindow::IsUnseen() const {
    // True if a full-screen window that is itself shown and not covered lies above this one.
    return std::ranges::any_of(UIWindowManager::Instance().GetAllWindows(), [this](const UIWindow* other) {
        return other->IsFullScreen && other->VisibleInHierarchy() && !other->IsCovered() && other->Order() > Order();
    });
}

void UIWindow::DestroyOnHide() {
    UIWindowManager& manager = UIWindowManager::Instance();
    if (manager.IsWindowExist(mUrl)) manager.UnloadWindow(mUrl);
}

void UIWindow::Hide() { TransitionHide(); }

void UIWindow::HideOnClick(std::initializer_list<ui::Object*> objects) {
    for (ui::Object* object : objects) object->onClick.Add(this, &UIWindow::Hide);
}

void UIWindow::SetCovered(bool covered) {
    // Changes the component directly, so Visible() keeps its value and OnHide is not called from
    // here.
    if (IsLoaded()) mComponent->SetVisible(!covered);
}

void UIWindow::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) Hide();
}

void UIWindow::PreLoad(std::any data, Callback<void()> callback) {
    Load(Guard(this, [this, data, callback] {
        if (!IsLoaded() || !IsNeedPreload || mPreloadCompleted) return callback();
        // The callback and the position are set before the window is shown, because OnShow or
        // SetData may already call SetPreloadComplete.
        mOnPreloadCompleted = callback;
        mComponent->SetPosition(10000, 0);
        SetVisible(true);
        if (data.has_value()) SetData(data);
    }));
}

void UIWindow::SetPreloadComplete() {
    if (mPreloadCompleted) return;
    mPreloadCompleted = true;
    mComponent->SetPosition(0, 0);
    // OnShow raised this event while the window was still off the screen; listeners hear it again
    // now that it can be seen.
    UIWindowManager::Instance().onWindowShown.Raise(mUrl);
    // The member is emptied before the call, so the callback runs once and may start another
    // preload.
    std::exchange(mOnPreloadCompleted, {})();
}

// A class UIShopWindow gives "ShopWindowProxy". Unlike the base version, the name has no counter,
// so windows of one class share it.
std::string UIWindow::GetProxyName() const {
    std::string name = ClassName(typeid(*this));
    for (size_t at; (at = name.find("UI")) != name.npos;) name.erase(at, 2);
    return name + "Proxy";
}

namespace {

// Remembers the camera that was switched off, and how many full-screen windows cover it.
struct CameraCullingMask : Singleton<CameraCullingMask> {
    void Restore() {
        // The stored mask is valid only while something covers the camera; with a count of 0 it
        // may be an old one.
        if (camera && covers > 0) camera->layerMask = lastCullingMask;
        covers = 0;
    }

    Ref<Camera> camera;
    uint32_t lastCullingMask = 0;
    int covers = 0;
};

}  // namespace

void UIWindow::SetMainCameraCullingMaskEnable(bool enabled) {
    CameraCullingMask& mask = CameraCullingMask::Instance();
    Camera* const camera = Camera::Main();
    if (!camera) return mask.Restore();
    // The main camera has changed: the old one gets its mask back and the count starts again at 0
    // for the new one.
    if (mask.camera != camera) {
        mask.Restore();
        mask.camera = camera;
    }
    if (!enabled) {
        // Only the first cover saves the mask. A second would save the 0 that the first has set,
        // and the camera would stay dark.
        if (mask.covers++ > 0) return;
        mask.lastCullingMask = camera->layerMask;
        camera->layerMask = 0;
    } else if (mask.covers == 1) {
        // The last cover has gone. With two windows the count goes 1, 2, then back to 1, and only
        // the second uncover gets here. At 0, as after a camera change, an uncover does nothing.
        mask.Restore();
    } else if (mask.covers > 0) {
        --mask.covers;
    }
}
