// Updates the bag of stackable items, and raises events for its changes.
#pragma once

#include "services/bag/universal_bag_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
class ItemChgNtfMsg;
class LastRefillTimeChgNtfMsg;
class MergeItemAckMsg;
class UseItemAckMsg;
enum ItemChgSource : int;
}  // namespace protocol

struct ItemChange {
    uint32_t cfgId;
    int change;  // as sent by the server; below 0 for spent items
    bool operator==(const ItemChange&) const = default;
};

class UniversalBagService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    UniversalBagData& Data() { return mUniversalBagData; }

    Event<const protocol::ItemChgNtfMsg&> onChangedItemRsp;
    Event<const protocol::ItemChgNtfMsg&, const std::vector<ItemChange>&> onChangedItemExRsp;

    Reply<protocol::UseItemAckMsg> SendItemUseReqMsg(int cfgId, int amount, protocol::ItemChgSource source);

    // consumeId: row id in the table item_merge_consume.
    Reply<protocol::MergeItemAckMsg> SendMergeItemReqMsg(int consumeId, int num);
    Event<const protocol::MergeItemAckMsg&> OnMergeItemAckMsgRsp;

    // Applies a change immediately, without a request to the server.
    void SendItemChangeLocalReq(int cfgId, int amount, protocol::ItemChgSource source);

protected:
    void RegisterResponseMessages() override;

private:
    void OnItemChangedRsp(const protocol::ItemChgNtfMsg& notice);
    void CheckRechargeBundleShopActivityTrigger(uint32_t cfgId, int change);
    void OnLastRefillTimeChgNtfMsg(const protocol::LastRefillTimeChgNtfMsg& notice);

    UniversalBagData mUniversalBagData;
};
