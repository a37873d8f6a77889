// The busy indicator covers the screen and blocks touches until every Show or wait has ended. AskServer (ask_server.h)
// uses it for requests; for any other wait in a task, create a BusyIndicator. After a minute, the indicator of Show
// disappears; a BusyIndicator offers a new login.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_Loading;
}

struct UILoading {
    static constexpr float DEFAULT_DURATION = 60;  // seconds

    static void Show(const std::string& text = "");
    static void ShowLocId(const std::string& locId);
    static void ShowForUIOpen();  // skips the usual delay of half a second
    static void ShowEmptyUI();    // blocks touches without showing anything
    static void Hide();
    static void HideWhenReady();  // hides the indicator unless something still waits
    static bool IsShown();

    // `who` identifies the wait. A logout ends all waits.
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
        std::string button;  // name of the tapped button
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
