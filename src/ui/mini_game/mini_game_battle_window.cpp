/*
 * Runs a mini-game battle from loading its level to showing and reporting its result.
 * OnSceneLoaded starts LoadLevel, which loads the shared and level assets behind a cover and then
 * starts the audio. The game reports its end to OnGameOver; after a pause EndGame shows victory or
 * defeat, from where the player closes, skips or retries. mIsEnding marks the pause and
 * mIsBattleEnd the shown result, and together they keep one game from ending twice.
 */
#include "ui/mini_game/mini_game_battle_window.h"

#include "base/trimmed.h"
#include "config/mini_game_info_raw.h"
#include "framework/assets/asset_paths.h"
#include "scenes/mini_game/mini_game_config.h"
#include "scenes/mini_game/mini_game_play_manager.h"
#include "services/analytics/lobby_events.h"
#include "services/mini_game/mini_game_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"
#include "ui/common/loading/background_scene_cover.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/mini_game/mini_game_manager.h"
#include "ui/mini_game/reward_items.h"
#include "ui/minigame/UI_MiniGameResult_Main.h"
#include "ui/tutorial/tutorial_controller.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr float kSecondsToResult = 1.5f;

// The loader exists once MiniGameManager::Initialize has run, which OnSceneLoaded does before it
// starts LoadLevel.
AssetLoadKit& Loader() { return *MiniGameManager::Instance().MiniGameResLoader; }

auto LoadObject(const std::string& path) {
    // The lambda refers to the caller's string, which must live until the load is awaited; the
    // loaders below keep it in their shared config.
    return WaitFor<SceneObject*>([&path](auto done) { Loader().LoadGameObject(GetPathWithoutExt(path), done); });
}

}  // namespace

void UIMiniGameBattleWindowBase::Init() {
    UIWindow::Init();
    mMiniGameService = &Service<MiniGameService>();
}

void UIMiniGameBattleWindowBase::OnShow() {
    UIWindow::OnShow();
    // Drops the listeners of an earlier opening, so values set before OnShow are lost.
    OnCloseListener = OnShowRewardListener = OnBattleSceneLoaded = {};
    mIsBattleEnd = mIsSkip = mIsVictory = mIsEnding = false;
    mMiniGameResultWindow->SetVisible(false);
    mRetryCount = 0;
    mBeginPlayTime = Clock::Instance().real.Now();
}

void UIMiniGameBattleWindowBase::OnHide() {
    ClearOnHide();
    UIWindow::OnHide();
}

void UIMiniGameBattleWindowBase::ClearOnHide() {
    // IsTestMode falls back to a real game here, so an opener that wants practice has to set it
    // again.
    mIsBattleEnd = IsTestMode = false;
    mMiniGameResultWindow->SetVisible(false);
    mAudio.Dispose();
}

// --- The level

std::string UIMiniGameBattleWindowBase::GetLoadSceneName() const { return GlobalDefine::MINIGAME_BATTLE_SCENE; }

void UIMiniGameBattleWindowBase::OnSceneLoaded(AdditiveSceneLoadTask* loadTask) {
    MiniGameManager::Instance().Initialize();
    if (loadTask) LoadLevel();
    // The scene failed to load. Close the window in the next frame, when its opener has set OnCloseListener.
    else After(0, &UIMiniGameBattleWindowBase::OnWindowClose);
}

Task<> UIMiniGameBattleWindowBase::LoadLevel() {
    UIWindowManager& windows = UIWindowManager::Instance();
    const Ref<UIShipBackgroundSceneLoadingWindow> cover = co_await WaitFor<UIShipBackgroundSceneLoadingWindow*>(
        [&windows](auto done) { windows.ShowWindow<UIShipBackgroundSceneLoadingWindow>(done); });
    if (cover) cover->KillFadeOut();
    // A failed load is only logged. The steps below still run, so the cover goes away and the
    // opener gets its callback.
    if (!co_await LoadLevelPrefab()) LogError("The level {} of the mini-game is not complete", LevelIndex);
    InitOnSceneLoaded();
    OnBattleSceneLoaded();
    if (cover) cover->TransitionHide();
}

