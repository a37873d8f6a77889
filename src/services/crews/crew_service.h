// The player's crews and accessories, in the bag and on ships. Only notifications from the server move them.
#pragma once

#include "items/crew_service_data.h"
#include "services/lobby_session_service.h"

namespace protocol {
enum ItemChgSource : int;
class ChangeEquipShipCrewAckMsg;
class CrewEnchantAckMsg;
class CrewEnchantSellAckMsg;
class CrewEnchantSellReqMsg;
class CrewLvUpAckMsg;
class CrewLvUpFailAckMsg;
class CrewQuickLvUpAckMsg;
class CrewSellAckMsg;
class EquipShipCrewAckMsg;
class ExchangeEquipShipCrewAckMsg;
class OnekeyUnequipShipCrewAckMsg;
class RemoveCrewNtfMsg;
class RemoveShipCrewNtfMsg;
class UnequipShipCrewAckMsg;
class UpdateCrewNtfMsg;
class UpdateShipCrewNtfMsg;
}  // namespace protocol

class CrewService : public LobbySessionService {
public:
    using Crew = std::shared_ptr<CrewItemData>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- In the bag
    Crew GetBagCrew(uint64_t crewId) const;  // null if the crew is not in the bag
    CrewList GetBagCrews() const;
    int CountInBag(bool isAccessory) const;
    int GetCrewBagMapCount() const { return static_cast<int>(mData.CrewBagMap.size()); }
    int FreePlaces(bool forAccessories) const;
    bool IsCrewBagFull() const { return FreePlaces(false) == 0; }
    bool IsAccessoryBagFull() const { return FreePlaces(true) == 0; }
    Event<const Crew&> OnUpdateCrewNtfMsgRsp;
    Event<bool> OnRemoveCrewNtfMsgRsp;  // passes true for an accessory, false for a crew

    // Whether the crew was received since the login, and the player has not looked at it.
    bool IsNewCrew(uint64_t crewId) const;
    bool HasNewCrew(bool isAccessory) const;
    void ReadNewCrew(uint64_t crewId) { std::erase(mData.NewReceivedCrews, crewId); }
    void ReadAllCrews() { mData.NewReceivedCrews.clear(); }

    // --- On the ships
    const CrewList* GetShipCrews(uint64_t shipId) const;  // null if the ship has had no crews since the login
    const std::map<uint64_t, CrewList>& GetShipCrews() const { return mData.ShipCrewMap; }
    std::vector<uint64_t> GetCrewShips() const;
    Crew GetShipSlotCrew(uint64_t shipId, int slot) const;
    uint64_t GetCrewShip(uint64_t crewId) const;  // 0 if the crew is on no ship
    // Returns null if no crew on a ship was updated since the last level-up request.
    const Crew& LastUpdateShipCrew() const { return mData.LastUpdateShipCrew; }
    Event<const Crew&> OnUpdateShipCrewNtfMsgRsp;
    Event<const protocol::RemoveShipCrewNtfMsg&> OnRemoveShipCrewNtfMsgRsp;

