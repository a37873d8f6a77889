/*
 * Builds one side's ships from their data, keeps track of who is on the field, and adds, reuses
 * and removes ships during a battle. One list owns all ship objects until the group ends, while
 * the field list and the list of removed wrecks only point into it. At the start, ships are
 * created first, then get skills and hit points, and only then load their models. Summoning looks
 * for a free slot, prefers a sunk ship of the same summon group and otherwise creates a new one.
 * Team auras that summoned ships bring are recorded by id, so that the group can spread each one
 * and later withdraw it.
 */
#include "battle/rules/ship_group.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/battle_effect_raw.h"
#include "config/skill_aura_raw.h"
#include "items/battle_ships.h"

namespace {

// The result depends on the current battle's mode, so a battle must already be set up.
BattleShipData::Auras AurasOf(const TeamShips& ships) {
    return CollectAuraListForBattle(ships, Battle().Info().ModeType, Battle().Info().IsLimitTimeAction);
}

}  // namespace

ShipGroup::ShipGroup(bool isPlayerSide, FleetData shipDataList, std::string positionType)
    : mIsPlayerSide(isPlayerSide), mPositionType(std::move(positionType)), mShipDataList(std::move(shipDataList)) {}

ShipGroup::~ShipGroup() = default;

// Empty places stay in the list as null, because LoadForInit takes a ship's slot from its index.
FleetData ShipGroup::MakeShipData(const TeamShips& ships, bool isPlayerShip, int cupNum) {
    const BattleShipData::Auras auras = AurasOf(ships);
    FleetData list;
    for (const auto& ship : ships)
        list.push_back(ship ? std::make_unique<BattleShipData>(ship, auras, isPlayerShip, cupNum) : nullptr);
    return list;
}

// --- Loading and removal

ShipObject& ShipGroup::CreateShip(BattleShipData& data, int slot) {
    // The ships are held by pointer, so references to them stay valid when the list grows.
    return *mShipObjects.emplace_back(std::make_unique<ShipObject>(data, *this, slot));
}

Task<> ShipGroup::LoadForInit() {
    // Create all ships before their skills and before loading models, so that the order in which models are loaded
    // doesn't affect the battle.
    for (int slot = 0; const auto& data : mShipDataList) {
        // The slot counter also runs over empty places. For the list A, null, B, the ships get
        // slots 0 and 2, although they are entries 0 and 1 of the field list. Enemies bring their
        // slot with them.
        if (data)
            mShipObjectsOnBattleField.push_back(
                &CreateShip(*data, data->IsPveEnemy() ? data->PveEnemyShipInfo()->FormationSlotIndex() : slot));
        ++slot;
    }
    const battle_effect_raw* effect = Battle().Info().Level->battle_field_effect;
    // Hit points are set last, after the ship's own and foreign skills, which may change its HP
    // attribute. At least 1 keeps a ship from starting with none.
    for (ShipObject* ship : mShipObjectsOnBattleField) {
        ship->SkillManager().InitializeSkills();
        if (effect && effect->IsAvailableOnShip(ship->Row(), mIsPlayerSide))
            ship->SkillManager().AddForeignSkills(effect->effect_id);
        ship->SetCurrentHp(std::max(1.0f, ship->GetShipAttribute(Attr::HP)));
    }

    co_await WaitFor([&](auto done) { Stage().LoadFormation(*this, done); });
    Batch loads;
    // All models load at the same time, and the battle continues here only when the last one has
    // ended.
    for (ShipObject* ship : mShipObjectsOnBattleField) ship->LoadShipObject(loads.Join());
    co_await loads.Ended();
    // Announced only after all ships have loaded, so a listener doesn't meet a half-loaded side.
    for (ShipObject* ship : CopyOf(mShipObjectsOnBattleField)) Hub().OnShipLoaded(ship);
    co_await WaitFor([&](auto done) { Stage().LayOut(*this, done); });
}

void ShipGroup::InitFleetBossHp(float currentHp, float totalHp) {
    // The boss must be the first entry. Without one, the call does nothing.
    if (mShipDataList.empty() || !mShipDataList[0]) return;
    BattleShipData& boss = *mShipDataList[0];
    boss.IsFleetBoss = true;
    boss.SetShipBasicAttribute(Attr::HP, totalHp);
    boss.SetShipBasicAttribute(Attr::BATTLE_CURRENT_HP, currentHp);
}

// Collects the overridden skills of all living ships before disabling any, so a ship can override
// skills of ships before and after it in the list.
void ShipGroup::TryDisableSkill() {
    const Ships ships = Living(mShipObjectsOnBattleField);
    std::vector<int> overridden;
    for (const ShipObject* ship : ships)
        std::ranges::copy(ship->SkillManager().GetAllOverrideSkills(), std::back_inserter(overridden));
    for (const ShipObject* ship : ships) ship->SkillManager().DisableOverrideSkill(overridden);
}

