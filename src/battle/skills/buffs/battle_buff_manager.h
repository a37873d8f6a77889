// The buffs of one ship, including which ones replace others and when they end.
#pragma once

#include <functional>

#include "base/event.h"
#include "battle/skills/buffs/battle_buff.h"

// Selects buffs. Default values match all.
struct BuffSearch {
    int buffId = 0;
    int buffTagId = 0;
    int randomCount = 0;           // maximum number of buffs, selected at random; 0 for all
    ShipObject* caster = nullptr;  // only finds buffs that this ship has cast; null for any caster
    uint64_t ignoreStateTagsMask = 0;
};

class BattleBuffManager : public Tracked {
public:
    explicit BattleBuffManager(ShipObject& hostShip) : mHostShip(hostShip) {}
    void Dispose();  // removes the buffs without reverting effects or raising events

    Event<BattleBuff*> OnUpdateBuffListener, OnAddBuffListener, OnRemoveBuffListener;

    // --- Adding. The accuracy of buffAccCalc decides. Returns the buff that was added or extended, or null.
    BattleBuff* AddBuff(ShipObject* buffAccCalc, ShipObject* buffCaster, int buffId, int duration, int shieldValue = 0,
                        bool isSteal = false);
    BattleBuff* AddHiddenBuff(ShipObject* buffCaster, int buffId);  // the ship can't resist the buff; raises no events

    // --- Removing
    Buffs FindBuff(const BuffSearch& search);
    // If triggerBeforeRemove is set, the skills of the buffs run first.
    void RemoveBuff(const BuffSearch& search, bool triggerBeforeRemove = false,
                    const std::function<void(const Buffs&)>& onGotRemoveBuffs = nullptr);
    // Returns the number of changed buffs.
    int ChangeBuffDuration(int buffId, int buffTagId, int durationChange, int randomCount);
    // Reduces the duration of specifiedBuff by one turn, or of all buffs if it is null.
    void UpdateBuffDuration(BattleBuff* specifiedBuff = nullptr);
    void OnBuffDurationChanged(BattleBuff* buff);
    void ClearHiddenBuff(bool isAll);
    void ClearAllBuff();
    void ReleaseBuffInGC();

    // --- Shields
    float GetCurrentShield() const;
    void DamageShield(float& damage, float& shieldDamageMade);
    void IncreaseShieldByPercent(float percent, bool chooseAll, float totalMax);

    // --- Visible and hidden buffs
    bool HasAnyStateTag(uint64_t mask) const { return (AllTags() & mask) != 0; }
    bool HasAllStateTag(uint64_t mask) const { return (AllTags() & mask) == mask; }
    bool HasAnyAntiStateTag(uint64_t mask) const;
    float GetShipAttributeAffect(EnumShipInfoAttr attr) const;
    float GetShipAttributePercentAffect(EnumShipInfoAttr attr) const;
    bool TryTriggerChaos() const;
    bool TryTriggerTrueChaos() const;

    // --- Visible buffs. With a source, counts only those that it has cast.
    const Buffs& GetAllBuffList() const { return mAllBuffList; }  // oldest first
    BattleBuff* GetBuffWithTag(StateTagType tag) const;
    BattleBuff* GetBuffWithId(int buffId) const;
    bool HasBuffWithTag(StateTagType tag) const { return GetBuffWithTag(tag); }
    bool HasBuffWithId(int buffId) const { return GetBuffWithId(buffId); }
    int GetBuffOrDebuffCount(bool isBuff) const { return GetBuffCountWithTag(isBuff ? 1 : 2); }
    int GetBuffCountWithTag(int tagId, const ShipObject* source = nullptr) const;  // counts a stacked buff only once
    int GetBuffDurationWithTag(int tagId) const;
    int GetBuffTotalCount(int buffId, const ShipObject* source = nullptr) const;  // a stack of 3 counts as 3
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
    Buffs mPendingRemoveList;  // buffs that are marked for removal, but still in effect
    Buffs mBuffGC;             // buffs removed in this turn, which can still be read
};
