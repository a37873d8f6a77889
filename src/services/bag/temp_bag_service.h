// Keeps rewards that did not fit into the bags, until the player takes or sells them, or they expire.
#pragma once

#include <vector>

#include "items/item_list.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/lobby_session_service.h"

namespace protocol {
enum ITEM_TYPE : int;
}

struct TempBagData {
    protocol::TempBagInfo TempBagInfo;      // includes expired entries until the server deletes them
    std::vector<int> NewTempBagItemIdList;  // entries that the player has not looked at yet
};

bool IsExpired(const protocol::TempBagItem& entry);

class TempBagService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    const TempBagData& Data() const { return mTempBagData; }
    Event<> OnUpdateTempBag;

    // Moves the entry's contents to the player's bags.
    Reply<protocol::GetTempBagItemAckMsg> SendGetTempBagItemReqMsg(int id);
    Event<const protocol::GetTempBagItemAckMsg&> OnGetTempBagItemAckMsgRsp, OnAutoGetTempBagItemAckMsgRsp;
    Reply<protocol::TempBagSellItemAckMsg> SendTempBagSellItemReqMsg(int id);
    Event<const protocol::TempBagSellItemAckMsg&, const CommonItemList&> OnTempBagSellItemAckMsgRsp;
    void AutoSellCrewsInTempBag(const std::vector<uint32_t>& ids);  // sells unwanted crews won in a series of battles
    void RemoveBagItem(uint32_t id);

    bool IsHasNewTempBagItem() const { return !mTempBagData.NewTempBagItemIdList.empty(); }
    bool IsNewTempBagItem(int id) const;
    void ClearNewTempBagItemList() { mTempBagData.NewTempBagItemIdList.clear(); }

    // The queries below ignore expired entries. Returned pointers are valid until the next change.
    bool IsBagFull() const;
    bool IsExistItemByItemType(protocol::ITEM_TYPE itemType) const;
    const protocol::TempBagItem* GetBagItemByBagCfgId(int bagCfgId) const;
    const protocol::TempBagItem* GetBagItemByItemID(int itemId) const;

    CommonItemList GetItemsByTemBagId(uint32_t id) const;

    using UsedCallback = Callback<void(const protocol::GetTempBagItemAckMsg&)>;
    // Uses an entry that contains this energy item. Returns false if there is none. If the server does not answer, the
    // callback gets RcErr.
    bool TryAutoUseEnergyRefillItem(int energyItemId, UsedCallback usedCallback = {});

    // Text key of a warning if there is no room for more ships or crews, else null.
    const char* WarningOfFullBags() const;

protected:
    void RegisterResponseMessages() override;

private:
    void OnGetTempBagItemAckMsg(const protocol::GetTempBagItemAckMsg& answer);
    void OnTempBagSellItemAckMsg(const protocol::TempBagSellItemAckMsg& answer);
    void OnAddTempBagItemsNtfMsg(const protocol::AddTempBagItemsNtfMsg& notice);
    void OnDeleteTempBagItemsNtfMsg(const protocol::DeleteTempBagItemsNtfMsg& notice);
    const protocol::TempBagItem* FindSupply(int energyItemId) const;
    Task<> AutoUse(int id, UsedCallback usedCallback);

    TempBagData mTempBagData;
};
