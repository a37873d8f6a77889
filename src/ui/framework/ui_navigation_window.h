// A window that is a page of its layer's back stack: it stays loaded when it hides, and leads back to the page before.
#pragma once

#include "ui/framework/ui_window.h"

struct BusyIndicator;

class UINavigationWindow : public UIWindow, public INavigationView {
public:
    explicit UINavigationWindow(std::string url) : UIWindow(std::move(url)) { mShouldDestroyOnHide = false; }

    std::string Name() const override { return mUrl; }
    const std::shared_ptr<bool>& PageLife() const override { return Life(); }

    virtual std::string BackPageUrl() const { return ""; }  // where Back leads; empty: to the page before
    virtual void Back();
    virtual void OnShowBackNavigationWindow(UINavigationWindow*) {}
    void OnClickDeviceBackButton() override;

    void NavBeginInit(std::any data, Callback<void()> callback) override;
    void NavBeginExit(Callback<void()> callback) override { TransitionHide(std::move(callback)); }
    void PreloadBeforeLastViewExit(std::any data, Callback<void()> callback) override;
    void PreloadBeforeViewInit(std::any, Callback<void()> callback) override { callback(); }

    bool IsBackToLastPage = false;  // whatever BackPageUrl says

protected:
    void OnLoaded() override { mComponent->SetVisible(false); }

private:
    std::shared_ptr<BusyIndicator> mPreloading;  // goes with the window, should it never get its data
};

template <class Layout>
using NavigationWindowOf = ViewOf<Layout, UINavigationWindow>;
