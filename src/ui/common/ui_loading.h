// The busy indicator: it covers everything and takes all touches while somebody waits for a server.
// It goes when all who raised it have lowered it. AskServer (ask_server.h) does both for a request, a BusyIndicator for
// any other wait of a task. What they wait for is not given up: after a minute the player is offered a new login.
// What Show has raised goes by itself after a minute.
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
    static void HideWhenReady();  // once it has faded in, unless it is raised again by then
    static bool IsShown();

    // Who waits is known by his address. At logout all waits end: whatever comes, nobody needs it any more.
    static void BeginWait(const void* who);
    static void EndWait(const void* who);
    static void EndAllWaits();
};

class UILoadingWindow : public WindowOf<common::UI_Component_Loading> {
public:
    UILoadingWindow();
    void SetTip(const std::string& text);

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnFadeInCompleted() override;
    void OnDestroy() override;
    void OnUpdate();
    void ShowContent();
    void KeepTap(const ui::EventContext& context);
    void CountTapsSoon();
    void CountTaps();

    struct KeptTap {
        std::string button;  // the name of what lay there
        Vector2 position;
    };

    float mShownFor = 0;
    std::vector<KeptTap> mTaps;
    Vector2 mAskedAt{0, 0};
};

struct BusyIndicator {
    BusyIndicator() { UILoading::BeginWait(this); }
    BusyIndicator(const BusyIndicator&) = delete;
    ~BusyIndicator() { UILoading::EndWait(this); }
};