Task<bool> UIMiniGameBattleWindowBase::LoadLevelPrefab() {
    const std::string path = std::string(GlobalDefine::MINI_GAME_CONFIG_PATH) + "MiniGameLevelConfig.asset";
    auto* loaded = co_await WaitFor<MiniGameConfigAsset*>(
        [&path](auto done) { Loader().LoadAsync<MiniGameConfigAsset>(path, done); });
    if (!loaded) co_return false;
    // Shared ownership keeps the resource paths valid while both loaders are suspended.
    const auto config = std::make_shared<MiniGameConfigAsset>(*loaded);
    if (!co_await LoadGeneralRes(config)) co_return false;
    // Set before the level loads, so that its game has a receiver as soon as it can end.
    MiniGamePlayManager::Instance().OnGameOverListener = Guard(this, &UIMiniGameBattleWindowBase::OnGameOver);
    co_return co_await LoadLevelRes(config);
}

Task<bool> UIMiniGameBattleWindowBase::LoadGeneralRes(std::shared_ptr<MiniGameConfigAsset> config) {
    // The results are not checked, so a missing general asset does not stop the level.
    for (const MiniGameResource& resource : config->GeneralResList)
        if (!IsBlank(resource.ResPath)) co_await LoadObject(resource.ResPath);
    co_return true;
}

Task<bool> UIMiniGameBattleWindowBase::LoadLevelRes(std::shared_ptr<MiniGameConfigAsset> config) {
    if (LevelIndex < 0 || LevelIndex >= std::ssize(config->LevelResList)) co_return false;
    co_return co_await LoadObject(config->LevelResList[LevelIndex].ResPath) != nullptr;
}

void UIMiniGameBattleWindowBase::InitOnSceneLoaded() { mAudio.Initialize(Loader()); }

// --- End of a game

void UIMiniGameBattleWindowBase::OnGameOver(bool isVictory) {
    // The first result counts; later calls during the pause or the result screen are dropped.
    if (mIsBattleEnd || std::exchange(mIsEnding, true)) return;
    // Stored before the pause, because OnWindowClose needs it to report a win that is closed
    // early.
    mIsVictory = isVictory;
    EndGame(isVictory);
}

Task<> UIMiniGameBattleWindowBase::EndGame(bool isVictory) {
    // Remembers which attempt this is: if the count was 0 here and is 1 after the pause, the
    // result belongs to the abandoned game.
    const int retries = mRetryCount;
    co_await Seconds(kSecondsToResult);
    if (retries != mRetryCount) co_return;  // the player has restarted the game meanwhile
    mIsEnding = false;
    if (isVictory) OnBattleWin();
    else OnBattleLose();
}

void UIMiniGameBattleWindowBase::OnBattleWin() {
    // A skip during the pause gets here before EndGame does, and the second call must not report
    // again.
    if (std::exchange(mIsBattleEnd, true)) return;
    mIsVictory = true;
    mAudio.OnBattleEnd(true);
    mMiniGameResultWindow->m_c1->SetSelectedIndex(0);
    mMiniGameResultWindow->m_RewardsGroup->SetVisible(false);
    if (!IsTestMode) ReportVictory();
    ShowResultWindow();
}

void UIMiniGameBattleWindowBase::OnBattleLose() {
    if (std::exchange(mIsBattleEnd, true)) return;
    mIsVictory = false;
    mAudio.OnBattleEnd(false);
    ShowResultWindow();
}

Task<> UIMiniGameBattleWindowBase::ReportVictory() {
    const auto& games = mMiniGameService->MiniGameInfo();
    const auto* level =
        games ? mini_game_info_raw::GetData(static_cast<int>(games->campaign().campaign_id())) : nullptr;
    const bool claims = level && level->auto_claim_reward;
    mMiniGameResultWindow->m_RewardsGroup->SetVisible(claims);
    // The answer is not evaluated, so the automatic claim follows even after a refusal, which is
    // then not shown.
    co_await AskServer(mMiniGameService->SendFinishCurrentLevelReq(),
                       claims ? OnRefusal::Ignore : OnRefusal::ShowError);
    CheckTutorialAfterEnd();
    mMiniGameResultWindow->m_c1->SetSelectedIndex(claims);
    if (!claims) co_return;
    OnShowRewardListener();
    HotfixThinkingAnalyticsHelper::TrackClientTakeMiniGameLevelReward(MiniGameInfoCfgId);
    co_await AskServer(mMiniGameService->SendTakeCurrentLevelRewardReq());
}

