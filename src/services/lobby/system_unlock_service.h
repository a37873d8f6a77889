/*
 * Answers whether a game system is unlocked and announces unlocks, with one bit per system type
 * that stays set until logout.
 */
#pragma once

#include <bitset>

#include "protocol/player/system_function.pb.h"
#include "services/lobby_session_service.h"

namespace protocol {
class SystemUnlockIDNtfMsg;
}

class SystemUnlockService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    bool IsSystemUnlocked(int systemType) const {
        /* The range test must come first, because operator[] of bitset does not check its index. */
        return systemType >= 0 && systemType < protocol::SysMaxCount && mUnlocked[static_cast<size_t>(systemType)];
    }

    /* Raised for systems that were already unlocked as well. */
    Event<protocol::SystemFunctionType> OnSystemFunctionUnlock;

protected:
    void RegisterResponseMessages() override;

private:
    void OnSystemUnlockIDNtfMsg(const protocol::SystemUnlockIDNtfMsg& notice);
    void UnlockSystem(int systemType);

    std::bitset<protocol::SysMaxCount> mUnlocked;
};
