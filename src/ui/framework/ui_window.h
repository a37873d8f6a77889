// A top-level screen: it stands on a layer, fills the screen, and answers the device's back button. Windows are opened
// by their class through UIWindowManager, never constructed. A plain window is destroyed when it hides.
//
//     class UILackItemWindow : public WindowOf<common::UI_LackItem_Main_Transition> { … };
//     WINDOW(UILackItemWindow, .layer = UILayerOrder::POP, .blurred = true)  // the last line of its .cpp file
//
// Shown with data it gets Init, OnShow, SetData. With NeedPreload it gets SetData off-screen, and comes when it has
// called SetPreloadComplete.
//
// A component named "auto_notch" in it is kept clear of notches and round corners; with the custom data "notch=w" only
// of those at the sides.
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
    void SetLayerOrder(UILayerOrder order);  // on top of that layer
    int Order() const;                       // among all windows, higher ones are in front
    void SetSortingOrderAtLast() { SetLayerOrder(mLayerOrder); }
    void SetSortingOrderAfterAt(const std::string& url);  // takes the place of the first one with this address

    void SetScreenMarginSize(const Vector2& leftAndRight);
    static void SetDefaultScreenMarginSize(const Vector2& leftAndRight) { sDefaultScreenMarginSize = leftAndRight; }

    void PreLoad(std::any data, Callback<void()> callback);
    bool IsPreloadCompleted() const { return mPreloadCompleted; }

    // The device's back button does nothing before the player has unlocked it.
    bool CanUseDeviceBackButton() const { return DeviceBackButtonEnabled && sIsCanUseDeviceBackButton; }
    static void UnlockDeviceBackButton() { sIsCanUseDeviceBackButton = true; }
    virtual void OnClickDeviceBackButton();

    virtual void Hide();
    virtual void SetData(std::any) {}
    void SetCovered(bool covered);  // it steps aside for another, and is still shown
    bool IsCovered() const { return IsLoaded() && !mComponent->Visible(); }

    // While a full-screen window is shown, the main camera draws nothing.
    static void SetMainCameraCullingMaskEnable(bool enabled);

    bool IsActiveInHierarchy() const override { return VisibleInHierarchy(); }
    bool ShouldDestroyOnHide() const override { return mShouldDestroyOnHide; }
    std::string GetProxyName() const override;  // UIMailWindow has a MailWindowProxy

    bool IsFullScreen = false;
    bool IsBlurred = false;  // it stands on a blurred picture of what was there before
    bool IsNeedPreload = false;
    bool DeviceBackButtonEnabled = true;
    bool EnableTrackEvent = true;  // the lobby server hears when it opens and closes
    bool IsOverlay = false;        // it lies over the screens of the lobby, but is none: back and jumps leave it alone

protected:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void DestroyOnHide() override;
    void PlayFadeOutAnimation(Callback<void()> callback) override;
    bool IsUnseen() const override;  // behind a full-screen one, as a battle's result behind the chat
    void SetPreloadComplete();
    void HideOnClick(std::initializer_list<ui::Object*> objects);  // the veil, the close button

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
    int64_t mShowTime = 0;  // the server's UTC second
    bool mPreloadCompleted = false;
    bool mCoversScene = false;
};

template <class Layout, class Base = UIWindow>
using WindowOf = ViewOf<Layout, Base>;
