// A battle with its window. The port begins and drives it; only the tutorial's is a main scene of its own.
#pragma once

#include "ui/framework/scene_view.h"

class UIBattleWindow;

class BattleSceneView : public SceneView {
public:
    static BattleSceneView* Running();         // null outside of a battle
    ::UIBattleWindow* UIBattleWindow() const;  // null until it is shown

    void PveBattleLevelReplayStart();  // the latest battle of the BattleInfoManager, in the scene that is there
    void PveReviveAndContinue();

    void Update() override;

private:
    void BeginInit() override;
    void BeginExit() override;

    Ref<::UIBattleWindow> mUIBattleWindow;
};
