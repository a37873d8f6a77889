// The steps of a tutorial that lead into a battle and wait for its end.
#pragma once

#include "framework/assets/asset_load_kit.h"
#include "ui/tutorial/tutorial_step_controller.h"

class UIMiniGameBattleWindowBase;
class UIWindow;

// The scripted battle of a newcomer. Its last state ends the step.
class TutorialBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    AssetLoadKit mAssetLoadKit;
};

// A battle of the campaign that the player starts himself. The step should pause: while it is the current one, the
// battle plays its script, and the result goes on from it.
class TutorialPveBattleStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};

// Into a level of the shooter, over its map. It ends when the level stands; a Battling step waits for the game's end.
class TutorialEnterMiniGameStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;

private:
    void EnterLevel(UIMiniGameBattleWindowBase& game, Ref<UIWindow> map);
};

// Waits for the end of the mini-game, whose window ends the step.
class TutorialBattlingStepController : public TutorialStepController {
public:
    void Start(Callback<void()> onCompleted) override;
};
