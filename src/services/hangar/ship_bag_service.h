// The player's ships and berths.
#pragma once

#include <span>

#include "items/ship_bag_data.h"
#include "items/ship_power_cache.h"
#include "services/hangar/ship_order.h"
#include "services/lobby_session_service.h"

namespace protocol {
class AddTujianShipNtfMsg;
class AwardExpGoldItemNtfMsg;
class CreateShipNtfMsg;
class SelectRookieShipAckMsg;
class ShipAscensionLvUpAckMsg;
class ShipBlessingAckMsg;
class ShipBlessingChangeAckMsg;
class ShipBlessingUpgradeAckMsg;
class ShipBuySlotAckMsg;
class ShipDoubleExpNtfMsg;
class ShipFragmentAckMsg;
class ShipInfoChgNtfMsg;
class ShipLvUpAckMsg;
class ShipOnekeyRankLvUpAckMsg;
class ShipRankLvUpAckMsg;
class ShipRemoveNtfMsg;
class ShipSkillUpdateNtfMsg;
class ShipSkillUpgradeAckMsg;
class UpdateShipNatureScrollsNtfMsg;
}  // namespace protocol

enum class ShipTagType { None, Favorite };

// A ship, or an amount of an item, that a level-up consumes.
struct ShipLvUpFood {
    std::shared_ptr<CommonItemData> Item;
    int LvUpWillConsumeAmount = 1;
};

class ShipBagService : public LobbySessionService {
public:
    using Ship = std::shared_ptr<ShipItemData>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- Ships
    Ship GetShip(uint64_t id) const;  // null when the player does not own it
    bool IsExist(uint64_t id) const { return mShipBagData.ShipsById.contains(id); }
    const ShipItemList& GetAllShip() const { return mShipBagData.Ships; }  // in the order received from the server
    const ShipItemList& GetAllShip(ShipsOrderType sortType);               // valid until the next call
    ShipItemList GetShipsByCfgId(int cfgId) const;
    ShipItemList GetShipsByShipCfgId(int shipCfgId) const;

    Event<const Ship&> OnNewShipAdded, OnShipAttrChanged, OnShipRemoved;
    Event<const protocol::ShipSkillUpdateNtfMsg&> OnShipSkillUpdateNtfMsgRsp;

    // --- Berths
    int GetShipNum() const { return static_cast<int>(GetAllShip().size()); }
    int GetShipSlotMaxNum() const;
    int GetRemainingSlotNum() const { return std::max(0, GetShipSlotMaxNum() - GetShipNum()); }
    bool IsSlotFull() const { return GetRemainingSlotNum() == 0; }
    bool IsShipSlotAvaBuy() const;
    int BuySlotTimes = 0;
    Reply<protocol::ShipBuySlotAckMsg> SendShipBuySlotReqMsg(int itemId);  // itemId: the item to pay with
    Event<const protocol::ShipBuySlotAckMsg&> OnShipBuySlotAckMsgRsp;

    // --- Boosts of experience and silver. Times are in seconds; the events are also raised when a boost ends.
    int64_t GetXpBoostsLeftTime() const;
    bool IsExistXpBoostsBuff() const { return GetXpBoostsLeftTime() > 0; }
    void StartDoubleExpTimer();
    Event<> OnDoubleXPChanged;

    int64_t GetExpGoldLeftTime();  // seconds left of the running boost; removes the boost when it is over
    bool IsExistExpGoldBuff() { return GetExpGoldLeftTime() > 0 || !GetExpGoldInfos().empty(); }
    bool IsSingleExpGoldBuff() const { return GetExpGoldInfos().size() == 1; }
    float GetCurrentExpGoldBuff();  // multiplier of the running boost; 1 without a boost
    std::shared_ptr<CommonItemData> GetExpGoldItem(int index) const;
    const std::vector<protocol::ExpGoldItemInfo>& GetExpGoldInfos() const { return mShipBagData.ExpGoldItemInfos; }
    void StartExpGoldTimer();
    Event<> OnExpGoldChanged;

    // --- New ships
    Reply<protocol::SelectRookieShipAckMsg> SendSelectRookieShipReqMsg(int idx);
    Event<const protocol::SelectRookieShipAckMsg&> OnSelectRookieShipAckMsgRsp;
    Reply<protocol::ShipFragmentAckMsg> SendShipFragmentReqMsg(int fragmentId);
    Event<const protocol::ShipFragmentAckMsg&> OnShipFragmentAckMsgRsp;
    bool IsFragmentShipBuilt(int shipCfgId) const;
    bool IsAllFragmentShipBuilt() const;
    bool IsFragmentRedDotShow() const;

