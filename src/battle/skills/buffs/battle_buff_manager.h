// The buffs of one ship: whether one lands, which it replaces, and when it goes.
#pragma once

#include <functional>

#include "base/event.h"
#include "battle/skills/buffs/battle_buff.h"

// Which buffs are meant. What is left out fits all.
struct BuffSearch {
    int buffId = 0;
    int buffTagId = 0;
    int randomCount = 0;               // at most so many, at random
    ShipObject* caster = nullptr;      // only those of this ship
    uint64_t ignoreStateTagsMask = 0;  // not those with these tags; the host may have a chance to refuse it all
};

class BattleBuffManager : public Tracked {
public:
    explicit BattleBuffManager(ShipObject& hostShip) : mHostShip(hostShip) {}
    void Dispose();  // nothing is taken back or raised

    Event<BattleBuff*> OnUpdateBuffListener, OnAddBuffListener, OnRemoveBuffListener;

    // --- Coming. The first ship's accuracy decides. Returns the buff that was added or joined, or null.
    BattleBuff* AddBuff(ShipObject* buffAccCalc, ShipObject* buffCaster, int buffId, int duration, int shieldValue = 0,
                        bool isSteal = false);
    BattleBuff* AddHiddenBuff(ShipObject* buffCaster, int buffId);  // always lands, and nobody is told

    // --- Going
    Buffs FindBuff(const BuffSearch& search);
    // onGotRemoveBuffs sees them while they are still there. Their skills may run first.
    void RemoveBuff(const BuffSearch& search, bool triggerBeforeRemove = false,
                    const std::function<void(const Buffs&)>& onGotRemoveBuffs = nullptr);
    int ChangeBuffDuration(int buffId, int buffTagId, int durationChange, int randomCount);  // returns how many
    void UpdateBuffDuration(BattleBuff* specifiedBuff = nullptr);                            // one turn less
    void OnBuffDurationChanged(BattleBuff* buff);
    void ClearHiddenBuff(bool isAll);
    void ClearAllBuff();
    void ReleaseBuffInGC();

    // --- Shields
    float GetCurrentShield() const;
    void DamageShield(float& damage, float& shieldDamageMade);
    void IncreaseShieldByPercent(float percent, bool chooseAll, float totalMax);

    // --- Of the visible and the hidden ones
    bool HasAnyStateTag(uint64_t mask) const { return (AllTags() & mask) != 0; }
    bool HasAllStateTag(uint64_t mask) const { return (AllTags() & mask) == mask; }
    bool HasAnyAntiStateTag(uint64_t mask) const;
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const;
    bool TryTriggerChaos() const;
    bool TryTriggerTrueChaos() const;

    // --- Of the visible ones. A source keeps to those that it has cast.
    const Buffs& GetAllBuffList() const { return mAllBuffList; }  // the oldest first
    BattleBuff* GetBuffWithTag(StateTagType tag) const;
    BattleBuff* GetBuffWithId(int buffId) const;
    bool HasBuffWithTag(StateTagType tag) const { return GetBuffWithTag(tag); }
    bool HasBuffWithId(int buffId) const { return GetBuffWithId(buffId); }
    int GetBuffOrDebuffCount(bool isBuff) const { return GetBuffCountWithTag(isBuff ? 1 : 2); }
    int GetBuffCountWithTag(int tagId, const ShipObject* source = nullptr) const;  // a stack is one
    int GetBuffDurationWithTag(int tagId) const;
    int GetBuffTotalCount(int buffId, const ShipObject* source = nullptr) const;  // instances
    int GetBuffTotalCountByMask(uint64_t buffTagMask, const ShipObject* source = nullptr) const;
    int GetBuffTotalDuration(int buffId) const;

private:
    uint64_t AllTags() const;
    bool Has(const BattleBuff* buff) const;
    bool IsBlocked(const ShipObject* buffAccCalc, const buff_info_raw& row);
    BattleBuff* Place(ShipObject* caster, const buff_info_raw& row, int duration, float shield, bool isSteal);
    BattleBuff* TryAddBuff(ShipObject* caster, const buff_info_raw& row, int duration, float shield);
    void OnLanded(BattleBuff* buff, const ShipObject* caster);
    BattleBuff* InternalAddBuff(BattleBuff* buff);
    void InternalRemoveBuff(BattleBuff* buff);
    void AnnounceRemoval(BattleBuff* buff);
    void WillRemoveBuffAndTriggerPassive(BattleBuff* buff);
    void RemovePendingRemovingBuff();
    void RemoveAfterTheirSkills(Buffs buffs, bool redrawsShield);
    void RemoveAll(const Buffs& buffs, bool redrawsShield);

    ShipObject& mHostShip;
    Buffs mAllBuffList, mHiddenBuffList;
    Buffs mPendingRemoveList;  // marked, and still acting
    Buffs mBuffGC;             // removed in this turn, and still readable
};