    Reply<protocol::EquipShipCrewAckMsg> SendEquipShipCrewReqMsg(uint64_t shipId, int slot, uint64_t bagCrewId);
    Reply<protocol::ChangeEquipShipCrewAckMsg> SendChangeEquipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                             uint64_t shipCrewId, uint64_t bagCrewId);
    Reply<protocol::UnequipShipCrewAckMsg> SendUnequipShipCrewReqMsg(uint64_t shipId, int slot, uint64_t shipCrewId);
    Reply<protocol::OnekeyUnequipShipCrewAckMsg> SendOnekeyUnequipShipCrewReqMsg(uint64_t shipId);
    Reply<protocol::ExchangeEquipShipCrewAckMsg> SendExchangeEquipShipCrewReqMsg(uint64_t shipId, int slot,
                                                                                 uint64_t shipCrewId,
                                                                                 uint64_t dstShipId,
                                                                                 uint64_t dstShipCrewId);
    Event<const protocol::EquipShipCrewAckMsg&> OnEquipShipCrewAckMsgRsp;
    Event<const protocol::ChangeEquipShipCrewAckMsg&> OnChangeEquipShipCrewAckMsgRsp;
    Event<const protocol::UnequipShipCrewAckMsg&> OnUnequipShipCrewAckMsgRsp;
    Event<const protocol::OnekeyUnequipShipCrewAckMsg&> OnOnekeyUnequipShipCrewAckMsgRsp;
    Event<const protocol::ExchangeEquipShipCrewAckMsg&> OnExchangeEquipShipCrewAckMsgRsp;

    // --- Levels. The ship is 0 for a crew in the bag.
    Reply<protocol::CrewLvUpAckMsg> SendCrewLvUpReqMsg(uint64_t crewId, uint64_t shipId);
    Reply<protocol::CrewQuickLvUpAckMsg> SendCrewQuickLvUpReqMsg(uint64_t crewId, uint64_t shipId, int targetLevel);
    Reply<protocol::CrewLvUpFailAckMsg> SendCrewLvUpFailReqMsg(int lv, int failedTimes, int star, bool isCrew,
                                                               int crewCfgId);
    Event<const protocol::CrewLvUpAckMsg&> OnCrewLvUpAckMsgRsp;
    Event<const protocol::CrewQuickLvUpAckMsg&> OnCrewQuickLvUpAckMsgRsp;
    Event<const protocol::CrewLvUpFailAckMsg&> OnCrewLvUpFailAckMsgRsp;
    // lv: the level to reach. Returns null if the server has sent no record for it.
    const protocol::CrewLvUpFailInfo* GetLvFailInfo(int lv) const;

    // Deducts the items for level-up attempts locally, before the server does.
    void ChargeAttempts(int itemId, int amount, protocol::ItemChgSource source);
    void ReturnChargeOfAttempts();

    bool IsCrewQuickLvUpUnlocked() const;
    bool CrewQuickLvUpSelection() const;  // whether the player has chosen quick level-ups; stored on the device
    void SetCrewQuickLvUpSelection(bool isSelected);

    // --- Selling and enchanting
    Reply<protocol::CrewSellAckMsg> SendCrewSellReqMsg(const CrewList& crews, bool isCrew, bool isAuto);
    Reply<protocol::CrewSellAckMsg> SendCrewSellReqMsg(const std::vector<protocol::CrewInfo>& crews, bool isCrew,
                                                       bool isAuto);
    // The bool is true if accessories were sold, and false for crews.
    Event<const protocol::CrewSellAckMsg&, bool> OnCrewSellAckMsgRsp;
    Reply<protocol::CrewEnchantAckMsg> SendCrewEnchantReqMsg(uint32_t crewId, uint32_t enchantItemId, uint32_t shipId);
    Event<const protocol::CrewEnchantAckMsg&> OnCrewEnchantAckMsgRsp;
    // Sends nothing if the request's list is empty.
    Reply<protocol::CrewEnchantSellAckMsg> SendCrewEnchantSellReqMsg(protocol::CrewEnchantSellReqMsg request);
    Event<const protocol::CrewEnchantSellAckMsg&> OnCrewEnchantSellAckMsgRsp;

protected:
    void RegisterResponseMessages() override;

private:
    void InitCrewBag(const protocol::CrewBag& bag);
    void InitCrewShipInfos(const protocol::CrewShipInfos& infos);
    Crew AddShipCrew(uint64_t shipId, const protocol::CrewInfo& info);
    bool RemoveFromBag(const google::protobuf::RepeatedField<uint32_t>& crewIds);
    void UpdateCrewLvFailInfo(const protocol::CrewLvUpFailInfo& info);
    template <class Answer>
    void TakeLevelUp(const Answer& answer);

    void OnUpdateCrewNtfMsg(const protocol::UpdateCrewNtfMsg& notice);
    void OnRemoveCrewNtfMsg(const protocol::RemoveCrewNtfMsg& notice);
    void OnUpdateShipCrewNtfMsg(const protocol::UpdateShipCrewNtfMsg& notice);
    void OnRemoveShipCrewNtfMsg(const protocol::RemoveShipCrewNtfMsg& notice);
    void OnCrewLvUpAckMsg(const protocol::CrewLvUpAckMsg& answer);
    void OnCrewQuickLvUpAckMsg(const protocol::CrewQuickLvUpAckMsg& answer);
    void OnCrewLvUpFailAckMsg(const protocol::CrewLvUpFailAckMsg& answer);
    void OnCrewSellAckMsg(const protocol::CrewSellAckMsg& answer);

    struct Charge {
        int itemId = 0, amount = 0;
        int64_t left = 0;
    };

    CrewServiceData mData;
    Charge mCharge;
    uint64_t mPlayerId = 0;
};
