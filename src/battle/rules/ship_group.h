// The fleet of one side: its ships on the field, their auras, and the ships that skills summon into its free slots.
#pragma once

#include "base/task.h"
#include "battle/rules/battle_ship_data.h"
#include "battle/rules/battle_types.h"

enum class ShipMovingSpeedType { NormalMoveForward, SpeedingUp, Stopped };

using FleetData = std::vector<std::unique_ptr<BattleShipData>>;  // by slot; null for an empty one

class ShipGroup : public Tracked {
public:
    ShipGroup(bool isPlayerSide, FleetData shipDataList, std::string positionType);
    ~ShipGroup();

    // The data of these ships, each with the auras of all.
    static FleetData MakeShipData(const std::vector<std::shared_ptr<ShipItemData>>& ships, bool isPlayerShip,
                                  int cupNum);

    // --- Coming and going
    Task<> LoadForInit();  // ships with their skills at once; then formation, pictures, entry
    void InitFleetBossHp(float currentHp, float totalHp);
    void TryDisableSkill();
    void SetUpAuraAttribute(const ShipGroup& opponentGroup);
    void Dispose(float time);  // it leaves the rules at once, and the picture after so many real seconds

    // --- Who is there
    bool IsPlayerSide() const { return mIsPlayerSide; }
    const std::string& PositionType() const { return mPositionType; }  // the name of its formation
    const FleetData& ShipDataList() const { return mShipDataList; }
    const Ships& ShipObjectsOnBattleField() const { return mShipObjectsOnBattleField; }  // sunk ones too; never null
    ShipObject* GetShipAt(int index) const;
    bool IsAllShipsDead() const;  // or its boss
    bool IsAllShipsAlive() const { return DeadCount() == 0; }
    int AliveCount() const;
    int DeadCount() const;
    bool IsShipAlive(uint64_t shipId) const;

    // --- Its picture. Where it stands is the stage's matter.
    bool IsVisible() const { return mIsVisible; }
    void SetIsVisible(bool isVisible);
    ShipMovingSpeedType CurrentSpeedType() const { return mCurrentSpeedType; }
    void SetCurrentSpeedType(ShipMovingSpeedType type);
    void SetShipSpeedType(float speedRate01);

    // --- Summons. A slot is free when nobody stands there, or a summoned ship that has sunk.
    int GetAvailableShipSlotsCount();
    int LastMaxSummonCount() const { return mLastMaxSummonCount; }                  // what that has answered last
    int FindAvailableShipSlot(int beginIndex) const;                                // -1 for none
    void SummonWarship(int summonGroupId, Callback<void(ShipObject*)> onSummoned);  // null when none can come

    // --- When the last ship that carries a fleet-wide aura has sunk
    void RemoveTeamAura(int auraId);  // both of the following, and what it has added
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
    std::vector<int> mTeamAuraIds;  // that summoned ships have spread
    Ships mShipsWithAddedAuras;
    ShipMovingSpeedType mCurrentSpeedType = ShipMovingSpeedType::NormalMoveForward;
    int mLastMaxSummonCount = 0;
    bool mHasPicture = true, mIsVisible = true;
};
