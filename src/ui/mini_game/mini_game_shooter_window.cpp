/*
 * Adds the crosshair and the bullet counter of the shooter game to the shared battle window.
 * Button handlers are attached once in Init, while the game's events are attached when its scene
 * has loaded and removed when the window is cleared on hide. From then on the game drives the
 * display: its events move or hide the crosshair, update the counter and ask for the warning about
 * missing bullets. The skip and reset buttons are visible during play, disappear when the game is
 * over and return on a retry.
 */
#include "ui/mini_game/mini_game_shooter_window.h"

#include "engine/scene/scenes.h"
#include "scenes/mini_game/shooter_game_manager.h"
#include "ui/common/toast.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/framework/world_to_ui.h"
#include "ui/minigame/UI_MiniGame_Battle_Main.h"
#include "ui/tutorial/tutorial_manager.h"

namespace {

constexpr int kMostBullets = 10;
constexpr int kFewBullets = 2;         // the bullet counter blinks at this number or fewer
constexpr double kWarningSeconds = 1;  // minimum time between two warnings that no bullets are left

}  // namespace

void UIMiniGameShooterBattleWindow::Init() {
    UIMiniGameBattleWindowBase::Init();
    mMain->m_Button_MiniGame_Close->onClick.Add(this, &UIMiniGameShooterBattleWindow::OnClickClose);
    mMain->m_Button_MiniGame_Skip->onClick.Add(this, &UIMiniGameShooterBattleWindow::OnSkip);
    mMain->m_Button_MiniGameReset->onClick.Add(this, &UIMiniGameShooterBattleWindow::OnRetry);
    mMiniGameResultWindow = mMain->m_BattleResult;
    // The counter stays hidden until the first OnLeftBulletCountChanged, because no bullet numbers
    // are known before it.
    mMain->m_BulletCount->SetVisible(false);
}

void UIMiniGameShooterBattleWindow::OnShow() {
    UIMiniGameBattleWindowBase::OnShow();
    HideForesight();
    // The bool serves as the index: 1 during a tutorial, otherwise 0.
    mMain->m_c1->SetSelectedIndex(TutorialManager::Instance().IsPlayingTutorial());
    mMain->m_BulletCount->SetVisible(false);
    // Lets the first warning through even at time 0, since 0 - (-1) is not below 1. It also drops
    // the time of an earlier show, which could lie ahead of a clock that restarted with a new
    // scene.
    mLastOutOfBulletWarningTime = -kWarningSeconds;
    ShowButtons();
}

void UIMiniGameShooterBattleWindow::InitOnSceneLoaded() {
    UIMiniGameBattleWindowBase::InitOnSceneLoaded();
    auto* game = ShooterGameManager::Instance();
    if (!game) return;
    game->UpdateForeSightPosition.Add(this, &UIMiniGameShooterBattleWindow::ShowForesight);
    game->HideForeSight.Add(this, &UIMiniGameShooterBattleWindow::HideForesight);
    game->OnLeftBulletCountChanged.Add(this, &UIMiniGameShooterBattleWindow::OnLeftBulletCountChanged);
    game->OnOutOfBullets.Add(this, &UIMiniGameShooterBattleWindow::OnOutOfBullets);
}

void UIMiniGameShooterBattleWindow::ClearOnHide() {
    UIMiniGameBattleWindowBase::ClearOnHide();
    auto* game = ShooterGameManager::Instance();
    // The game may already be gone when the window hides, and then there is nothing to detach
    // from.
    if (!game) return;
    game->UpdateForeSightPosition.Remove(this);
    game->HideForeSight.Remove(this);
    game->OnLeftBulletCountChanged.Remove(this);
    game->OnOutOfBullets.Remove(this);
}

void UIMiniGameShooterBattleWindow::OnGameOver(bool isVictory) {
    UIMiniGameBattleWindowBase::OnGameOver(isVictory);
    HideButtons();
}

void UIMiniGameShooterBattleWindow::OnClickRetry() {
    UIMiniGameBattleWindowBase::OnClickRetry();
    ShowButtons();
}

void UIMiniGameShooterBattleWindow::ShowButtons() {
    mMain->m_Button_MiniGame_Skip->SetVisible(true);
    mMain->m_Button_MiniGameReset->SetVisible(true);
}

void UIMiniGameShooterBattleWindow::HideButtons() {
    mMain->m_Button_MiniGame_Skip->SetVisible(false);
    mMain->m_Button_MiniGameReset->SetVisible(false);
}

// --- Crosshair

void UIMiniGameShooterBattleWindow::ShowForesight(const Vector3& worldPosition, Camera* camera) {
    mMain->m_Foresight->SetVisible(true);
    // Without a camera the point can't be projected, so the crosshair keeps its last position.
    if (!camera) return;
    const Vector2 place = Utils::WorldToUIPosition(*mMain, worldPosition, camera).position;
    mMain->m_Foresight->SetPosition(place.x, place.y);
}

void UIMiniGameShooterBattleWindow::HideForesight() { mMain->m_Foresight->SetVisible(false); }

// --- Bullets

void UIMiniGameShooterBattleWindow::OnLeftBulletCountChanged(int maxBullet, int bulletCount) {
    minigame::UI_BullletCount& counter = *mMain->m_BulletCount;
    // Keeps the index within 0 to 10: a count of 14 selects 10, and -1 selects 0.
    const int left = std::clamp(bulletCount, 0, kMostBullets);
    counter.SetVisible(true);
    // The lower bound is 1 here, so even a maximum of 0 selects index 1.
    counter.m_MaxBullet->SetSelectedIndex(std::clamp(maxBullet, 1, kMostBullets));
    counter.m_BulletCount->SetSelectedIndex(left);
    // With 3 bullets left the blinking stops; with 2, 1 or 0 it repeats until a later count is
    // above 2.
    if (left > kFewBullets) counter.m_OutOfBullet->Stop();
    else counter.m_OutOfBullet->Play(ui::Transition::kForever, 0);
}

void UIMiniGameShooterBattleWindow::OnOutOfBullets() {
    const double now = Scenes::Instance().secondsSinceLoad;
    // A warning at 5.0 s suppresses one at 5.4 s. The suppressed call doesn't store its time, so a
    // call at 6.0 s shows the warning again even if the player keeps firing.
    if (now - mLastOutOfBulletWarningTime < kWarningSeconds) return;
    mLastOutOfBulletWarningTime = now;
    UIToast::ShowLocId("LOC_MINIGAME_OUT_OF_BULLET", ToastMessageBoxType::Default, 1);
}

WINDOW(UIMiniGameShooterBattleWindow)