// Fills living ships up to their new maximum, except a fleet boss, so it must run before they have
// taken damage that should last.
void ShipGroup::SetUpAuraAttribute(const ShipGroup& opponentGroup) {
    const Ships ships = Living(mShipObjectsOnBattleField);
    // Only the ship in slot 0 can strengthen the side's auras, while any living opponent can
    // weaken them. The largest value counts on each side, not the sum.
    const float addition = LargestOf(
        ships, [](auto* ship) { return ship->SlotIndexOnBattleField == 0 ? ship->SkillManager().GetExtraAura() : 0; });
    const float decay = LargestOf(Living(opponentGroup.mShipObjectsOnBattleField),
                                  [](auto* ship) { return ship->SkillManager().GetEnemyDecayAura(); });
    std::vector<ship_info_raw*> fleet;
    for (const auto& data : mShipDataList)
        if (data && data->ShipItem()) fleet.push_back(data->ShipItem()->ShipInfoRaw());

    const auto& fleetAuras = Battle().Info().FleetAuras;
    for (const auto& data : mShipDataList) {
        if (!data) continue;
        data->CalAuraAttribute(addition, decay, fleet);
        data->CalFleetAuraAttribute(fleetAuras, mIsPlayerSide);
    }
    for (ShipObject* ship : ships) ship->SkillManager().AddFleetAuraSkill(fleetAuras, mIsPlayerSide);
    for (ShipObject* ship : ships)
        if (!ship->Data().IsFleetBoss) ship->SetCurrentHp(std::max(1.0f, ship->GetShipAttribute(Attr::HP)));
}

void ShipGroup::Dispose(float time) {
    for (const auto& ship : mShipObjects) ship->Dispose();
    // The pictures may outlast the ships' disposal by the given time, which runs on the real
    // clock.
    if (time > 0) Clock::Instance().real.After(time, Guard(this, &ShipGroup::ReleasePicture));
    else ReleasePicture();
}

void ShipGroup::ReleasePicture() {
    // The flag makes a second release harmless.
    if (!std::exchange(mHasPicture, false)) return;
    for (const auto& ship : mShipObjects) ship->UnloadShipObject();
    Stage().ReleaseFormation(*this);
}

// --- The ships on the field

ShipObject* ShipGroup::GetShipAt(int index) const {
    return index >= 0 && index < std::ssize(mShipObjectsOnBattleField) ? mShipObjectsOnBattleField[index] : nullptr;
}

// A sunk boss decides the battle even if its escorts are alive. A field without ships also counts
// as dead.
bool ShipGroup::IsAllShipsDead() const {
    return AliveCount() == 0 ||
           FirstOf(mShipObjectsOnBattleField, [](auto* ship) { return IsDead(ship) && ship->Data().IsBoss(); });
}

int ShipGroup::AliveCount() const { return CountIf(mShipObjectsOnBattleField, IsAlive); }

int ShipGroup::DeadCount() const { return CountIf(mShipObjectsOnBattleField, IsDead); }

bool ShipGroup::IsShipAlive(uint64_t shipId) const {
    return FirstOf(mShipObjectsOnBattleField,
                   [=](auto* ship) { return IsAlive(ship) && ship->Data().ShipCardId == shipId; });
}

// The stage is told only about real changes.
void ShipGroup::SetIsVisible(bool isVisible) {
    if (std::exchange(mIsVisible, isVisible) != isVisible) Stage().SetGroupVisible(*this, isVisible);
}

void ShipGroup::SetCurrentSpeedType(ShipMovingSpeedType type) {
    mCurrentSpeedType = type;
    SetShipSpeedType(type == ShipMovingSpeedType::Stopped ? 0 : type == ShipMovingSpeedType::SpeedingUp ? 1 : 0.5f);
}

void ShipGroup::SetShipSpeedType(float speedRate01) {
    for (ShipObject* ship : mShipObjectsOnBattleField) ship->SetCurrentSpeedRate(speedRate01);
}

// --- Summons

int ShipGroup::GetAvailableShipSlotsCount() {
    // Each search continues after the slot found last: with only slots 1 and 3 free, it finds 1,
    // then 3, then -1, and the count is 2.
    mLastMaxSummonCount = 0;
    for (int slot = FindAvailableShipSlot(0); slot >= 0; slot = FindAvailableShipSlot(slot + 1)) ++mLastMaxSummonCount;
    return mLastMaxSummonCount;
}

int ShipGroup::FindAvailableShipSlot(int beginIndex) const {
    for (int slot = std::max(0, beginIndex); slot < Stage().SlotCount(*this); ++slot) {
        const ShipObject* ship = GetShipAt(slot);
        // A slot is free if the field list ends before it or if it holds a sunk summoned ship.
        // Wrecks of the original fleet, with summon group 0, keep their slots.
        if (!ship || (!ship->IsAlive() && ship->Data().SummonGroup() > 0)) return slot;
    }
    return -1;
}

ShipObject* ShipGroup::FindShipToReuse(int summonGroupId) const {
    const auto fits = [=](const ShipObject* ship) {
        return ship->Data().SummonGroup() == summonGroupId && IsDead(ship);
    };
    // Wrecks still on the field come first, then those that another summon has pushed off it.
    ShipObject* sunk = FirstOf(mShipObjectsOnBattleField, fits);
    return sunk ? sunk : FirstOf(mReusableSummonedWarships, fits);
}

