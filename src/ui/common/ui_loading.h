// The busy indicator: it covers everything and takes all touches while somebody waits for a server.
//
//     UILoading::Show();
//     mService->Request(…);   // and in the handler of the answer, good or bad:
//     UILoading::Hide();
//
// It goes when all who raised it have lowered it, or by itself after a minute. In a task, a BusyIndicator does both.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_Loading;
}

struct UILoading {
    static constexpr float DEFAULT_DURATION = 60;  // seconds

    static void Show(const std::string& text = "");
    static void ShowLocId(const std::string& locId);
    static void ShowForUIOpen();  // its picture at once, not after half a second
    static void ShowEmptyUI();    // nothing is seen, but touches are blocked
    static void Hide();
    static bool IsShown();
};

class UILoadingWindow : public UIWindow {
public:
    explicit UILoadingWindow(std::string url);
    void SetTip(const std::string& text);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeInCompleted() override;
    void OnDestroy() override;
    void OnUpdate();

    common::UI_Component_Loading* mMain = nullptr;
    float mShownFor = 0;
    int mContentTimer = 0;
};

// Hides the indicator once it has faded in, unless somebody has raised it again by then.
class LoadingCommand : public GameCommand {
public:
    static constexpr const char* HIDE = "LoadingCommander_Hide";
    void Execute(const Notification& notification) override;
};

struct BusyIndicator {
    BusyIndicator() { UILoading::Show(); }
    BusyIndicator(const BusyIndicator&) = delete;
    ~BusyIndicator() { UILoading::Hide(); }
};
