// The running game: its managers, driven in every frame and told of login, logout, pauses and the end.
#pragma once

#include <vector>

#include "framework/manager_base.h"

class HotfixGameStart : public Singleton<HotfixGameStart>, public IPlayer {
public:
    HotfixGameStart();

    void Start();  // again after an update

    void Update();
    void LateUpdate();
    void FixedUpdate();
    void InitOnLoadScene();
    void OnApplicationPause(bool paused);
    void OnApplicationQuit();
    void OnClose();

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool TakeBackKeyPress();  // true at most once in half a second; call it once a frame

private:
    void ReturnToLogin();

    std::vector<IMgr*> mMgrList;  // the managers that it drives
    double mInterval = 0.5;       // seconds since a press of the back key that counted
};
