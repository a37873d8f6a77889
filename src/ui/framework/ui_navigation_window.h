// A window that is a page in its layer's back stack and stays loaded while hidden.
#pragma once

#include "ui/framework/ui_window.h"

struct BusyIndicator;

class UINavigationWindow : public UIWindow, public INavigationView {
public:
    explicit UINavigationWindow(std::string url) : UIWindow(std::move(url)) { mShouldDestroyOnHide = false; }

    std::string Name() const override { return mUrl; }
    const std::shared_ptr<bool>& PageLife() const override { return Life(); }

    virtual std::string BackPageUrl() const { return ""; }  // empty for the previous page
    virtual void Back();
    virtual void OnShowBackNavigationWindow(UINavigationWindow*) {}
    void OnClickDeviceBackButton() override;

    void NavBeginInit(std::any data, Callback<void()> callback) override;
    void NavBeginExit(Callback<void()> callback) override { TransitionHide(std::move(callback)); }
    void PreloadBeforeLastViewExit(std::any data, Callback<void()> callback) override;
    void PreloadBeforeViewInit(std::any, Callback<void()> callback) override { callback(); }

    bool IsBackToLastPage = false;  // makes Back return to the previous window instead of BackPageUrl

protected:
    void OnLoaded() override { mComponent->SetVisible(false); }

private:
    std::shared_ptr<BusyIndicator> mPreloading;
};

template <class Layout>
using NavigationWindowOf = ViewOf<Layout, UINavigationWindow>;
