// Keeps the bag of everything that stacks up to date, and tells who shows some of it.
#pragma once

#include "services/bag/universal_bag_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
class ItemChgNtfMsg;
}

class UniversalBagService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override { onChangedItemRsp.Clear(); }

    UniversalBagData& Data() { return mUniversalBagData; }

    Event<const protocol::ItemChgNtfMsg&> onChangedItemRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void OnItemChangedRsp(const protocol::ItemChgNtfMsg& notice);
    void OnLastRefillTimeChgNtfMsg(const protocol::LastRefillTimeChgNtfMsg& notice);

    UniversalBagData mUniversalBagData;
};
