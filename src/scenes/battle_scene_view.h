// A battle with its window, on top of the port. Only the tutorial's battle is a main scene.
#pragma once

#include "ui/framework/scene_view.h"

class UIBattleWindow;

class BattleSceneView : public SceneView {
public:
    static BattleSceneView* Running();         // null outside of battles
    ::UIBattleWindow* UIBattleWindow() const;  // null until the window is shown

    void PveBattleLevelReplayStart();  // replays the latest battle
    void PveReviveAndContinue();

    void Update() override;

private:
    void BeginInit() override;
    void BeginExit() override;

    Ref<::UIBattleWindow> mUIBattleWindow;
};
