#pragma once

#include <memory>
#include <optional>

#include "base/task.h"
#include "engine/ui/pinch.h"
#include "engine/ui/swipe.h"
#include "ui/framework/ui_navigation_window.h"
#include "ui/framework/window_scene.h"
#include "ui/siege/resource_bar.h"

class FleetSiegeMainUIController;
class FleetSiegeSceneController;

namespace siege {
class UI_Component_FleetSiege_Main;
}

struct UIFleetSiegeWindowParam {
    bool isOpponent = false;  // whether the opponent's side is shown first
    int towerCid = 0;         // tower to open when the map has loaded; 0 for none
    int slot = 0;
    bool showResult = false;
};

class UIFleetSiegeWindow : public NavigationWindowOf<siege::UI_Component_FleetSiege_Main>, public WindowWithScene {
public:
    UIFleetSiegeWindow();
    ~UIFleetSiegeWindow() override;

    // Opens the map, or tells the player why they cannot enter. By default, shows the opponent's side if the fleets are
    // already matched.
    static Task<> Show(std::optional<UIFleetSiegeWindowParam> param = {});
    static void GiveMusicBackToPort();

    std::string GetLoadSceneName() const override;
    void OnSceneLoaded(AdditiveSceneLoadTask* task) override;
    void SetData(std::any data) override;
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OpenAgain();
    Task<> Open(UIFleetSiegeWindowParam param);

    void OnClickFunc(const ui::EventContext& context);
    void OnDragStartFunc();
    void OnDragMoveFunc();
    void OnDragEndFunc() { mDragStartPos = {0, 0}; }
    void OnPinchMoveFunc();
    Vector2 UIVector2ToScreenVector2(const Vector2& point) const;  // returns pixels from the bottom left
    void ShowChatWindow();

    std::unique_ptr<ui::Swipe> mSwipeGesture;
    std::unique_ptr<ui::Pinch> mPinchGesture;
    Vector2 mDragStartPos{0, 0};
    bool mIsOpponentFirst = false;
    std::optional<Task<>> mOpening;
    std::optional<FleetSiegeResBarCrontroller> mResBar;
    std::unique_ptr<FleetSiegeMainUIController> mMainUIController;
    std::unique_ptr<FleetSiegeSceneController> mSceneController;
};
