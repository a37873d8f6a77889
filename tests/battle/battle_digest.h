// Calculates one number for everything that happens in battles. Use it when rewriting the rules without changing their
// behaviour: the number must stay the same. bench/battle/digest_bench.cpp prints it for the game's levels,
// RandomBattles for random rows.
#pragma once

#include "battle/battle.h"
#include "battle/records/battle_info.h"

class BattleDigest : public Tracked {
public:
    uint64_t Value() const { return mValue; }

    // Adds the running battle: every hit with all its values, every buff, skill, death and revival, and after each turn
    // all ships and the random state.
    void Listen() {
        BattleEventController& hub = Hub();
        hub.OnShipHpChangedListener.Append(
            this, [this](ShipObject* source, const DamageInfo& hit, const Vector3&, bool showsState) {
                Add(1, Name(source), Name(hit.Target), hit.AttackType, hit.DamageType, hit.SkillState, hit.IsHit,
                    hit.IsCritical, hit.IsTargetKilled, hit.IsHeal, hit.IsIgnoreShield, hit.IsIgnoreTargetDef,
                    hit.IsFromBuff, hit.IsDirectlyAttacked, hit.IsAoe, hit.IsSharedDamage, hit.IsCanReboundDamage,
                    hit.CritDamageRatio, hit.Damage, hit.DirectDamage, hit.ShieldDamage, hit.RealDamage,
                    hit.RealDamageBeforeBlock, showsState);
            });
        hub.OnShipDeadListener.Append(
            this, [this](ShipObject* ship, ShipObject* killer) { Add(2, Name(ship), Name(killer)); });
        hub.OnShipReviveListener.Append(this, [this](ShipObject* ship) { Add(3, Name(ship)); });
        hub.OnShipAddBuffListener.Append(
            this, [this](ShipObject* ship, BattleBuff* buff) { Add(4, Name(ship), buff->Id(), buff->LeftDuration()); });
        hub.OnShipRemoveBuffListener.Append(
            this, [this](ShipObject* ship, BattleBuff* buff) { Add(5, Name(ship), buff->Id()); });
        hub.OnShipAddBuffFailedListener.Append(
            this, [this](ShipObject* ship, bool isDebuff, bool isBlocked) { Add(6, Name(ship), isDebuff, isBlocked); });
        hub.OnShipSkillEffectHintListener.Append(
            this, [this](ShipObject* ship, const std::string& key, BattleInfoTextColorType color) {
                Add(7, Name(ship), color);
                for (const char letter : key) Add(letter);
            });
        hub.OnUseSkillListener.Append(
            this, [this](ShipObject* ship, BattleSkillData* skill, bool) { Add(8, Name(ship), skill->Id()); });
        hub.OnBattleTurnEndListener.Append(this, [this] { AddShips(); });
        hub.OnBattleEndListener.Append(this, [this] { AddShips(); });
    }

private:
    static int Name(const ShipObject* ship) { return ship ? ship->ShipInBattleIndex() : -1; }

    void AddShips() {
        Add(9, Battle().CurrentTotalTurnCount(), Random::State(Random::Instance().state)());
        for (const ShipObject* ship : GamePlay().AllShipsOnBattleField())
            Add(Name(ship), ship->IsAlive(), ship->GetCurrentHp(), ship->GetRealMaxHp(), ship->GetCurrentShield(),
                ship->ActionValue(), ship->GetShipAttribute(Attr::ATTACK), ship->GetShipAttribute(Attr::DEFENSE));
    }

    template <class... Values>
    void Add(const Values&... values) {
        (AddBytes(&values, sizeof(values)), ...);
    }

    void AddBytes(const void* from, size_t count) {  // FNV-1a
        for (const auto* byte = static_cast<const uint8_t*>(from); count > 0; --count)
            mValue = (mValue ^ *byte++) * 1'099'511'628'211u;
    }

    uint64_t mValue = 14'695'981'039'346'656'037u;
};
