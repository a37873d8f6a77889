/*
 * Decides which ship acts next and holds the state around the turns of a battle. Choosing a ship
 * first empties two queues, for first attacks and extra turns; only then do the action bars
 * decide, and they advance by the time that passes until the chosen ship's turn. Events of the hub
 * keep the rest up to date: kills and turns of the wave, the damage to a fleet boss, and the hints
 * on the stage. The player's auto battle and speed are loaded by Init() and saved by Dispose(), so
 * the battle's record and timer must exist at both times.
 */
#include "battle/rules/battle_game_play_controller.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "battle/records/pve_battle_infos.h"

namespace {

constexpr float kSameActionValue = 0.00001f;

// Returns the speed that decides which ship acts next.
float FillRateOf(const ShipObject& ship) {
    // With a speed of 100, an extra rate of 0.2 gives 120, and -1 gives 0, which takes the ship
    // out of the race.
    const float speed = ship.GetShipAttribute(Attr::SPEED),
                extra = ship.GetShipAttribute(Attr::BATTLE_EXTRA_ACTION_FILL_RATE);
    return std::abs(extra) > 0.00001f ? speed * (1 + extra) : speed;
}

// Leaves out ships whose bars stand still. FindNextActShip() divides by the fill rate, so a rate
// of zero must not get through.
bool Fills(const ShipObject* ship) { return ship->CanUpdateActionBar() && FillRateOf(*ship) > 0; }

std::optional<StateTagType> FireOrFloodingOf(const BattleBuff& buff) {
    // Fire is tested first, so a buff with both tags counts as fire, both when it is added and
    // when it is removed.
    for (const StateTagType tag : {StateTagType::Onfire, StateTagType::Flooding})
        if (buff.HasStateTag(tag)) return tag;
    return std::nullopt;
}

}  // namespace

void BattleGamePlayController::Init() {
    mIsInitialized = true;
    RegisterEvents();
    LoadBattleConfig();
}

void BattleGamePlayController::Dispose() {
    UnregisterEvents();
    // Before initialisation, saving would overwrite the player's settings with the defaults.
    if (mIsInitialized) SaveBattleConfig();
}

void BattleGamePlayController::RegisterEvents() {
    BattleEventController& hub = Hub();
    hub.OnBattleRoundIndexChangedListener.Append(this, &BattleGamePlayController::OnRoundIndexChanged);
    hub.OnBattleRoundEndListener.Append(this, &BattleGamePlayController::OnBattleRoundEnd);
    hub.OnShipDeadListener.Append(this, &BattleGamePlayController::OnShipDead);
    hub.OnShipAddBuffListener.Append(this, &BattleGamePlayController::OnShipShipAddedBuff);
    hub.OnShipRemoveBuffListener.Append(this, &BattleGamePlayController::OnShipShipRemovedBuff);
    hub.OnBattleCloseupStartListener.Append(this, &BattleGamePlayController::OnBattleCloseupStart);
    hub.OnBattleCloseupEndListener.Append(this, &BattleGamePlayController::OnBattleCloseupEnd);
    hub.OnShipClickedListener.Append(this, &BattleGamePlayController::OnClickedOnShip);
    // In other modes nothing adds to the total damage, so it stays at zero.
    if (Battle().Info().ModeType == protocol::BattleModeFleetBoss)
        hub.OnShipHpChangedListener.Append(
            this, [this](ShipObject*, const DamageInfo& info, const Vector3&, bool) { OnMadeDamageToBoss(info); });
}

void BattleGamePlayController::UnregisterEvents() {
    BattleEventController& hub = Hub();
    // Each event used in RegisterEvents() must be listed below as well, including the one that
    // only fleet boss battles use.
    const auto leave = [this](auto&... events) { (events.Remove(this), ...); };
    leave(hub.OnBattleRoundIndexChangedListener, hub.OnBattleRoundEndListener, hub.OnShipDeadListener,
          hub.OnShipAddBuffListener, hub.OnShipRemoveBuffListener, hub.OnBattleCloseupStartListener,
          hub.OnBattleCloseupEndListener, hub.OnShipClickedListener, hub.OnShipHpChangedListener);
}