    // --- Development. The answers only report success; notifications update the ships.
    Reply<protocol::ShipLvUpAckMsg> SendShipLvUpReqMsg(const ShipItemData& ship,
                                                       const std::vector<ShipLvUpFood>& lvUpItems);
    Reply<protocol::ShipRankLvUpAckMsg> SendShipRankLvUpReqMsg(const ShipItemData& ship,
                                                               const CommonItemList& rankUpItems);
    Reply<protocol::ShipSkillUpgradeAckMsg> SendShipSkillUpgradeReqMsg(const ShipItemData& ship,
                                                                       const ShipItemList& shipFood,
                                                                       const UniversalItemList& skillBooks);
    Event<protocol::RetCode> OnShipLvUp, OnShipRankLvUp, OnShipSkillLvUp;

    // shipFoodsList and itemFoodsList contain the ships or items consumed by each of the rankUpShips.
    Reply<protocol::ShipOnekeyRankLvUpAckMsg> SendRankUpShipsImmediatelyReq(
        const std::vector<uint32_t>& rankUpShips, const std::vector<std::vector<uint32_t>>& shipFoodsList,
        const std::vector<std::vector<uint32_t>>& itemFoodsList);
    Event<> OnShipImmediateRankUpSuccess;

    Reply<protocol::ShipAscensionLvUpAckMsg> SendShipAscendMsg(uint32_t shipId, uint32_t lvUpTimes);
    Event<const protocol::ShipAscensionLvUpAckMsg&> OnShipAscendAckMsgRsp;

    Reply<protocol::ShipBlessingAckMsg> SendShipBlessingReqMsg(const ShipItemData& ship,
                                                               const CommonItemList& foodShips, int blessingLvId);
    Reply<protocol::ShipBlessingUpgradeAckMsg> SendShipBlessingUpgradeReqMsg(const ShipItemData& ship,
                                                                             const CommonItemList& foodShips);
    Reply<protocol::ShipBlessingChangeAckMsg> SendShipBlessingChangeReqMsg(const ShipItemData& ship, int blessingLvId);
    // The ship is nullptr if the server has refused the request.
    Event<const protocol::ShipBlessingAckMsg&, const Ship&> OnShipBlessing;
    Event<const protocol::ShipBlessingUpgradeAckMsg&, const Ship&> OnShipBlessingUpgrade;
    Event<const protocol::ShipBlessingChangeAckMsg&, const Ship&> OnShipBlessingChanged;

    // --- Locks and favourites, stored on the server. Changes made before they are loaded are applied afterwards.
    bool IsShipLocked(uint32_t shipId);
    void SetShipLock(uint32_t shipId, bool isLock);
    void SendShipLockNtfMsg(uint32_t shipId, bool isLock);
    void LoadShipLockSerialization();

    ShipTagType GetShipTag(uint32_t shipId);
    bool IsShipTagged(uint32_t shipId, ShipTagType tagType) { return GetShipTag(shipId) == tagType; }
    bool IsShipTagged(uint32_t shipId) { return GetShipTag(shipId) != ShipTagType::None; }
    bool IsShipLiked(uint32_t shipId) { return IsShipTagged(shipId, ShipTagType::Favorite); }
    void SetShipTag(uint32_t shipId, ShipTagType tagType);
    void SetShipLike(uint32_t shipId, bool isLike) {
        SetShipTag(shipId, isLike ? ShipTagType::Favorite : ShipTagType::None);
    }
    void LoadShipTagSerialization();

    // --- The collection of ship types
    bool IsShipUnlock(int cfgId) const;
    bool IsNewShip(int cfgId) const;  // whether the ship is unlocked, but not viewed yet
    bool IsNewShipByNation(int nationId) const;
    int GetUnlockNationCount(int nationId) const;
    void ReadNewShip(int cfgId);
    Event<int> OnNewShipUnlock, OnReadNewShip;
    bool HasGotThisShip(uint32_t cfgId) const;
    void GotNewShip(uint32_t cfgId);
    void TryRepairShipIndexStatus();  // reports owned ships that the server's ship index lacks

    // --- Ships received since the login
    bool IsNewReceivedShip(uint64_t shipId) const;
    void ReadNewReceivedShip(uint64_t shipId) { std::erase(mShipBagData.NewReceivedShips, shipId); }
    void ReadAllNewReceivedShips() { mShipBagData.NewReceivedShips.clear(); }

