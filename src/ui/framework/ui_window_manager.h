// Opens, finds and closes windows. The WINDOW line in a window's .cpp file registers its class and the URL of its
// component.
//
//     UIWindowManager::Instance().ShowWindow<UIMailWindow>(mailType, Guard(this, [this](UIMailWindow* window) { … }));
//
// Callbacks run when the window is ready. They never run if it cannot be loaded, or is already being loaded.
#pragma once

#include <typeindex>

#include "base/gathered.h"
#include "ui/framework/ui_navigation_window.h"

struct UIWindowAttribute {
    UIWindowAttribute(std::string url, bool blurScreen, bool fullScreen, bool needPreload, UILayerOrder layerOrder)
        : Tag(std::move(url)),
          LayerOrder(layerOrder),
          BlurScreen(blurScreen),
          FullScreen(fullScreen),
          NeedPreload(needPreload) {}
    UIWindowAttribute(std::string url, UILayerOrder layerOrder = UILayerOrder::DEFAULT, bool blurScreen = false,
                      bool needPreload = false)
        : UIWindowAttribute(std::move(url), blurScreen, blurScreen, needPreload, layerOrder) {}
    UIWindowAttribute(std::string url, bool fullScreen, bool needPreload, UILayerOrder layerOrder)
        : UIWindowAttribute(std::move(url), false, fullScreen, needPreload, layerOrder) {}

    std::string Tag;
    UILayerOrder LayerOrder;
    bool BlurScreen;   // uses a blurred picture of the previous screen as background
    bool FullScreen;   // hides the scene completely
    bool NeedPreload;  // appears only after its data has arrived
};

struct WindowKind {
    UILayerOrder layer = UILayerOrder::DEFAULT;
    bool blurred = false;
    bool fullScreen = blurred;
    bool needsPreload = false;
};

// Registers a window class. The other arguments are fields of WindowKind, such as `.layer = UILayerOrder::POP`.
#define WINDOW(Class, ...) \
    GATHERED(UIWindowManager& manager) { manager.AddWindowOfLayout<Class>({__VA_ARGS__}); }

class UIWindowManager : public ManagerBaseWithAttr<UIWindowManager, UIWindow, UIWindowAttribute, std::string> {
public:
    template <class Window>
    void AddWindow(UIWindowAttribute attribute) {
        attribute.Tag = NormalizeUrl(attribute.Tag);
        mUrls[typeid(Window)] = attribute.Tag;
        ClassDataMap.insert_or_assign(
            attribute.Tag,
            ClassData{attribute, [](std::string url) -> std::unique_ptr<UIWindow> { return MakeView<Window>(url); }});
    }
    template <class Window>
    void AddWindowOfLayout(const WindowKind& kind) {
        AddWindow<Window>({Window::Layout::kUrl, kind.blurred, kind.fullScreen, kind.needsPreload, kind.layer});
    }
    template <class Window>
    std::string GetUrl() const {
        return GetUrl(typeid(Window));
    }
    std::string GetUrl(const std::type_info& type) const;  // empty if the class is not registered

    // --- Showing. Empty data means none.
    template <class Window>
    void ShowWindow(std::any data = {}, Callback<void(Window*)> callback = {}) {
        if (const std::string url = GetUrl<Window>(); !url.empty())
            ShowWindow(url, std::move(data), Typed(std::move(callback)));
    }
    template <class Window, std::convertible_to<Callback<void(Window*)>> OnShown>
    void ShowWindow(OnShown onShown) {
        ShowWindow<Window>(std::any(), std::move(onShown));
    }
    void ShowWindow(const std::string& url, std::any data = {}, Callback<void(UIWindow*)> callback = {});
    // Opens any window, including a UINavigationWindow.
    void OpenWindow(const std::string& url, Callback<void(UIWindow*)> callback = {});
    void LoadWindow(const std::string& url, Callback<void(UIWindow*)> callback);  // loads the window without showing it
    void PreLoadWindow(const std::string& url, std::any data, Callback<void(UIWindow*)> callback);
    UIWindow* InnerShowWindow(const std::string& url);  // the window must be loaded
    template <class Window>
    void HideWindow() {
        if (Window* window = GetWindow<Window>()) window->Hide();
    }

    bool IsWindowExist(const std::string& url) const { return mWindowMap.contains(url); }
    UIWindow* GetWindow(const std::string& url) const;  // null if the window does not exist
    template <class Window>
    Window* GetWindow() const {
        const auto url = mUrls.find(typeid(Window));
        return url == mUrls.end() ? nullptr : dynamic_cast<Window*>(GetWindow(url->second));
    }

