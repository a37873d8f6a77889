// Part of ShipBagService: calculates and saves the powers of all ships.
#include "config/ship_info_raw.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/player/player_types.pb.h"
#include "protocol/ship/ship.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"

namespace {

// Without the player card, the raid rank is unknown, and no power can be calculated.
bool HasPlayerCard() { return Service<UserService>().PlayerCardInfo() != nullptr; }

}  // namespace

void ShipBagService::LoadPlayerAndShipPowers(uint64_t playerId) {
    // Comes first because it may save the old cache, which needs the old mPlayerId.
    UnloadPlayerAndShipPowers();
    mPlayerId = playerId;
    mPowerCache.LoadData(playerId);
}

void ShipBagService::UnloadPlayerAndShipPowers() {
    if (mPowerPass) mPowerPass->Stop();
    // A pass stopped halfway never resets mIsUpdatingShipsPower, so the flag still shows here that
    // it was unfinished.
    if (mIsUpdatingShipsPower || mSavePowersCall != 0) {
        // Some cached powers may be outdated. Without a last raid rank, the next login recalculates them all.
        mPowerCache.playerPower.clear_last_raid_rank();
        mPowerCache.SaveData(mPlayerId);
    }
    // Otherwise the delayed save could run after another player has been loaded.
    Clock::Instance().real.Cancel(std::exchange(mSavePowersCall, 0));
    mIsUpdatingShipsPower = mNeedUpdateAllShips = false;
    mPowerCache = {};
    mPlayerId = 0;
}

ShipBagService::Ship ShipBagService::GetNewShipItemForShipBag(const protocol::ShipInfo& shipInfo) {
    auto ship = ShipItemData::FromServer(shipInfo);
    if (!ship) return nullptr;
    // For an unknown id this adds an empty record, which the next line replaces in the cache. It
    // is done after the null check, so a ship that can't be created leaves no entry.
    ShipPower::Record& power = mPowerCache.ships[shipInfo.id()];
    if (!power) power = ShipPower(shipInfo.id()).Powers;
    ship->UpdatePowerFromLocalCache(power);
    return ship;
}

// Call it only when the bag is complete, because the powers of ships not yet in it are dropped
// too.
void ShipBagService::DropPowersOfLostShips() {
    std::erase_if(mPowerCache.ships, [this](const auto& entry) { return !IsExist(entry.first); });
    mPowerCache.SaveData(mPlayerId);
}

void ShipBagService::UpdatePlayerTotalPowers() {
    std::vector<ShipPower::Record> powers;
    for (const Ship& ship : GetAllShip()) powers.push_back(ship->NeedPowers().Powers);
    mPowerCache.UpdateTotalPowers(powers);
    Service<UserService>().UpdatePlayerPower(protocol::PlayerPower,
                                             static_cast<uint32_t>(mPowerCache.playerPower.player_total_power()));
}

// The totals are updated at once, but each call restarts the delay before saving. Calls at 0, 2
// and 4 seconds lead to one attempt at 9 seconds.
void ShipBagService::SavePowersToLocalCache() {
    UpdatePlayerTotalPowers();
    constexpr double kDelay = 5;
    Timeline& time = Clock::Instance().real;
    time.Cancel(mSavePowersCall);
    mSavePowersCall = time.After(kDelay, Guard(this, [this] {
                                     // Reset first, because UnloadPlayerAndShipPowers takes any
                                     // other value for a save still to come.
                                     mSavePowersCall = 0;
                                     TrySavePowers();
                                 }));
}

void ShipBagService::TrySavePowers() {
    // Returns before any flag is cleared, so the changes are still marked for a later attempt.
    if (!HasPlayerCard()) return;
    bool hasChanged = false;
    for (const Ship& ship : GetAllShip())
        hasChanged |= std::exchange(ship->NeedPowers().IsWaitSavePowerToLocalCache, false);
    if (hasChanged) DoSavePowers();
}

void ShipBagService::DoSavePowers() {
    if (HasPlayerCard()) mPowerCache.SaveData(mPlayerId);
}

// Color 0 selects all ships. They are only marked here and calculated by the pass.
void ShipBagService::UpdateAllShipPower(int colorType) {
    for (const Ship& ship : GetAllShip())
        if (colorType == 0 || colorType == ship->ShipInfoRaw()->color_type) ship->UpdatePowerLater();
    TryUpdateAllPendingShipsPower();
}

void ShipBagService::TryUpdateAllPendingShipsPower() {
    if (!HasPlayerCard()) return;
    // Set even while a pass is running, which then makes another round instead of a second pass
    // starting beside it.
    mNeedUpdateAllShips = true;
    if (!mIsUpdatingShipsPower) mPowerPass = UpdatePendingShipsPower();
}

// Iterates backwards, because ships may be removed during the loop.
Task<> ShipBagService::UpdatePendingShipsPower() {
    mIsUpdatingShipsPower = true;
    int count = 0;
    // The request is cleared before the round begins, so one that arrives while the loop waits for
    // a frame isn't lost.
    while (std::exchange(mNeedUpdateAllShips, false)) {
        for (int i = GetShipNum() - 1; i >= 0; --i) {
            // The bag may have shrunk during the wait. If 6 ships are left when i is 8, then 8, 7
            // and 6 are skipped and the loop goes on with 5.
            if (i >= GetShipNum() || !GetAllShip()[i]->NeedPowers().IsNeedUpdatePower) continue;
            RunAndLogErrors([&] { TryUpdateShipPower(*GetAllShip()[i]); });
            // Only calculated ships count towards the limit for a frame; ships without a pending
            // update cost no wait.
            if (++count % UPDATE_SHIP_COUNT_EACH_FRAME == 0) co_await NextFrame();
        }
    }
    mIsUpdatingShipsPower = false;
    SavePowersToLocalCache();
}

uint32_t ShipBagService::GetTeamPowerInt(int battleModeType, std::span<const Ship> teamData, const ShipItemData* flag) {
    uint32_t power = 0;
    for (const Ship& ship : teamData)
        if (ship) power += ship->TotalPowerInt();
    if (flag) power += static_cast<int>(flag->GetAuraAndFieldPower(protocol::BattleModeType(battleModeType)));
    return power;
}
