/*
 * Fills the record of one battle and answers questions about it. InitPlayerTeam stores the
 * confirmed team and copies of its ships, which the ship count and the ship types of both sides
 * are then drawn from. LoadSettings and SaveSettings use the same key, so PvE modes share one
 * record and the other modes another. Services are looked up at each call, and a missing one gives
 * an empty or false answer, or nothing saved.
 */
#include "battle/records/battle_info.h"

#include <algorithm>

#include "protocol/battle/battle_settings.pb.h"
#include "services/account/custom_data_service.h"
#include "services/battle/multi_battle_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"

void BattleInfoBase::InitPlayerTeam(const BattleTeam& teamInfos) {
    constexpr uint32_t kMaxSlots = 64;  // more than any formation has
    const auto* hangar = ServiceManager::Instance().GetService<ShipBagService>();
    for (const protocol::BattleTeamInfo& entry : teamInfos) {
        // The entry is kept even if the hangar lacks the ship, so PlayerShipCountInBattle can
        // exceed the number of ships in PlayerShips.
        PlayerTeam.push_back(entry);
        const auto ship = hangar ? hangar->GetShip(entry.ship_id()) : nullptr;
        if (!ship || entry.idx() >= kMaxSlots) continue;
        // Entries may come in any order and leave gaps: slots 0 and 3 give a size of 4, with null
        // in slots 1 and 2. The limit above bounds this growth.
        if (entry.idx() >= PlayerShips.size()) PlayerShips.resize(entry.idx() + 1);
        PlayerShips[entry.idx()] = ship->Clone();
    }
    PlayerShipCountInBattle = InBattlePlayerShipCount();
}

int BattleInfoBase::InBattlePlayerShipCount() const {
    // An entry with ship id 0 is a slot without a ship.
    return static_cast<int>(std::ranges::count_if(PlayerTeam, [](const auto& entry) { return entry.ship_id() != 0; }));
}

bool BattleInfoBase::IsInMultiBattle() const {
    const auto* series = ServiceManager::Instance().GetService<MultiBattleService>();
    return series && series->IsPlayingMultiBattle();
}

bool BattleInfoBase::CanPlayerSwitchAutoPlay() {
    const auto* unlocks = ServiceManager::Instance().GetService<SystemUnlockService>();
    return unlocks && unlocks->IsSystemUnlocked(protocol::SysBattleAuto);
}

std::optional<BattleSettings> BattleInfoBase::LoadSettings() const {
    auto* records = ServiceManager::Instance().GetService<CustomDataService>();
    const auto saved = records ? records->Get<protocol::BattleConfigSerialization>(BattleConfigKey()) : nullptr;
    if (!saved) return std::nullopt;
    // While auto-play is locked, a saved "on" is returned as off, but the record itself stays as
    // it is.
    return BattleSettings{saved->battle_speed_index(), saved->auto_play_enabled() && CanPlayerSwitchAutoPlay()};
}

void BattleInfoBase::SaveSettings(const BattleSettings& settings) {
    auto* records = ServiceManager::Instance().GetService<CustomDataService>();
    if (!records) return;
    const auto saved = std::make_shared<protocol::BattleConfigSerialization>();
    saved->set_battle_speed_index(settings.battleSpeedIndex);
    saved->set_auto_play_enabled(settings.autoPlayEnabled);
    records->Set(BattleConfigKey(), saved);
    records->Save();
}

void BattleInfoBase::OnBattleEnd(bool isPlayerVictory, float battleTime, int battleTurnCount, bool isPlayerSurrendered,
                                 int playerShipSurvivalCount) {
    BattleResult->IsBattleEnd = true;
    BattleResult->IsPlayerVictory = isPlayerVictory;
    BattleResult->IsPlayerSurrendered = isPlayerSurrendered;
    // Shorter battles count as 2 seconds, so 0.8 becomes 2.
    BattleResult->BattleTime = std::max(battleTime, 2.0f);
    BattleResult->BattleTurnCount = battleTurnCount;
    BattleResult->PlayerSurvivalShipCount = playerShipSurvivalCount;
}

std::set<int> BattleInfoBase::KindsOfBothSides() const {
    std::set<int> kinds = KindsOf(PlayerShips);
    // Types on both sides appear once: 101 and 102 against 102 and 103 give three.
    if (Opponent) kinds.merge(KindsOf(Opponent->ships));
    return kinds;
}

std::set<int> BattleInfoBase::KindsOf(const TeamShips& ships) {
    std::set<int> kinds;
    for (const auto& ship : ships)
        if (ship) kinds.insert(ship->ShipCfgId());
    return kinds;
}