    // --- Navigation windows, through their layer's back stack. NavBackToShowWindow calls back with null if it cannot
    // return to the page. NavBackShowWindow never calls back if there is no previous page.
    using NavCallback = Callback<void(UINavigationWindow*)>;
    template <class Window>
    void NavToShowWindow(std::any data = {}, Callback<void(Window*)> callback = {}) {
        if (const std::string url = GetUrl<Window>(); !url.empty())
            NavToShowWindow(url, std::move(data), Typed(std::move(callback)));
    }
    template <class Window, std::convertible_to<Callback<void(Window*)>> OnShown>
    void NavToShowWindow(OnShown onShown) {
        NavToShowWindow<Window>(std::any(), std::move(onShown));
    }
    void NavToShowWindow(const std::string& url, std::any data = {}, NavCallback callback = {});
    template <class Window>
    void NavBackToShowWindow(std::any data = {}, Callback<void(Window*)> callback = {}) {
        NavBackToShowWindow(GetUrl<Window>(), std::move(data), Typed(std::move(callback)));
    }
    template <class Window, std::convertible_to<Callback<void(Window*)>> OnShown>
    void NavBackToShowWindow(OnShown onShown) {
        NavBackToShowWindow<Window>(std::any(), std::move(onShown));
    }
    void NavBackToShowWindow(const std::string& url, std::any data = {}, NavCallback callback = {});
    void NavBackShowWindowFromWindow(UINavigationWindow& window, NavCallback callback = {});
    void NavBackShowWindow(UILayerOrder layer, std::any data = {}, NavCallback callback = {});
    template <class Window>
    void RemoveNavViewTo() {  // removes the pages above `Window`, without transitions
        RemoveNavViewTo(GetUrl<Window>());
    }
    void RemoveNavViewTo(const std::string& url);
    UINavigationWindow* GetCurrentNavigationWindow(UILayerOrder layer) const;
    UINavigationWindow* GetLastNavigationWindow(const UINavigationWindow& window) const;

    // --- Unloading
    void UnloadWindow(const std::string& url);
    void UnloadAllWindows();
    void UnloadAllInvisibleWindows();
    void UnloadPackageWindows(const std::string& packageName);
    void UnloadWindowsOnLoad() { OnStartLoadLevel(""); }
    void OnStartLoadLevel(const std::string& levelName);

    Event<const std::string&> onWindowShown, onWindowHidden;  // the argument is the window's URL

    // --- Current windows. GetAllWindows and GetCurrentTopWindow ignore those that survive scene loads.
    std::vector<UIWindow*> GetAllWindows() const;  // includes hidden windows
    std::vector<UIWindow*> GetVisiblePopWindows(UILayerOrder layer) const;
    void HideAllPopWindows(UILayerOrder layer, const std::vector<std::string>& excludeUrls = {});
    UIWindow* GetCurrentTopWindow() const;

    // Blocks or allows touches. Each call with false needs a later one with true.
    void SetTouchableEnable(bool enabled);
    bool IsTouchable() const { return mInputDisableFlags == 0; }

    void Init() override;
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void OnDestroy() override { UnloadAllWindows(); }
    void OnClickDeviceBackButton() override;

private:
    template <class Window, class Base = std::conditional_t<std::is_base_of_v<UINavigationWindow, Window>,
                                                            UINavigationWindow, UIWindow>>
    static auto Typed(Callback<void(Window*)> callback) {
        return Unguarded([callback](UIWindow* window) { callback(dynamic_cast<Window*>(window)); });
    }

    static std::string NormalizeUrl(const std::string& url);
    UIWindow* CreateWindow(const std::string& url);
    bool PreBlurWindow(const std::string& url);  // returns whether loading must wait for the blurred picture
    void LoadNow(const std::string& url, Callback<void(UIWindow*)> callback);
    void CreateLayerStacks();
    NavigationView& Stack(UILayerOrder layer) const;
    void Forget(UIWindow& window, const std::string& url);

    std::unordered_map<std::type_index, std::string> mUrls;
    std::unordered_map<std::string, UIWindow*> mWindowMap;
    std::unordered_map<UILayerOrder, NavigationView*> mLayerNavigationViewMap;
    int mInputDisableFlags = 0;
};
