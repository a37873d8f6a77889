// The siege's map, with all that lies over it.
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
    bool isOpponent = false;  // whose towers come first
    int towerCid = 0;         // opened when the map is there; 0: none
    int slot = 0;             // of that tower
    bool showResult = false;  // without a tower: the season's result
};

class UIFleetSiegeWindow : public NavigationWindowOf<siege::UI_Component_FleetSiege_Main>, public WindowWithScene {
public:
    UIFleetSiegeWindow();
    ~UIFleetSiegeWindow() override;

    // Loads what the stage needs first, or tells why the player may not enter. Without a parameter the map begins with
    // the opponent once the fleets are matched.
    static Task<> Show(std::optional<UIFleetSiegeWindowParam> param = {});
    static void GiveMusicBackToPort();  // also when a banner has led away from the map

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
    Vector2 UIVector2ToScreenVector2(const Vector2& point) const;  // pixels from the bottom left
    void ShowChatWindow();

    std::unique_ptr<ui::Swipe> mSwipeGesture;
    std::unique_ptr<ui::Pinch> mPinchGesture;
    Vector2 mDragStartPos{0, 0};
    bool mIsOpponentFirst = false;
    std::optional<Task<>> mOpening;  // since it was shown with a parameter
    std::optional<FleetSiegeResBarCrontroller> mResBar;
    std::unique_ptr<FleetSiegeMainUIController> mMainUIController;
    std::unique_ptr<FleetSiegeSceneController> mSceneController;
};
