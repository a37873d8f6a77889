#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/tutorial/tutorial_step_controller.h"

class UIMiniGameBattleWindowBase;
class UIWindow;

// Plays the scripted first battle, and ends with the script's last state.
class TutorialBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    AssetLoadKit mAssetLoadKit;
};

// A campaign battle that the player starts. The step should pause: the battle uses its script while it is the current
// one, and the result window continues the tutorial.
class TutorialPveBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Opens a level of the shooter over its map, and ends when it is loaded. A Battling step can then wait for the end of
// the game.
class TutorialEnterMiniGameStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    void EnterLevel(UIMiniGameBattleWindowBase& game, Ref<UIWindow> map);
};

// Waits for the end of the mini-game, whose window ends this step.
class TutorialBattlingStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