void BattleGamePlayController::PveBattleLevelReplayInitialize() {
    ClearShipList();
    mFirstAttackActionQueue.clear();
    mHighPriorityActionQueue.clear();
    mCurrentActingShip = CurrentSelectedActionTarget = nullptr;
    SetCurrentFocusTarget(nullptr);
    mCurrentTotalBattleTurnCount = 0;
    mTotalDamageToFleetBoss = 0;
    mIsPlayerSurrendered = mIsInTriggeringPendingSkills = false;
    Chain = {};
    // After a series, brings back the player's own setting. The exchange empties the stored value,
    // so this happens once and later saves use the live setting again.
    if (mAutoPlayBeforeSeries && !Battle().Info().IsInMultiBattle())
        mAutoPlayEnabled = *std::exchange(mAutoPlayBeforeSeries, std::nullopt);
    InitBattleSpeed();
}

// The battle goes on, so turn counts, queues and damage are kept, unlike in a replay.
void BattleGamePlayController::ReviveAndContinueInitialize() {
    mIsPlayerSurrendered = false;
    InitBattleSpeed();
}

void BattleGamePlayController::InitBattleSpeed() {
    Battle().Timer().SetCurrentSpeedUpValueIndex(Battle().Timer().CurrentSpeedUpValueIndex());
    OnLoadBattleConfigListener.Raise();
}

// Both groups are dereferenced, so they must exist before the wave is initialised.
void BattleGamePlayController::OnBattleRoundInit() {
    InitShipsOnRoundInit(*Battle().PlayerShipGroup(), *Battle().CurrentEnemyGroup());
}

void BattleGamePlayController::InitShipsOnRoundInit(const ShipGroup& playerGroup, const ShipGroup& enemyGroup) {
    // Starting from zero lets the passives for the first kill trigger again in each wave.
    mPlayerShipKilledThisRound = mEnemyShipKilledThisRound = 0;
    ClearShipList();
    for (const ShipGroup* group : {&playerGroup, &enemyGroup})
        for (ShipObject* ship : group->ShipObjectsOnBattleField()) {
            // The player's ships come first. A ship is in the list before its own initialisation
            // runs, but the ships after it are not yet.
            AddShipToList(ship);
            ship->InitOnRoundInit();
        }
}

void BattleGamePlayController::AddShipToBattleFieldList(ShipObject* ship) {
    // A ship listed twice would have its action bar filled twice in each update.
    if (!std::ranges::count(mShipsOnBattleFieldList, ship)) AddShipToList(ship);
}

void BattleGamePlayController::OnBattleRoundEnd() {
    // Walks a copy, so the loop stays valid if clearing a buff changes the list.
    for (ShipObject* ship : CopyOf(mShipsOnBattleFieldList)) {
        ship->SetActionValue(0);
        ship->View().ClearStateEffects();
        ship->BuffManager().ClearAllBuff();
        ship->SkillManager().ResetCountOnEndTurn();
        ship->ClearCurrentActionTurnCount();
    }
    IsInExtraTurn = false;
    ExtraTurnSourceId = -1;
    mHighPriorityActionQueue.clear();
    SetCurrentFocusTarget(nullptr);
    Stage().ShowSelfHint(nullptr);
}

// --- Turn order

ShipObject* BattleGamePlayController::ChooseNextActShip() {
    ShipObject* ship = nullptr;
    // Must run before the acting ship is replaced, because ties are decided by the side of the
    // ship that acted before.
    const float passTime = FindNextActShip(ship);
    if (ship) SetCurrentActingShip(ship);
    UpdateShipActionBar(passTime);
    return ship;
}

