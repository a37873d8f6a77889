// Base class of the mini-games' windows. It loads the level, shows the result, and reports it to the server. Callers
// set the public fields in the callback of ShowWindow.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"
#include "ui/framework/window_scene.h"
#include "ui/mini_game/mini_game_audio_manager.h"

class MiniGameService;
struct MiniGameConfigAsset;

namespace minigame {
class UI_MiniGameResult_Main;
}

class UIMiniGameBattleWindowBase : public UIWindow, public WindowWithScene {
public:
    using UIWindow::UIWindow;

    Callback<void()> OnBattleSceneLoaded;  // also called if the level failed to load
    Callback<void()> OnCloseListener;
    Callback<void()> OnShowRewardListener;  // called before the level's reward is claimed automatically
    int LevelIndex = 0;                     // index in the list of MiniGameLevelConfig
    bool IsTestMode = false;                // practice: nothing is reported to the server
    int MiniGameInfoCfgId = 0;

    std::string GetLoadSceneName() const override;
    void OnSceneLoaded(AdditiveSceneLoadTask* loadTask) override;
    void OnClickDeviceBackButton() override;

    void ShowRewards(int itemPackageId);

protected:
    void Init() override;
    void OnShow() override;
    void OnHide() override;

    // --- Overridden by the windows of the mini-games
    virtual void InitOnSceneLoaded();
    virtual void ClearOnHide();
    virtual void OnWindowClose();
    virtual void OnClickRetry();
    virtual void OnClickSkip();
    virtual void OnGameOver(bool isVictory);  // called by the game
    virtual Task<bool> LoadLevelPrefab();

    minigame::UI_MiniGameResult_Main* mMiniGameResultWindow = nullptr;  // set by Init of the derived window

private:
    Task<> LoadLevel();
    Task<bool> LoadGeneralRes(std::shared_ptr<MiniGameConfigAsset> config);
    Task<bool> LoadLevelRes(std::shared_ptr<MiniGameConfigAsset> config);
    Task<> EndGame(bool isVictory);
    void OnBattleWin();
    void OnBattleLose();
    Task<> ReportVictory();
    void ShowResultWindow();
    void ShowVictory();
    void ShowDefeat();
    static void CheckTutorialAfterEnd();

    MiniGameService* mMiniGameService = nullptr;
    MiniGameAudioManager mAudio;
    int mRetryCount = 0;
    double mBeginPlayTime = 0;
    bool mIsBattleEnd = false, mIsSkip = false, mIsVictory = false;
    bool mIsEnding = false;  // true between the end of the game and its result
};
