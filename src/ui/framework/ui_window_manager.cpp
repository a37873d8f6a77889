/*
 * Keeps one window per normalized URL and takes it through loading, showing and destruction. A
 * request goes through LoadWindow, which may wait for a blurred picture, to LoadNow, which reuses
 * or creates the window. Its callback then leads to PreLoad and TransitionShow, or, for a
 * navigation page, to the back stack of its layer. mWindowMap holds plain pointers, so each
 * window's onDestroy listener calls Forget to take it out of the map and the stacks. Init must
 * come before navigation because it creates those stacks.
 */
#include "ui/framework/ui_window_manager.h"

#include <algorithm>

#include "base/clock.h"
#include "engine/draw/screen_blur.h"
#include "engine/fingers.h"
#include "engine/frame.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "engine/ui/tap_rest.h"
#include "engine/ui/touches.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "ui/framework/ui_view_manager.h"

namespace {

// Takes the list by value because it filters it. With visible windows at orders 3, 7 and 9, where
// 9 is an overlay, the result is the one at 7. If none is left, it is null.
UIWindow* Frontmost(std::vector<UIWindow*> windows) {
    std::erase_if(windows, [](const UIWindow* window) {
        return !window->VisibleInHierarchy() || window->IsOverlay || window->IsCovered();
    });
    const auto front = std::ranges::max_element(windows, {}, &UIWindow::Order);
    return front == windows.end() ? nullptr : *front;
}

}  // namespace

void UIWindowManager::Init() {
    mInputDisableFlags = 0;
    UILayerManager::Instance().Init();
    CreateLayerStacks();
}

void UIWindowManager::InitOnLogin(const protocol::PlayerLoginAckMsg&) {
    Service<SystemUnlockService>().OnSystemFunctionUnlock.Add(this, [](protocol::SystemFunctionType function) {
        if (function == protocol::SysDeviceBackButton) UIWindow::UnlockDeviceBackButton();
    });
}

// Must run before Stack(), which reads the map with at() and so throws for a layer without an
// entry.
void UIWindowManager::CreateLayerStacks() {
    mLayerNavigationViewMap.clear();
    for (const auto& [name, order] : NamesOf(UILayerOrder()))
        mLayerNavigationViewMap[static_cast<UILayerOrder>(order)] = &NavigatorManager::Instance().CreateLayer();
}

NavigationView& UIWindowManager::Stack(UILayerOrder layer) const { return *mLayerNavigationViewMap.at(layer); }

std::string UIWindowManager::NormalizeUrl(const std::string& url) { return ui::Packages::Instance().NormalizeUrl(url); }

std::string UIWindowManager::GetUrl(const std::type_info& type) const {
    const auto found = mUrls.find(type);
    if (found != mUrls.end()) return found->second;
    LogError("Cannot found type({})", ClassName(type));
    return "";
}

// The map's keys are normalized, so the URL is normalized before the search. The window found may
// still be loading.
UIWindow* UIWindowManager::GetWindow(const std::string& url) const {
    const auto found = mWindowMap.find(NormalizeUrl(url));
    return found == mWindowMap.end() ? nullptr : found->second;
}

UIWindow* UIWindowManager::CreateWindow(const std::string& url) {
    const ClassData* data = GetCalssData(url);
    if (!data) {
        LogError("Unregistered window, unable to load: {}", url);
        return nullptr;
    }
    UIWindow& window = UIViewManager::Instance().AddFromUrl(data->create(url));
    window.IsFullScreen = data->attribute.FullScreen;
    window.IsNeedPreload = data->attribute.NeedPreload;
    window.IsBlurred = data->attribute.BlurScreen;
    window.SetLayerOrder(data->attribute.LayerOrder);
    return &window;
}

void UIWindowManager::LoadWindow(const std::string& anyUrl, Callback<void(UIWindow*)> callback) {
    const std::string url = NormalizeUrl(anyUrl);
    if (!PreBlurWindow(url)) return LoadNow(url, std::move(callback));
    Frame::Instance().ends.After(1, Guard(this, [this, url, callback] { LoadNow(url, callback); }));
}