void BattleGamePlayController::SetCurrentActingShip(ShipObject* ship) {
    mCurrentActingShip = ship;
    Stage().ShowSelfHint(ship->IsPlayerSide() ? ship : nullptr);
    // Clears the skill before the event, so that listeners start from an empty choice.
    ship->SkillManager().SetCurrentSkill(nullptr);
    Hub().OnCurrentActingShipChanged(ship);
}

ShipObject* BattleGamePlayController::TakeFromQueues() {
    // First attacks go before extra turns. Ships that died while waiting are dropped, and only the
    // second queue marks the turn as an extra turn.
    while (!mFirstAttackActionQueue.empty()) {
        ShipObject* ship = mFirstAttackActionQueue.front();
        mFirstAttackActionQueue.pop_front();
        if (ship->IsAlive()) return ship;
    }
    while (!mHighPriorityActionQueue.empty()) {
        const auto [ship, sourceActionId] = mHighPriorityActionQueue.front();
        mHighPriorityActionQueue.pop_front();
        if (!ship->IsAlive()) continue;
        IsInExtraTurn = true;
        ExtraTurnSourceId = sourceActionId;
        return ship;
    }
    return nullptr;
}

float BattleGamePlayController::FindNextActShip(ShipObject*& next) {
    // Must come before the queues are read: TakeFromQueues() sets both values again for an extra
    // turn.
    IsInExtraTurn = false;
    ExtraTurnSourceId = -1;
    for (ShipObject* ship : mShipsOnBattleFieldList) ship->isCounterAttack = false;
    next = TakeFromQueues();
    if (next) return 0;

    const Ships ships = Where(mShipsOnBattleFieldList, Fills);
    const float full = SystemConfig::MaxTimeToActInBattle, factor = SystemConfig::ActionValueChangePercent;
    float time = std::numeric_limits<float>::max();
    for (const ShipObject* ship : ships) {
        const float missing = full - ship->ActionValue();
        // Time passes in whole steps: with 250 missing, a fill rate of 100 and a factor of 1, 2.5
        // becomes 3. A bar that is already full counts as one step. The shortest time of all
        // candidates is used.
        time = std::min(time, missing <= 0 ? 1 : std::ceil(missing / (FillRateOf(*ship) * factor)));
    }

    // Rounding up can fill several bars in the same step, and then the fullest one wins. After 3
    // steps, a ship with 250 missing and a rate of 100 is 50 over, and one with 200 missing and a
    // rate of 90 is 70 over, so the second acts.
    const auto projected = [=](const ShipObject* ship) {
        return ship->ActionValue() + time * FillRateOf(*ship) * factor;
    };
    const float highest = LargestOf(ships, projected);
    // On a tie, the side that acted last goes first, or the player before the first turn. Within a
    // side, the lower slot wins. This works because false sorts before true in the pair.
    const bool favouredSide = !mCurrentActingShip || mCurrentActingShip->IsPlayerSide();
    const auto rank = [=](const ShipObject* ship) {
        return std::pair(ship->IsPlayerSide() != favouredSide, ship->SlotIndexOnBattleField);
    };
    for (ShipObject* ship : ships) {
        const float value = projected(ship);
        if ((value == highest || highest - value < kSameActionValue) && (!next || rank(ship) < rank(next))) next = ship;
    }
    // Without candidates, the ship stays null and no time passes.
    return next ? time : 0;
}

void BattleGamePlayController::UpdateShipActionBar(float passTime) {
    if (passTime > kTiny)
        for (ShipObject* ship : mShipsOnBattleFieldList) {
            if (!ship->CanUpdateActionBar()) continue;
            // A negative speed counts as zero, so passing time does not lower a bar.
            const float speed = std::max(0.0f, ship->GetShipAttribute(Attr::SPEED));
            ship->SetActionValue(ship->ActionValue() + speed * passTime * SystemConfig::ActionValueChangePercent);
        }
    // Sorts even if no time has passed, as happens for queued turns. Ships with equal bars keep
    // their order. This reorders the list that AllShipsOnBattleField() returns, so don't call it
    // while walking that list.
    std::ranges::stable_sort(mShipsOnBattleFieldList, std::greater(), &ShipObject::ActionValue);
}

