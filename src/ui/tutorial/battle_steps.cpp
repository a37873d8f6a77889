#include "ui/tutorial/battle_steps.h"

#include "battle/data/local_level_configs.h"
#include "services/battle/battle_info_manager.h"
#include "ui/tutorial/tutorial_manager.h"

void TutorialBattleStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const auto begin = Guard(this, [this](TutorialModeConfigAsset* battle) {
        if (!battle) return TutorialManager::Instance().DropTutorial();
        BattleInfoManager::Instance().StartTutorialBattle(std::make_shared<TutorialModeConfigAsset>(*battle));
        mAssetLoadKit.Release();
    });
    mAssetLoadKit.LoadAsync<TutorialModeConfigAsset>(mConfig.TutorialBattleConfigPath, begin);
}

void TutorialPveBattleStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    End();
}

void TutorialEnterMiniGameStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // TODO(UIMiniGameMapWindow): show it through its layer's back stack; then hide it and show
    // UIMiniGameShooterBattleWindow. When that is shown: End on its OnBattleSceneLoaded; set MiniGameInfoCfgId,
    // LevelIndex (the row's relate_id), OnCloseListener (the map is visible again), OnShowRewardListener (ShowRewards
    // of the row's reward), and TrackClientMiniGameStart. Without the row only the first.
    End();
}