// Requests a blurred picture of the current frame, which does not contain the window yet.
bool UIWindowManager::PreBlurWindow(const std::string& url) {
    const ClassData* data = GetCalssData(url);
    ScreenBlur& blur = ScreenBlur::Instance();
    const UIWindow* shown = GetWindow(url);
    // A visible window would appear in its own background, so it gets no new picture. A hidden one
    // that is shown again does. If the blur cannot run now, loading goes ahead without waiting.
    if (!data || !data->attribute.BlurScreen || !blur.canPostProcessNow || (shown && shown->Visible())) return false;
    blur.isDirty = true;
    return true;
}

// `url` must already be normalized: it becomes the map's key as it is, while GetWindow searches
// for the normalized form.
void UIWindowManager::LoadNow(const std::string& url, Callback<void(UIWindow*)> callback) {
    if (UIWindow* window = GetWindow(url)) {
        if (window->IsLoaded()) callback(window);
        return;  // if the window is still loading, `callback` is never called
    }
    UIWindow* window = CreateWindow(url);
    if (!window) return LogError("Window not exist: {}", url);
    // The entry is made before loading ends, so that a second request for this URL finds this
    // window instead of creating another.
    mWindowMap[url] = window;
    // onLoaded also reports failure, which only IsLoaded reveals. The failed window is destroyed,
    // and Forget then frees its URL so that a later request can try again.
    window->onLoaded.Add(this, [window, url, callback] {
        if (window->IsLoaded()) return callback(window);
        LogError("The window {} cannot be made: {}", ClassName(typeid(*window)), url);
        window->Destroy();
    });
    window->onDestroy.Add(this, [this, window, url] { Forget(*window, url); });
}

// Removes a destroyed window, unless a newer one already uses its URL.
void UIWindowManager::Forget(UIWindow& window, const std::string& url) {
    if (GetWindow(url) == &window) mWindowMap.erase(url);
    // Pages are registered by name, so the pointer is compared too: a newer page with the same
    // name stays registered. Searching every stack finds the page even if its layer has changed
    // since it was registered.
    if (const auto* page = dynamic_cast<INavigationView*>(&window))
        for (const auto& [layer, stack] : mLayerNavigationViewMap)
            if (stack->GetView(page->Name()) == page) stack->UnregView(page->Name());
}

void UIWindowManager::PreLoadWindow(const std::string& url, std::any data, Callback<void(UIWindow*)> callback) {
    LoadWindow(url, Unguarded([data, callback](UIWindow* window) {
                   window->PreLoad(data, Guard(window, [window, callback] { callback(window); }));
               }));
}

UIWindow* UIWindowManager::InnerShowWindow(const std::string& url) {
    UIWindow* window = GetWindow(url);
    if (window) window->TransitionShow();
    return window;
}

void UIWindowManager::ShowWindow(const std::string& url, std::any data, Callback<void(UIWindow*)> callback) {
    PreLoadWindow(url, data, Unguarded([data, callback](UIWindow* window) {
                      // Showing runs the window's own code, which may destroy it. The Ref is
                      // therefore tested again before each later use, and the callback is skipped
                      // if the window is gone.
                      const Ref<UIWindow> shown = window;
                      window->TransitionShow();
                      // A window with NeedPreload has already received the data through PreLoad,
                      // so it must not get it twice. Empty data never reaches SetData.
                      if (shown && data.has_value() && !window->IsNeedPreload) window->SetData(data);
                      if (shown) callback(window);
                  }));
}

void UIWindowManager::OpenWindow(const std::string& url, Callback<void(UIWindow*)> callback) {
    // Only the loaded object tells whether it is a navigation window, so loading comes first. The
    // second LoadWindow, inside the chosen call, finds the window in the map and creates nothing,
    // though a blurred one may wait for another picture.
    LoadWindow(url, Guard(this, [this, url, callback](UIWindow* window) {
                   if (!dynamic_cast<UINavigationWindow*>(window)) return ShowWindow(url, {}, callback);
                   NavToShowWindow(url, {}, Unguarded([callback](UINavigationWindow* page) { callback(page); }));
               }));
}

