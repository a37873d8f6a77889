/*
 * Runs the tutorial steps that lead into a battle or a mini-game. Each Start first passes the
 * completion callback to the base class and then does the step's own work. Where a step calls End,
 * it does so at once or when the game's scene has loaded. A battle asset or a map window that
 * cannot be had drops the tutorial.
 */
#include "ui/tutorial/battle_steps.h"

#include "battle/data/local_level_configs.h"
#include "config/mini_game_info_raw.h"
#include "services/analytics/lobby_events.h"
#include "services/battle/battle_info_manager.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/mini_game/mini_game_map_window.h"
#include "ui/mini_game/mini_game_shooter_window.h"
#include "ui/tutorial/tutorial_manager.h"

void TutorialBattleStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const auto begin = Guard(this, [this](TutorialModeConfigAsset* battle) {
        if (!battle) return TutorialManager::Instance().DropTutorial();
        // The battle gets its own copy of the asset, made before Release gives up the loaded one.
        BattleInfoManager::Instance().StartTutorialBattle(std::make_shared<TutorialModeConfigAsset>(*battle));
        mAssetLoadKit.Release();
    });
    mAssetLoadKit.LoadAsync<TutorialModeConfigAsset>(mConfig.TutorialBattleConfigPath, begin);
}

void TutorialPveBattleStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    // Nothing is awaited here, so the step ends within Start, once the base class has the
    // callback.
    End();
}

void TutorialEnterMiniGameStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    const auto onMap = Guard(this, [this](UIMiniGameMapWindow* map) {
        if (!map) return TutorialManager::Instance().DropTutorial();
        // The map is opened first and hidden behind the game, so that closing the game can lead
        // back to it.
        map->SetVisible(false);
        const auto onGame = Guard(
            this, [this, map = Ref<UIWindow>(map)](UIMiniGameShooterBattleWindow* game) { EnterLevel(*game, map); });
        UIWindowManager::Instance().ShowWindow<UIMiniGameShooterBattleWindow>(onGame);
    });
    UIWindowManager::Instance().NavToShowWindow<UIMiniGameMapWindow>(onMap);
}

void TutorialEnterMiniGameStepController::EnterLevel(UIMiniGameBattleWindowBase& game, Ref<UIWindow> map) {
    game.OnBattleSceneLoaded = Guard(this, &TutorialStepController::End);
    const mini_game_info_raw* level = mini_game_info_raw::GetData(mConfig.EnterMiniGame.GameInfoId);
    if (!level) return;
    game.MiniGameInfoCfgId = level->id;
    game.LevelIndex = level->relate_id;
    // The map has to reappear even if this step is gone by then, so the callback is not bound to
    // it. The Ref tells whether the map still exists.
    game.OnCloseListener = Unguarded([map] {
        if (map) map->SetVisible(true);
    });
    // Bound to the game rather than to the step, which already ends when the scene has loaded.
    game.OnShowRewardListener = Guard(&game, [&game, level] { game.ShowRewards(level->reward); });
    HotfixThinkingAnalyticsHelper::TrackClientMiniGameStart(level->id);
}

void TutorialBattlingStepController::Start(Callback<void()> onCompleted) {
    TutorialStepController::Start(std::move(onCompleted));
    UILoading::Hide();  // the busy indicator would block touches in the game
}
