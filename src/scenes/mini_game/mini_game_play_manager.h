// Passes events between a mini-game and its window.
#pragma once

#include "engine/scene/mono_singleton.h"

class MiniGamePlayManager : public Singleton<MiniGamePlayManager> {
public:
    Callback<void(bool isVictory)> OnGameOverListener;
    Callback<void()> OnResetGameListener;

    void Initialize() { Dispose(); }
    void Dispose() {
        OnGameOverListener = {};
        OnResetGameListener = {};
    }

    void OnGameOver(bool isVictory) { OnGameOverListener(isVictory); }
    void ResetGame() { OnResetGameListener(); }
};

// Base class of the mini-games. Connects the game to its window through the MiniGamePlayManager.
template <class T>
class MiniGamePlay : public MonoSingleton<T> {
protected:
    void InitOnAwake() override {
        MiniGamePlayManager::Instance().Initialize();
        MiniGamePlayManager::Instance().OnResetGameListener = Guard(this, [this] { OnResetGame(); });
    }
    void ReleaseOnDestroy() override { MiniGamePlayManager::Instance().Dispose(); }

    virtual void OnGameOver(bool isVictory) { MiniGamePlayManager::Instance().OnGameOver(isVictory); }
    virtual void OnResetGame() {}
};