void BattleGamePlayController::AddToHighPriorityQueue(ShipObject* ship, int count, int sourceActionId) {
    // Each extra turn is a separate entry. A count of zero or less adds nothing.
    for (int i = 0; i < count; ++i) mHighPriorityActionQueue.push_back({ship, sourceActionId});
}

void BattleGamePlayController::UpdateToNextTurn() {
    ++mCurrentTotalBattleTurnCount;
    ++mCurrentBattleTurnCount;
    // Skills may still be in progress here, so their nesting is carried over. Only the uses and
    // the cut mark start afresh.
    Chain = {.nesting = Chain.nesting};
}

// --- After an action

Task<> BattleGamePlayController::TriggerPendingSkills() {
    mIsInTriggeringPendingSkills = true;
    // Uses an index and reads the size each time, because the list can grow while a skill is
    // awaited. Ships added at the end get their turn in this loop too.
    for (size_t i = 0; i < mShipsOnBattleFieldList.size(); ++i) {
        BattleSkillManager& skills = mShipsOnBattleFieldList[i]->SkillManager();
        if (skills.HasPendingPassiveSkills()) co_await skills.TriggerPendingPassiveSkills();
    }
    mIsInTriggeringPendingSkills = false;
}

void BattleGamePlayController::TriggerPendingRevive() {
    for (ShipObject* ship : Where(mShipsOnBattleFieldList, &ShipObject::IsPendingRevive))
        if (std::ranges::count(ship->OwnSide(), ship))  // skips ships that a summoned ship has replaced
            ship->TriggerPendingRevive();
}

void BattleGamePlayController::ClearAllHiddenBuffAndReleaseGC() {
    for (size_t i = 0; i < mShipsOnBattleFieldList.size(); ++i) {
        mShipsOnBattleFieldList[i]->BuffManager().ClearHiddenBuff(false);
        mShipsOnBattleFieldList[i]->BuffManager().ReleaseBuffInGC();
    }
}

void BattleGamePlayController::OnShipDead(ShipObject* ship, ShipObject*) {
    ship->ClearCurrentActionTurnCount();
    // Buffs that last only as long as their caster lives may sit on ships of either side. A copy
    // is walked, since removing them may have effects on the list.
    for (ShipObject* each : CopyOf(mShipsOnBattleFieldList))
        each->BuffManager().RemoveBuff(
            {.buffTagId = static_cast<int>(StateTagType::RemoveOnCasterDead), .caster = ship});
    if (ship == mCurrentFocusTarget) SetCurrentFocusTarget(nullptr);
    // The increment comes first, so only the first loss of a side in a wave gives 1 and triggers
    // the passives of its rivals. The second loss gives 2 and does nothing.
    if (++(ship->IsPlayerSide() ? mPlayerShipKilledThisRound : mEnemyShipKilledThisRound) == 1)
        TriggerOnAll(ship->RivalSide(), Timing::PassiveTriggerOnFirstKillThisRound);
}

void BattleGamePlayController::OnShipShipAddedBuff(ShipObject* hostShip, BattleBuff* buff) {
    if (const auto tag = FireOrFloodingOf(*buff)) hostShip->View().AddFireOrFlooding(*tag);
}

void BattleGamePlayController::OnShipShipRemovedBuff(ShipObject* hostShip, BattleBuff* buff) {
    if (const auto tag = FireOrFloodingOf(*buff)) hostShip->View().RemoveFireOrFlooding(*tag);
}

