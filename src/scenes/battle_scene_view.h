// The view of a battle. The battle's scene is loaded on top of the port, except in the tutorial, where it is the main
// scene.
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
