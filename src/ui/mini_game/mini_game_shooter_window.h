/*
 * The shooter's version of the battle window: it overrides the shared steps of showing, loading,
 * ending and retrying, and keeps the handlers for the game's events private.
 */
#pragma once

#include "ui/mini_game/mini_game_battle_window.h"

class Camera;

namespace minigame {
class UI_MiniGame_Battle_Main;
}

class UIMiniGameShooterBattleWindow : public WindowOf<minigame::UI_MiniGame_Battle_Main, UIMiniGameBattleWindowBase> {
protected:
    void Init() override;
    void OnShow() override;
    void InitOnSceneLoaded() override;
    void ClearOnHide() override;
    void OnGameOver(bool isVictory) override;
    void OnClickRetry() override;

private:
    void ShowForesight(const Vector3& worldPosition, Camera* camera);
    void HideForesight();
    void OnLeftBulletCountChanged(int maxBullet, int bulletCount);
    void OnOutOfBullets();
    void OnClickClose() { OnWindowClose(); }
    void OnSkip() { OnClickSkip(); }
    // Names the base class to bypass the override of OnClickRetry. That override only adds
    // ShowButtons, and the reset button can be clicked only while the buttons are visible.
    void OnRetry() { UIMiniGameBattleWindowBase::OnClickRetry(); }
    void ShowButtons();
    void HideButtons();

    double mLastOutOfBulletWarningTime = -1;  // seconds since the scene was loaded
};
