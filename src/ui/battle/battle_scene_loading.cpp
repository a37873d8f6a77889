/*
 * Shows loading progress as a percentage and a bar, over a picture drawn at random each time the
 * window is shown.
 */
#include "ui/battle/battle_scene_loading.h"

#include "base/text.h"
#include "engine/random.h"
#include "framework/assets/asset_paths.h"
#include "ui/battle/UI_BattleLoadingScene.h"
#include "ui/framework/ui_window_manager.h"

UIBattleSceneLoading::UIBattleSceneLoading() { DeviceBackButtonEnabled = false; }

void UIBattleSceneLoading::OnShow() {
    UIWindow::OnShow();
    OnUpdateProgress(0);
    mMain->m_ImageLoader->SetUrl(
        fmt::format("{}loading_{}", GlobalDefine::UI_SCENE_LOADING_PATH, Random::Instance().Range(0, 3)));
}

// The progress is a fraction: 0.25 shows as "25%" and sets the bar to 25.
void UIBattleSceneLoading::OnUpdateProgress(float progress) {
    mMain->m_datatext->SetText(Format("{0:0%}", progress));
    mMain->m_Loadingbar->SetValue(progress * 100);
}

WINDOW(UIBattleSceneLoading, .layer = UILayerOrder::LOADING)
