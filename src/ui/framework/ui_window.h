// A top-level screen. Windows are opened by their class through UIWindowManager, never constructed directly. They
// are destroyed when they hide, except navigation windows.
//
//     class UILackItemWindow : public WindowOf<common::UI_LackItem_Main_Transition> { … };
//     WINDOW(UILackItemWindow, .layer = UILayerOrder::POP, .blurred = true)  // the last line of its .cpp file
//
// Showing a window with data calls Init, OnShow, SetData. With NeedPreload, SetData is called off-screen, and the
// window appears after it has called SetPreloadComplete.
//
// A component named "auto_notch" in the window avoids notches and round corners; with the custom data "notch=w" only
// those at the sides.
#pragma once

#include "ui/framework/navigation_view.h"
#include "ui/framework/ui_layers.h"
#include "ui/framework/ui_view.h"

namespace ui {
class Loader;
}

class UIWindow : public UIView {
public:
    using UIView::UIView;

    UILayerOrder LayerOrder() const { return mLayerOrder; }
    void SetLayerOrder(UILayerOrder order);  // also moves the window to the top of the layer
    int Order() const;                       // position among all windows; higher ones are in front
    void SetSortingOrderAtLast() { SetLayerOrder(mLayerOrder); }
    void SetSortingOrderAfterAt(const std::string& url);  // moves this window behind the one with this URL

    void SetScreenMarginSize(const Vector2& leftAndRight);
    static void SetDefaultScreenMarginSize(const Vector2& leftAndRight) { sDefaultScreenMarginSize = leftAndRight; }

    void PreLoad(std::any data, Callback<void()> callback);
    bool IsPreloadCompleted() const { return mPreloadCompleted; }

    bool CanUseDeviceBackButton() const { return DeviceBackButtonEnabled && sIsCanUseDeviceBackButton; }
    static void UnlockDeviceBackButton() { sIsCanUseDeviceBackButton = true; }
    virtual void OnClickDeviceBackButton();

    virtual void Hide();
    virtual void SetData(std::any) {}
    void SetCovered(bool covered);  // hides the window temporarily; it still counts as shown
    bool IsCovered() const { return IsLoaded() && !mComponent->Visible(); }

    // Turns the main camera's drawing off while a full-screen window covers the scene.
    static void SetMainCameraCullingMaskEnable(bool enabled);

    bool IsActiveInHierarchy() const override { return VisibleInHierarchy(); }
    bool ShouldDestroyOnHide() const override { return mShouldDestroyOnHide; }
    std::string GetProxyName() const override;  // for example MailWindowProxy for UIMailWindow

    bool IsFullScreen = false;
    bool IsBlurred = false;  // uses a blurred picture of the previous screen as background
    bool IsNeedPreload = false;
    bool DeviceBackButtonEnabled = true;
    bool EnableTrackEvent = true;  // reports opening and closing to the server
    bool IsOverlay = false;        // the back button and links to other screens do not close this window

protected:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void DestroyOnHide() override;
    void PlayFadeOutAnimation(Callback<void()> callback) override;
    bool IsUnseen() const override;  // whether a full-screen window covers this one
    void SetPreloadComplete();
    void HideOnClick(std::initializer_list<ui::Object*> objects);

    bool mShouldDestroyOnHide = true;

private:
    void FillScreen();
    void ShowBlur();
    void AutoAdaptToSafeArea();
    void CoverScene();
    void UncoverScene();

    static inline Vector2 sDefaultScreenMarginSize{0, 0};
    static inline bool sIsCanUseDeviceBackButton = false;

    Ref<ui::Loader> mBlur;
    Ref<ui::Component> mAutoNotchAdaptor;
    Callback<void()> mOnPreloadCompleted;
    Vector2 mScreenMarginSize{0, 0};
    UILayerOrder mLayerOrder = UILayerOrder::DEFAULT;
    int64_t mShowTime = 0;  // in seconds of the server's UTC clock
    bool mPreloadCompleted = false;
    bool mCoversScene = false;
};

template <class Layout, class Base = UIWindow>
using WindowOf = ViewOf<Layout, Base>;
