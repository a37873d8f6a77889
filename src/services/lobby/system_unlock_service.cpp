/*
 * Records the systems that the server has unlocked for the player. The ids come with the login
 * answer and later in notices, and both go through UnlockSystem.
 */
#include "services/lobby/system_unlock_service.h"

#include "protocol/player/login.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "services/service_manager.h"

void SystemUnlockService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&SystemUnlockService::OnSystemUnlockIDNtfMsg);
}

void SystemUnlockService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    for (const int systemType : answer.sys_id()) UnlockSystem(systemType);
}

void SystemUnlockService::ClearOnLogout() { mUnlocked.reset(); }

void SystemUnlockService::OnSystemUnlockIDNtfMsg(const protocol::SystemUnlockIDNtfMsg& notice) {
    for (const int systemType : notice.sys_id()) UnlockSystem(systemType);
}

void SystemUnlockService::UnlockSystem(int systemType) {
    // An id outside the bitset is ignored, since set would throw for it.
    if (systemType < 0 || systemType >= protocol::SysMaxCount) return;
    // Set before the event, so that listeners asking IsSystemUnlocked already get true.
    mUnlocked.set(static_cast<size_t>(systemType));
    OnSystemFunctionUnlock.Raise(static_cast<protocol::SystemFunctionType>(systemType));
}

SERVICE(SystemUnlockService, 40)