    // --- When each ship was last put into a formation; stored on the device
    void LoadShipServiceTime();
    // Notes that the ship was put into a formation now. To store this on the device, call the overload without
    // arguments.
    void SaveShipServiceTime(uint32_t shipId);
    void SaveShipServiceTime();

    // --- Powers, cached on the device. ship_power_calculator.h computes the power of one ship.
    static constexpr int UPDATE_SHIP_COUNT_EACH_FRAME = 5;
    protocol::PlayerPowerSerialization& PlayerPowerLocalCache() { return mPowerCache.playerPower; }
    static uint32_t GetTeamPowerInt(int battleModeType, std::span<const Ship> teamData, const ShipItemData* flag);

    void UpdateAllShipPower(int colorType);  // takes several frames; colorType 0 means all ships
    void TryUpdateAllPendingShipsPower();
    void UpdatePlayerTotalPowers();

    // Updates the player's total powers at once, and the file on the device shortly after the last change.
    void SavePowersToLocalCache();
    void TrySavePowers();
    void DoSavePowers();
    void LoadPlayerAndShipPowers(uint64_t playerId);
    void UnloadPlayerAndShipPowers();
    // Returns null if the ship's type is not in the table.
    Ship GetNewShipItemForShipBag(const protocol::ShipInfo& shipInfo);

protected:
    void RegisterResponseMessages() override;

private:
    Ship AddShip(const protocol::ShipInfo& shipInfo);
    void DropPowersOfLostShips();
    Task<> UpdatePendingShipsPower();
    void LockIfPrecious(const ShipItemData& newShip);
    template <class Answer>
    Ship TakeBlessing(const char* handler, const Answer& answer);

    void OnAddShipRsp(const protocol::CreateShipNtfMsg& notice);
    void OnShipInfoChangedRsp(const protocol::ShipInfoChgNtfMsg& notice);
    void OnShipRemoveRsp(const protocol::ShipRemoveNtfMsg& notice);
    void OnShipSkillUpdateRsp(const protocol::ShipSkillUpdateNtfMsg& notice);
    void OnUpdateShipNatureScrollsNtfMsg(const protocol::UpdateShipNatureScrollsNtfMsg& notice);
    void OnAddTujianShipNtfMsg(const protocol::AddTujianShipNtfMsg& notice);
    void OnShipDoubleExpNtfMsg(const protocol::ShipDoubleExpNtfMsg& notice);
    void OnAwardExpGoldItemNtfMsg(const protocol::AwardExpGoldItemNtfMsg& notice);

    void RegisterAnswers();
    void OnShipLvUpRsp(const protocol::ShipLvUpAckMsg& answer);
    void OnSkillLvUpRsp(const protocol::ShipSkillUpgradeAckMsg& answer);
    void OnShipRankLvUpAckMsg(const protocol::ShipRankLvUpAckMsg& answer);
    void OnShipOnekeyRankLvUpAckMsg(const protocol::ShipOnekeyRankLvUpAckMsg& answer);
    void OnShipBlessingAckMsg(const protocol::ShipBlessingAckMsg& answer);
    void OnShipBlessingUpgradeAckMsg(const protocol::ShipBlessingUpgradeAckMsg& answer);
    void OnShipBlessingChangeAckMsg(const protocol::ShipBlessingChangeAckMsg& answer);
    void OnShipBuySlotAckMsg(const protocol::ShipBuySlotAckMsg& answer);
    void OnSelectRookieShipAckMsg(const protocol::SelectRookieShipAckMsg& answer);
    void OnShipFragmentAckMsg(const protocol::ShipFragmentAckMsg& answer);

    uint64_t mPlayerId = 0;
    ShipBagData mShipBagData;
    ShipItemList mTempList;
    int mInitSlotNum = 0;  // number of berths, without those for the player's level
    int mDoubleXpTimerId = -1, mExpGoldTimerId = -1;

    std::shared_ptr<protocol::ShipLockSerialization> mShipLockSerialization;  // null until loaded
    std::shared_ptr<protocol::ShipTagSerialization> mShipTagSerialization;    // null until loaded
    protocol::ShipServiceStampSerialization mShipServiceStamp;

    ShipPowerCache mPowerCache;
    std::optional<Task<>> mPowerPass;  // the latest task that updates the powers of all ships
    bool mNeedUpdateAllShips = false;
    bool mIsUpdatingShipsPower = false;
    int64_t mSavePowersCall = 0;
};
