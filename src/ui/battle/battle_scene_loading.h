// The loading screen for battles that are loaded as the main scene. Not used yet.
#pragma once

#include "ui/common/ui_scene_loading_window.h"

namespace battle {
class UI_BattleLoadingScene;
}

class UIBattleSceneLoading : public WindowOf<battle::UI_BattleLoadingScene>, public ISceneLoading {
public:
    UIBattleSceneLoading();
    void OnUpdateProgress(float progress) override;

private:
    void OnShow() override;
};
