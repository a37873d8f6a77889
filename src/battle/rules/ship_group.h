// The fleet of one side: its ships on the field, their auras, and ships that skills summon into free slots.
#pragma once

#include "base/task.h"
#include "battle/rules/battle_ship_data.h"
#include "battle/rules/battle_types.h"

enum class ShipMovingSpeedType { NormalMoveForward, SpeedingUp, Stopped };

using FleetData = std::vector<std::unique_ptr<BattleShipData>>;  // one for each slot; null if empty

class ShipGroup : public Tracked {
public:
    ShipGroup(bool isPlayerSide, FleetData shipDataList, std::string positionType);
    ~ShipGroup();

    static FleetData MakeShipData(const std::vector<std::shared_ptr<ShipItemData>>& ships, bool isPlayerShip,
                                  int cupNum);

    // --- Loading and removal
    Task<> LoadForInit();  // creates the ships at once, then loads their models
    void InitFleetBossHp(float currentHp, float totalHp);
    void TryDisableSkill();
    void SetUpAuraAttribute(const ShipGroup& opponentGroup);
    void Dispose(float time);  // removes the ships at once, and their models after `time` real seconds

    // --- The ships on the field
    bool IsPlayerSide() const { return mIsPlayerSide; }
    const std::string& PositionType() const { return mPositionType; }  // name of the fleet's formation
    const FleetData& ShipDataList() const { return mShipDataList; }
    const Ships& ShipObjectsOnBattleField() const { return mShipObjectsOnBattleField; }  // includes sunk ships
    ShipObject* GetShipAt(int index) const;
    bool IsAllShipsDead() const;  // also true if the boss has sunk
    bool IsAllShipsAlive() const { return DeadCount() == 0; }
    int AliveCount() const;
    int DeadCount() const;
    bool IsShipAlive(uint64_t shipId) const;

    // --- Display. The stage decides the position.
    bool IsVisible() const { return mIsVisible; }
    void SetIsVisible(bool isVisible);
    ShipMovingSpeedType CurrentSpeedType() const { return mCurrentSpeedType; }
    void SetCurrentSpeedType(ShipMovingSpeedType type);
    void SetShipSpeedType(float speedRate01);

    // --- Summons. A slot is free if it is empty or contains a sunk summoned ship.
    int GetAvailableShipSlotsCount();
    int LastMaxSummonCount() const { return mLastMaxSummonCount; }
    int FindAvailableShipSlot(int beginIndex) const;                                // -1 if there is none
    void SummonWarship(int summonGroupId, Callback<void(ShipObject*)> onSummoned);  // passes null if not possible

    // --- Called when the last ship with a fleet-wide aura has sunk
    void RemoveTeamAura(int auraId);
    void RemoveTeamAuraId(int auraId) { std::erase(mTeamAuraIds, auraId); }
    void RemoveAuraEffectShip(ShipObject* ship) { std::erase(mShipsWithAddedAuras, ship); }

private:
    ShipObject& CreateShip(BattleShipData& data, int slot);
    void PutOnField(ShipObject& ship, int slot);
    ShipObject* FindShipToReuse(int summonGroupId) const;
    void AddTeamAuraEffect(ShipObject& ship);
    void ReleasePicture();

    bool mIsPlayerSide;
    std::string mPositionType;
    FleetData mShipDataList, mSummonedData;
    std::vector<std::unique_ptr<ShipObject>> mShipObjects;
    Ships mShipObjectsOnBattleField, mReusableSummonedWarships;
    std::vector<int> mTeamAuraIds;
    Ships mShipsWithAddedAuras;
    ShipMovingSpeedType mCurrentSpeedType = ShipMovingSpeedType::NormalMoveForward;
    int mLastMaxSummonCount = 0;
    bool mHasPicture = true, mIsVisible = true;
};
