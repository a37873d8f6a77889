// The busy indicator: it covers the screen and blocks touches while the game waits for a server. It disappears when
// every Show or wait has ended. AskServer (ask_server.h) handles this for a request, and a BusyIndicator for any other
// wait in a task. These waits have no timeout, but after a minute the player can choose to log in again. Calls of Show
// time out after a minute.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_Component_Loading;
}

struct UILoading {
    static constexpr float DEFAULT_DURATION = 60;  // seconds

    static void Show(const std::string& text = "");
    static void ShowLocId(const std::string& locId);
    static void ShowForUIOpen();  // shows the picture immediately instead of after half a second
    static void ShowEmptyUI();    // blocks touches invisibly
    static void Hide();
    static void HideWhenReady();  // after the fade-in, unless it is shown again by then
    static bool IsShown();

    // Waits are identified by their owner's address. Logout ends them all, because nobody needs the answers any more.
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
        std::string button;  // the name of the button at this position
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