void UIWindowManager::NavToShowWindow(const std::string& url, std::any data, NavCallback callback) {
    LoadWindow(url, Guard(this, [this, data, callback](UIWindow* loaded) {
                   auto* window = dynamic_cast<UINavigationWindow*>(loaded);
                   // Calls back with null if the window is not a navigation window. A page that is
                   // already visible is returned as it is, without receiving `data`.
                   if (!window || window->Visible()) return callback(window);
                   const auto shown = Guard(window, [window, callback] { callback(window); });
                   NavigationView& stack = Stack(window->LayerOrder());
                   // A hidden page that is still the current one is started again in place,
                   // because navigating would move from the page to itself. Any other page must be
                   // registered before BeginNavTo can look it up by name.
                   if (stack.CurrentView() == window) return window->NavBeginInit(data, shown);
                   stack.RegView(*window);
                   stack.BeginNavTo(window->Name(), data, shown);
               }));
}

void UIWindowManager::NavBackToShowWindow(const std::string& url, std::any data, NavCallback callback) {
    // This only returns to a page that still exists and never loads one.
    // NavBackShowWindowFromWindow relies on the null result to open the page anew.
    auto* window = dynamic_cast<UINavigationWindow*>(GetWindow(url));
    if (!window || !window->IsLoaded()) return callback(nullptr);
    if (window->Visible()) return callback(window);
    const auto shown = Guard(window, [window, callback] { callback(window); });
    if (!Stack(window->LayerOrder()).BeginNavBackTo(window->Name(), std::move(data), shown)) callback(nullptr);
}

void UIWindowManager::NavBackShowWindowFromWindow(UINavigationWindow& window, NavCallback callback) {
    const std::string url = window.BackPageUrl();
    if (window.IsBackToLastPage || url.empty()) return NavBackShowWindow(window.LayerOrder(), {}, std::move(callback));
    // If the page to return to has been destroyed, for example, GetWindow finds nothing, the
    // callback gets null, and the page is loaded and opened as a forward step instead.
    NavBackToShowWindow(url, {}, Guard(this, [this, url, callback](UINavigationWindow* page) {
                            if (page) callback(page);
                            else NavToShowWindow(url, {}, callback);
                        }));
}

void UIWindowManager::NavBackShowWindow(UILayerOrder layer, std::any data, NavCallback callback) {
    Stack(layer).BeginNavBack(std::move(data), Unguarded([callback](INavigationView* page) {
                                  callback(dynamic_cast<UINavigationWindow*>(page));
                              }));
}

void UIWindowManager::RemoveNavViewTo(const std::string& url) {
    if (const UIWindow* window = GetWindow(url)) Stack(window->LayerOrder()).RemoveCurrentToView(window->Url());
}

UINavigationWindow* UIWindowManager::GetCurrentNavigationWindow(UILayerOrder layer) const {
    return dynamic_cast<UINavigationWindow*>(Stack(layer).CurrentView());
}

UINavigationWindow* UIWindowManager::GetLastNavigationWindow(const UINavigationWindow& window) const {
    return dynamic_cast<UINavigationWindow*>(Stack(window.LayerOrder()).GetLastView());
}

void UIWindowManager::UnloadWindow(const std::string& anyUrl) {
    const std::string url = NormalizeUrl(anyUrl);
    UIWindow* window = GetWindow(url);
    if (!window) return LogInfo("Window not exist: {}", url);
    // The map entry is not erased here but by Forget, through onDestroy. Loops that unload windows
    // therefore go through a copied list, not through mWindowMap itself.
    window->Destroy();
}

void UIWindowManager::UnloadAllWindows() {
    for (const UIWindow* window : GetAllWindows()) UnloadWindow(window->Url());
    mWindowMap.clear();
}

