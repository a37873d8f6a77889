// The running game: its managers, driven in every frame and told of login, logout, pauses and the end.
#pragma once

#include "framework/manager_base.h"

class GameStart : public Singleton<GameStart>, public IPlayer {
public:
    void Launch();  // again after an update, on the same managers

    void Update();
    void LateUpdate();
    void FixedUpdate();
    void OnApplicationPause(bool paused);
    void OnApplicationQuit();
    void OnClose();

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool IsBackKeyPressed();  // counts once in half a second; asked once a frame

private:
    double mInterval = 0.5;  // seconds since a press of the back key that counted
};
