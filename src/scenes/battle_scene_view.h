// A battle with its window. The port starts and updates it; only the tutorial's battle is a main scene.
#pragma once

#include "ui/framework/scene_view.h"

class UIBattleWindow;

class BattleSceneView : public SceneView {
public:
    static BattleSceneView* Running();         // null outside of battles
    ::UIBattleWindow* UIBattleWindow() const;  // null until it is shown

    void PveBattleLevelReplayStart();  // replays the latest battle of the BattleInfoManager in the current scene
    void PveReviveAndContinue();

    void Update() override;

private:
    void BeginInit() override;
    void BeginExit() override;

    Ref<::UIBattleWindow> mUIBattleWindow;
};
