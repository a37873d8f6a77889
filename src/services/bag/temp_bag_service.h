// The temporary bag: rewards that did not fit wait there until the player takes or sells them, or their time is over.
#pragma once

#include <vector>

#include "items/item_list.h"
#include "protocol/item/temporary_bag.pb.h"
#include "services/lobby_session_service.h"

namespace protocol {
enum ITEM_TYPE : int;
}

struct TempBagData {
    protocol::TempBagInfo TempBagInfo;      // with those that have expired, until the server deletes them
    std::vector<int> NewTempBagItemIdList;  // not yet looked at
};

bool IsExpired(const protocol::TempBagItem& entry);

class TempBagService : public LobbySessionService {
public:
    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;

    const TempBagData& Data() const { return mTempBagData; }
    Event<> OnUpdateTempBag;

    // What the entry held comes by the notices of the bag that it goes to.
    Reply<protocol::GetTempBagItemAckMsg> SendGetTempBagItemReqMsg(int id);
    Event<const protocol::GetTempBagItemAckMsg&> OnGetTempBagItemAckMsgRsp, OnAutoGetTempBagItemAckMsgRsp;
    Reply<protocol::TempBagSellItemAckMsg> SendTempBagSellItemReqMsg(int id);
    Event<const protocol::TempBagSellItemAckMsg&, const CommonItemList&> OnTempBagSellItemAckMsgRsp;  // what is sold
    void AutoSellCrewsInTempBag(const std::vector<uint32_t>& ids);  // those that a series of battles is to sell
    void RemoveBagItem(uint32_t id);

    bool IsHasNewTempBagItem() const { return !mTempBagData.NewTempBagItemIdList.empty(); }
    bool IsNewTempBagItem(int id) const;
    void ClearNewTempBagItemList() { mTempBagData.NewTempBagItemIdList.clear(); }

    // Entries that have expired do not count. Of several, the one that expires first; it holds until the next change.
    bool IsBagFull() const;
    bool IsExistItemByItemType(protocol::ITEM_TYPE itemType) const;
    const protocol::TempBagItem* GetBagItemByBagCfgId(int bagCfgId) const;
    const protocol::TempBagItem* GetBagItemByItemID(int itemId) const;

    CommonItemList GetItemsByTemBagId(uint32_t id) const;  // to show what an entry holds

    // Takes an entry that gives this energy; false when there is none. Silence reaches the callback as RcErr.
    using UsedCallback = Callback<void(const protocol::GetTempBagItemAckMsg&)>;
    bool TryAutoUseEnergyRefillItem(int energyItemId, UsedCallback usedCallback = {});

    // The key of a text when further ships or crews would find no place at all, else null. ui/bag/temp_bag_warning.h
    // shows it.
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