// Puts the ship into a slot. A wreck in this slot moves to the ship's previous slot, if it had one.
void ShipGroup::PutOnField(ShipObject& ship, int slot) {
    Ships& field = mShipObjectsOnBattleField;
    std::erase(mReusableSummonedWarships, &ship);
    ShipObject* wreck = GetShipAt(slot);
    // If the ship is already on the field, it swaps places with the wreck. In a field of A, w1, B,
    // w2, reusing w2 for slot 1 gives A, w2, B, w1. The wreck can't be null here: SummonWarship
    // passes the first free slot, which is not behind the ship's own. It can be the ship itself,
    // and then nothing moves.
    if (const auto old = std::ranges::find(field, &ship); old != field.end()) {
        *old = wreck;
        wreck->SlotIndexOnBattleField = ship.SlotIndexOnBattleField;
    } else if (wreck) {
        mReusableSummonedWarships.push_back(wreck);
    }
    // Without a wreck, the first free slot is the one right after the last entry, so appending
    // puts the ship at this index.
    if (wreck) field[slot] = &ship;
    else field.push_back(&ship);

    // Another enemy may already have this slot, because each enemy's row in battle_npc defines its slot. In this case,
    // the ship gets the first free slot.
    const auto isTaken = [&](int each) {
        return FirstOf(field, [&](auto* other) {
            return other != &ship && other->SlotIndexOnBattleField == each &&
                   (other->IsAlive() || other->Data().SummonGroup() == 0);
        });
    };
    // Living ships and wrecks of the original fleet hold their slots. If 0 and 1 are held, the
    // ship gets 2.
    if (isTaken(slot))
        for (slot = 0; isTaken(slot);) ++slot;
    ship.SlotIndexOnBattleField = slot;
    GamePlay().AddShipToBattleFieldList(&ship);
}

void ShipGroup::SummonWarship(int summonGroupId, Callback<void(ShipObject*)> onSummoned) {
    // A group id of 0 or less, or a full field, ends in a call of onSummoned with null.
    const int slot = summonGroupId > 0 ? FindAvailableShipSlot(0) : -1;
    if (slot < 0) return onSummoned(nullptr);
    // A reused ship needs no loading, so onSummoned runs before this method returns. For a new
    // ship, it runs after the model has loaded.
    if (ShipObject* ship = FindShipToReuse(summonGroupId)) {
        ship->ResetForSummon();
        PutOnField(*ship, slot);
        ship->View().PutOnSlot();
        onSummoned(ship);
        return AddTeamAuraEffect(*ship);
    }

    const PveSingleRoundInfo* round = Battle().CurrentRoundInfo();
    auto data = round ? round->GetSummonShipData(summonGroupId) : nullptr;
    if (!data) return onSummoned(nullptr);
    // The group keeps the data, because the ship works on it by reference.
    ShipObject& ship = CreateShip(*mSummonedData.emplace_back(std::move(data)), slot);
    // The ship takes part in the battle from here on, and only its picture waits for the model.
    PutOnField(ship, slot);
    ship.SetCurrentHp(ship.GetRealMaxHp());
    ship.SkillManager().InitializeSkills();
    AddTeamAuraEffect(ship);
    ship.LoadShipObject(Guard(&ship, [&ship, onSummoned] {
        ship.View().PutOnSlot();
        onSummoned(&ship);
    }));
}

void ShipGroup::AddTeamAuraEffect(ShipObject& ship) {
    auto auras = Where(AurasOf({ship.Data().SharedItem()}), [](auto* aura) { return aura->aura_type == 1; });
    if (auras.empty()) return;
    mShipsWithAddedAuras.push_back(&ship);
    ship.Data().AddAuraEffectOnBattleStarted(auras);

    // Keeps only auras that the side doesn't have yet. If a ship brings auras 5 and 7 and 5 is
    // already active, the ship itself gets both, but only 7 is passed on to others.
    std::erase_if(auras, [&](const skill_aura_raw* aura) { return std::ranges::count(mTeamAuraIds, aura->id); });
    for (const skill_aura_raw* aura : auras) mTeamAuraIds.push_back(aura->id);
    if (auras.empty()) return;
    for (ShipObject* other : mShipObjectsOnBattleField) {
        if (std::ranges::count(mShipsWithAddedAuras, other)) continue;
        other->Data().AddAuraEffectOnBattleStarted(auras);
        mShipsWithAddedAuras.push_back(other);
    }
}

// EndTeamAura calls this when no living ship carries the aura any more.
void ShipGroup::RemoveTeamAura(int auraId) {
    RemoveTeamAuraId(auraId);
    for (const auto& ship : mShipObjects) {  // includes removed wrecks, because they may be summoned again
        ship->Data().ResetAuraEffect(auraId);
        // Losing the aura may lower the maximum, so current hit points must be brought back within
        // it.
        ship->KeepHpWithinMaximum();
        RemoveAuraEffectShip(ship.get());
    }
}
