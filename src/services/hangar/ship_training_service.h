// The slots in which ships gain experience over time, and the ships in them.
#pragma once

#include <vector>

#include "protocol/ship/ship_training.pb.h"
#include "services/lobby_session_service.h"

class ShipItemData;
struct ship_train_raw;

struct TrainSlotInfo {
    int SlotIndex = 0;
    int SlotLevel = 0;  // row id in ship_train
};

// All values are 0 or false if the player no longer has the ship.
class TrainingShipData {
public:
    explicit TrainingShipData(const protocol::TrainingShip& ship) { UpdataData(ship); }
    void UpdataData(const protocol::TrainingShip& ship);
    void SetShipTrainRaw();

    int ShipId = 0;
    int StartTime = 0;  // UTC seconds
    int Slot = 0;
    const ship_train_raw* ShipTrainRaw = nullptr;

    std::shared_ptr<::ShipItemData> ShipItemData() const;
    int AddExpPerHour();
    int GetTrainExp();
    int GetLeftTime();  // seconds until the next level
    bool IsAvailableLvUp();
    bool IsShipLevelMax() const;
    bool IsToMaxLevel();  // whether the next level is the last one of the ship's rank

    static int SortBySlot(const TrainingShipData& a, const TrainingShipData& b) { return a.Slot - b.Slot; }

private:
    float UncappedExp();

    int mAddExpPerHour = 0;
};

class ShipTrainingService : public LobbySessionService {
public:
    using TrainingShip = std::shared_ptr<TrainingShipData>;

    void InitOnLogin(const protocol::PlayerLoginAckMsg& answer) override;
    void ClearOnLogout() override;

    // --- State. Getters return null if there is no such entry.
    const std::vector<TrainSlotInfo>& TrainSlotInfoList() const { return mTrainSlotInfoList; }  // unlocked slots
    const TrainSlotInfo* GetTrainSlotInfoByIndex(int slotIndex) const;
    const std::vector<TrainingShip>& GetTrainingShipList() const { return mTrainingShipDatas; }
    TrainingShip GetTrainingShipBySlot(int slot) const;
    TrainingShip GetTrainingShipByShipId(uint64_t shipId) const;
    bool IsTrainingShip(uint64_t shipId) const { return GetTrainingShipByShipId(shipId) != nullptr; }
    int GetTrainExp(uint64_t shipId) const;  // 0 if the ship is not in training
    // Returns a copy that includes the experience from training.
    std::shared_ptr<ShipItemData> WithTrainExp(const ShipItemData& ship) const;
    bool IsHasShipLvMax() const;
    bool IsHasShipLvUp() const;
    bool IsShowTrainHint() const { return IsHasShipLvMax() || IsHasShipLvUp(); }
    bool IsNoShipTraining() const { return mTrainingShipDatas.empty(); }

    // --- Requests. Ending without isleave only gives the ship its experience.
    using EndCallback = Callback<void(const protocol::ShipTrainingEndAckMsg&)>;  // called when a ship has left its slot
    Reply<protocol::ShipTrainingBeginAckMsg> SendShipTrainBeginReq(uint64_t shipId, int slot);
    Reply<protocol::ShipTrainingEndAckMsg> SendShipTrainEndReq(uint64_t shipId, bool isleave);
    Reply<protocol::ShipTrainingEndAckMsg> SendShipTrainEndReq(uint64_t shipId, EndCallback callBack, bool isleave);
    Reply<protocol::ShipTrainingBeginAckMsg> SendChangeTrainShip(uint64_t oldShipId, uint64_t newShipId, int slot);
    Reply<protocol::ShipTrainingLvupAckMsg> SendShipTrainingLvupReq(uint64_t shipId);
    // Level 1 unlocks the slot.
    Reply<protocol::ShipTrainSlotLvupAckMsg> SendTrainSlotLvupReq(uint32_t slotIndex, uint32_t slotLv);

    // --- Raised after the state was updated
    Event<const protocol::ShipTrainingBeginAckMsg&> OnShipTrainingBegin;
    Event<const protocol::ShipTrainingEndAckMsg&> OnShipTrainingEnd;  // raised only when a ship leaves its slot
    Event<const protocol::ShipTrainingLvupAckMsg&> OnShipTrainingLvup;
    Event<const protocol::ShipTrainSlotLvupAckMsg&> OnTrainSlotLvupAck;
    Event<> OnShipTrainingChange;
    Event<> OnTrainHintUpdate;

private:
    void RegisterResponseMessages() override;
    void OnShipTrainingBeginAckMsg(const protocol::ShipTrainingBeginAckMsg& answer);
    void OnShipTrainingEndAckMsg(const protocol::ShipTrainingEndAckMsg& answer);
    void OnShipTrainingLvupAckMsg(const protocol::ShipTrainingLvupAckMsg& answer);
    void OnShipTrainingChangeNtfMsg(const protocol::ShipTrainingChangeNtfMsg& notice);
    void OnShipTrainSlotLvupAckMsg(const protocol::ShipTrainSlotLvupAckMsg& answer);

    EndCallback mTempOnShipTrainingEnd;
    std::vector<TrainingShip> mTrainingShipDatas;
    bool mIsChangeShip = false;
    std::vector<TrainSlotInfo> mTrainSlotInfoList;
};