void UIWindowManager::UnloadAllInvisibleWindows() {
    // The URLs are collected first because unloading erases entries from the map. Unlike
    // UnloadAllWindows, this includes hidden windows marked MaskAsDontDestroyOnLoad.
    std::vector<std::string> urls;
    for (const auto& [url, window] : mWindowMap)
        if (!window->Visible()) urls.push_back(url);
    for (const std::string& url : urls) UnloadWindow(url);
}

void UIWindowManager::UnloadPackageWindows(const std::string& packageName) {
    if (const ui::Package* package = ui::Packages::Instance().Get(packageName))
        for (const auto& item : package->Items())
            if (IsWindowExist(item->url)) UnloadWindow(item->url);
}

void UIWindowManager::OnStartLoadLevel(const std::string& levelName) {
    for (const UIWindow* window : GetAllWindows()) {
        LogInfo("{} closes for the scene {}", ui::Packages::Instance().ReadableUrl(window->Url()), levelName);
        UnloadWindow(window->Url());
    }
    // The stacks are replaced after the windows have been told to close, so that pages which
    // unregister during Destroy are still found in the old ones.
    CreateLayerStacks();
}

std::vector<UIWindow*> UIWindowManager::GetAllWindows() const {
    std::vector<UIWindow*> windows;
    for (const auto& [url, window] : mWindowMap)
        if (!window->MaskAsDontDestroyOnLoad) windows.push_back(window);
    return windows;
}

std::vector<UIWindow*> UIWindowManager::GetVisiblePopWindows(UILayerOrder layer) const {
    std::vector<UIWindow*> windows;
    for (const auto& [url, window] : mWindowMap)
        if (window->VisibleInHierarchy() && window->LayerOrder() == layer && !window->IsOverlay &&
            !dynamic_cast<UINavigationWindow*>(window))
            windows.push_back(window);
    return windows;
}

void UIWindowManager::HideAllPopWindows(UILayerOrder layer, const std::vector<std::string>& excludeUrls) {
    for (UIWindow* window : GetVisiblePopWindows(layer))
        if (std::ranges::find(excludeUrls, window->Url()) == excludeUrls.end()) window->TransitionHide();
}

UIWindow* UIWindowManager::GetCurrentTopWindow() const { return Frontmost(GetAllWindows()); }

// Ignores the back button while touches are blocked. Otherwise, it could interrupt a scene change, leave a tutorial
// waiting for a closed window, or close the screen that waits for an answer.
void UIWindowManager::OnClickDeviceBackButton() {
    if (!IsTouchable()) return;
    std::vector<UIWindow*> windows;
    // Looks at the whole map, not GetAllWindows, so that windows which survive scene loads can
    // also react to the back button.
    for (const auto& [url, window] : mWindowMap) windows.push_back(window);
    UIWindow* window = Frontmost(std::move(windows));
    const ui::Component* lock = UILayerManager::Instance().GetLayer(UILayerOrder::TUTORIAL_MASK);
    // While the tutorial layer catches touches, windows on lower layers ignore the button. Those
    // on the same layer or above still react.
    if (!window || (lock && lock->CatchesTouches() && window->LayerOrder() < UILayerOrder::TUTORIAL_MASK)) return;
    bool isTaken = false;
    // A listener that handles the press itself sets `isTaken`, and the window is then left alone.
    ui::Stage::Instance().onBack.Raise(isTaken);
    if (!isTaken) window->OnClickDeviceBackButton();
    ui::TapRest::Instance().LiftFinger();
}

void UIWindowManager::SetTouchableEnable(bool enabled) {
    // Counts the blocks, so that independent callers can overlap. After two calls with false, one
    // with true leaves 1 and touches stay blocked; the second brings 0 and allows them. A surplus
    // call with true stays at 0 instead of going to -1, which would cancel the next block.
    mInputDisableFlags = std::max(mInputDisableFlags + (enabled ? -1 : 1), 0);
    ui::Touches::Instance().Reset();
    ui::Stage::Instance().Root().SetTouchable(IsTouchable());
    Fingers::Instance().SetEnabled(IsTouchable());
}