// --- Result

void UIMiniGameBattleWindowBase::ShowResultWindow() {
    mMiniGameResultWindow->m_IsFailed->SetSelectedIndex(!mIsVictory);
    mMiniGameResultWindow->m_CloseTips->SetVisible(false);
    mMiniGameResultWindow->SetVisible(true);
    if (mIsVictory) ShowVictory();
    else ShowDefeat();
}

void UIMiniGameBattleWindowBase::ShowVictory() {
    mMiniGameResultWindow->m_Victory->Play(Guard(this, [this] {
        mMiniGameResultWindow->m_CloseTips->SetVisible(true);
        mMiniGameResultWindow->onClick.Add(this, [this] {
            // The handler removes itself, so that one victory closes the window once and the next
            // game starts without it.
            mMiniGameResultWindow->onClick.Remove(this);
            mMiniGameResultWindow->SetVisible(false);
            OnWindowClose();
        });
    }));
}

void UIMiniGameBattleWindowBase::ShowDefeat() {
    // OnBattleWin and OnClickRetry return at once while mIsBattleEnd is set, so both buttons have
    // to clear it first.
    const auto goOn = [this] {
        mMiniGameResultWindow->SetVisible(false);
        mIsBattleEnd = false;
    };
    mMiniGameResultWindow->m_Defeat->Play();
    mMiniGameResultWindow->m_SkipBtn->onClick.Add(this, [this, goOn] {
        goOn();
        OnBattleWin();
    });
    mMiniGameResultWindow->m_ResetBtn->onClick.Add(this, [this, goOn] {
        goOn();
        OnClickRetry();
    });
}

void UIMiniGameBattleWindowBase::ShowRewards(int itemPackageId) {
    FillRewardsOfPackage(*mMiniGameResultWindow->m_RewardList, itemPackageId, false);
}

// --- Buttons

void UIMiniGameBattleWindowBase::OnClickRetry() {
    if (mIsBattleEnd) return;
    ++mRetryCount;
    mIsEnding = mIsVictory = false;
    MiniGamePlayManager::Instance().ResetGame();
    mAudio.OnGameRestart();
}

void UIMiniGameBattleWindowBase::OnClickSkip() {
    if (mIsBattleEnd) return;
    mIsSkip = true;
    OnBattleWin();
}

void UIMiniGameBattleWindowBase::OnClickDeviceBackButton() {
    if (CanUseDeviceBackButton()) OnWindowClose();
}

void UIMiniGameBattleWindowBase::OnWindowClose() {
    if (!Visible()) return;
    if (mIsEnding && mIsVictory && !IsTestMode)
        // Report the victory now, because the window closes before OnBattleWin can do it.
        AskServer(mMiniGameService->SendFinishCurrentLevelReq());
    // A copy, since showing the window again clears the member. It is called after Hide, so the
    // opener can show its own window with this one gone.
    const Callback<void()> onClose = OnCloseListener;
    const double seconds = Clock::Instance().real.Now() - mBeginPlayTime;
    Hide();
    onClose();
    CheckTutorialAfterEnd();
    HotfixThinkingAnalyticsHelper::TrackClientMiniGameEnd(MiniGameInfoCfgId, mIsSkip, mIsVictory, mRetryCount,
                                                          static_cast<float>(seconds));
}

void UIMiniGameBattleWindowBase::CheckTutorialAfterEnd() {
    TutorialManager& tutorials = TutorialManager::Instance();
    TutorialController* playing = tutorials.CurrentTutorialController();
    TutorialStepController* step = playing ? playing->GetCurrentStepController() : nullptr;
    if (!step) return;
    // A step that waits for the battle ends with it; another kind of step is given the chance to
    // continue.
    if (step->Config().StepType == EStepType::Battling) step->End();
    else tutorials.TryContinuePlayStep();
}