void BattleGamePlayController::OnBattleCloseupStart() {
    // Only the hints are hidden. The acting ship and the focus target are kept, so
    // OnBattleCloseupEnd() can show them again.
    Stage().ShowSelfHint(nullptr);
    Stage().ShowFocusHint(nullptr);
}

void BattleGamePlayController::OnBattleCloseupEnd() {
    if (mCurrentActingShip && mCurrentActingShip->IsPlayerSide()) Stage().ShowSelfHint(mCurrentActingShip);
    Stage().ShowFocusHint(mCurrentFocusTarget);
}

void BattleGamePlayController::OnMadeDamageToBoss(const DamageInfo& info) {
    // Heals and damage to the player's own ships don't count towards the total.
    if (info.Target->IsPlayerSide() || info.IsHeal) return;
    mTotalDamageToFleetBoss += info.RealDamage;
    // The cast gives null for another type of record; the total here and its event work without
    // it.
    if (auto* record = dynamic_cast<FleetBossBattleInfo*>(&Battle().Info())) record->UpdateTotalDamage(info.RealDamage);
    Hub().OnFleetBossTotalDamageChanged(mTotalDamageToFleetBoss);
}

// --- The player

void BattleGamePlayController::ToggleAutoPlay() {
    mAutoPlayEnabled = !mAutoPlayEnabled;
    // Clicks set a focus target only during auto battle, so none may remain when it is switched
    // off.
    if (!mAutoPlayEnabled) SetCurrentFocusTarget(nullptr);
    OnToggleAutoPlayListener.Raise();
}

void BattleGamePlayController::LoadBattleConfig() {
    const std::optional<BattleSettings> saved =
        Battle().Info().IsTutorialMode() ? std::nullopt : Battle().Info().LoadSettings();
    mAutoPlayBeforeSeries.reset();
    // During a series the saved choice is put aside and the live setting is left as it is. Without
    // saved settings, the choice put aside is off.
    if (Battle().Info().IsInMultiBattle()) mAutoPlayBeforeSeries = saved && saved->autoPlayEnabled;
    if (!saved) return;
    if (!mAutoPlayBeforeSeries) mAutoPlayEnabled = saved->autoPlayEnabled;
    Battle().Timer().SetCurrentSpeedUpValueIndex(saved->battleSpeedIndex);
    OnLoadBattleConfigListener.Raise();
}

void BattleGamePlayController::SaveBattleConfig() const {
    // During a series this saves the choice that was put aside: if it was off and the series runs
    // with auto battle on, off is written.
    Battle().Info().SaveSettings(
        {Battle().Timer().CurrentSpeedUpValueIndex(), mAutoPlayBeforeSeries.value_or(mAutoPlayEnabled)});
}

void BattleGamePlayController::PlayerSurrender() {
    // Set before the event, so that its listeners can tell a surrender from another ending.
    mIsPlayerSurrendered = true;
    Hub().OnBattleWillEnd();
}

void BattleGamePlayController::SetCurrentFocusTarget(ShipObject* ship) {
    // Works as a switch: focusing ship A twice leaves no focus, while A and then B leaves B. Null
    // clears the focus in either case.
    mCurrentFocusTarget = ship == mCurrentFocusTarget ? nullptr : ship;
    Stage().ShowFocusHint(mCurrentFocusTarget);
}

void BattleGamePlayController::OnClickedOnShip(ShipObject* ship) {
    if (mAutoPlayEnabled && ship && ship->IsAlive() && !ship->IsPlayerSide()) SetCurrentFocusTarget(ship);
}

void BattleGamePlayController::ShowSkillPossibleTargetsHint(ShipObject* caster, const Ships& targets) {
    Hub().OnUpdateSkillPossibleTargets(true, caster, targets);
}

void BattleGamePlayController::HideSkillPossibleTargetsHint() {
    // The null caster and the empty list carry no meaning; listeners must go by the flag.
    Hub().OnUpdateSkillPossibleTargets(false, nullptr, {});
}
