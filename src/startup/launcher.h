// Starts the game, and forwards the engine's updates, pauses and shutdown to it.
#pragma once

#include "base/task.h"
#include "engine/scene/mono_singleton.h"

class BDLauncher : public MonoSingleton<BDLauncher> {
public:
    void ReLaunch(Callback<void()> onLaunched = {});  // restarts the game with updated assets
    bool IsGameRunning() const { return mIsGameRunning; }

    void Update() override;
    void LateUpdate() override;
    void FixedUpdate() override;

private:
    void InitOnAwake() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

    Task<> LaunchWithNextFrame();
    Task<> Launch(Callback<void()> onLaunched = {});
    Task<bool> StartGame();
    Task<bool> LoadPatch();
    void Close();

    bool mIsGameRunning = false;
};
