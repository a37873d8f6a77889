// Part of ShipBagService: locks, favourites, and which ships the player has seen and used. Change these records only
// through TryGet, which loads them first.
#include <algorithm>

#include "config/ship_info_raw.h"
#include "framework/storage/player_prefs_manager.h"
#include "framework/storage/storage_keys.h"
#include "framework/time_manager.h"
#include "protocol/activity/checkin_and_shop.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "services/account/custom_data_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

using Locks = protocol::ShipLockSerialization;
using Tags = protocol::ShipTagSerialization;
using SeenKinds = protocol::ReadNewShipSerialization;
using GotKinds = protocol::ShipIndexSerialization;

// Stores the record under its key and then calls SetDirty, because Set alone does not save it.
// ReadNewShip leaves SetDirty out on purpose, so it does not use this function.
template <class Record>
void Upload(const char* key, const std::shared_ptr<Record>& record) {
    Service<CustomDataService>().Set(key, record);
    Service<CustomDataService>().SetDirty();
}

// Works for records whose ships() is a plain list of ids. A null record lists nothing, so callers
// can pass the result of Get unchecked.
template <class Record>
bool Lists(const std::shared_ptr<Record>& record, uint32_t id) {
    return record && std::find(record->ships().begin(), record->ships().end(), id) != record->ships().end();
}

// Entries may be const or mutable. With a mutable list, the iterator can be used to change or
// erase the entry. Without a match it equals end().
template <class Entries>
auto FindShip(Entries& entries, uint32_t shipId) {
    return std::find_if(entries.begin(), entries.end(), [=](const auto& entry) { return entry.ship_id() == shipId; });
}

// An id without a row in the table of ships belongs to no nation, not even to nation 0.
bool IsOfNation(uint32_t cfgId, int nationId) {
    const ship_info_raw* kind = ship_info_raw::GetData(static_cast<int>(cfgId));
    return kind && kind->nation == nationId;
}

PreferenceGroup& StampGroup() { return PlayerPrefsManager::Instance().GetGroup(GlobalDefine::SHIP_SERVICE_TIME_STAMP); }
// The player's id ends the key, so that players on one device keep separate times: player 42 gets
// the constant followed by 42.
std::string StampKey(uint64_t playerId) { return GlobalDefine::SHIP_SERVICE_TIME_STAMP + std::to_string(playerId); }

}  // namespace

// --- Locks

void ShipBagService::LoadShipLockSerialization() {
    mShipLockSerialization = Service<CustomDataService>().Get<Locks>(GlobalDefine::SHIP_LOCK_CONFIG);
}

// Fetches the record again on each call, so a change stored by SetShipLock is seen. As long as
// there is no record, the ship counts as unlocked.
bool ShipBagService::IsShipLocked(uint32_t shipId) {
    LoadShipLockSerialization();
    return Lists(mShipLockSerialization, shipId);
}

// The change runs in the callback of TryGet, so don't count on IsShipLocked giving the new state
// as soon as this returns.
void ShipBagService::SetShipLock(uint32_t shipId, bool isLock) {
    const auto change = [=, this](std::shared_ptr<Locks> locks) {
        auto& ships = *locks->mutable_ships();
        if (!isLock) {
            // remove moves the ids to keep to the front, and erase cuts off the rest. An id that
            // isn't listed changes nothing, but the message is still sent.
            ships.erase(std::remove(ships.begin(), ships.end(), shipId), ships.end());
            SendShipLockNtfMsg(shipId, false);
        } else if (!Lists(locks, shipId)) {
            // Reached only if the id isn't listed yet, so locking twice adds one entry and sends
            // one message.
            ships.Add(shipId);
            SendShipLockNtfMsg(shipId, true);
        }
        Upload(GlobalDefine::SHIP_LOCK_CONFIG, locks);
    };
    Service<CustomDataService>().TryGet<Locks>(GlobalDefine::SHIP_LOCK_CONFIG, Guard(this, change));
}

// This message goes out in addition to the record that SetShipLock uploads, and names just the one
// ship that changed.
void ShipBagService::SendShipLockNtfMsg(uint32_t shipId, bool isLock) {
    protocol::ShipLockNtfMsg notice;
    notice.set_ship_id(shipId);
    notice.set_lock(isLock);
    Send(notice);
}

// Locks the rarest ships always, and other rare ones if they are the first of their type.
void ShipBagService::LockIfPrecious(const ShipItemData& newShip) {
    // Copies the id, type and rarity instead of keeping a reference, because the callback may run
    // when newShip no longer exists.
    const auto decide = [this, id = static_cast<uint32_t>(newShip.Id()), kind = newShip.ShipCfgId(),
                         rarity = newShip.Rarity()](std::shared_ptr<GotKinds>) {
        // HasGotThisShip must be asked before GotNewShip adds the type, or no ship would ever
        // count as the first. Rarity 5 is locked each time, 3 and 4 only for a new type, and 2 or
        // lower not at all.
        if (rarity > 4 || (rarity > 2 && !HasGotThisShip(kind))) SetShipLock(id, true);
        GotNewShip(kind);
    };
    // The callback ignores the record it gets. TryGet is needed because HasGotThisShip takes a
    // record that isn't loaded for one without the type, which would lock ships that aren't the
    // first.
    Service<CustomDataService>().TryGet<GotKinds>(GlobalDefine::GOT_NEW_SHIP_CONFIG, Guard(this, decide));
}

// --- Favourites

void ShipBagService::LoadShipTagSerialization() {
    mShipTagSerialization = Service<CustomDataService>().Get<Tags>(GlobalDefine::SHIP_TAG_CONFIG);
}

// A missing record and a ship without an entry both give None.
ShipTagType ShipBagService::GetShipTag(uint32_t shipId) {
    LoadShipTagSerialization();
    if (!mShipTagSerialization) return ShipTagType::None;
    const auto found = FindShip(mShipTagSerialization->ships(), shipId);
    return found == mShipTagSerialization->ships().end() ? ShipTagType::None : ShipTagType(found->tag_type());
}

// None is not stored: setting it removes the entry, which GetShipTag reads as None again.
void ShipBagService::SetShipTag(uint32_t shipId, ShipTagType tagType) {
    const auto change = [=](std::shared_ptr<Tags> tags) {
        auto& ships = *tags->mutable_ships();
        const auto found = FindShip(ships, shipId);
        if (tagType != ShipTagType::None) {
            // Reuses the ship's entry if there is one, so a ship has one tag at most. Add may move
            // the entries, so found must not be used after it.
            protocol::ShipTagInfo& tag = found == ships.end() ? *ships.Add() : *found;
            tag.set_ship_id(shipId);
            tag.set_tag_type(static_cast<uint32_t>(tagType));
        } else if (found != ships.end()) {
            ships.erase(found);
        }
        Upload(GlobalDefine::SHIP_TAG_CONFIG, tags);
    };
    Service<CustomDataService>().TryGet<Tags>(GlobalDefine::SHIP_TAG_CONFIG, Guard(this, change));
}

// --- The collection

bool ShipBagService::IsShipUnlock(int cfgId) const {
    // Takes the id of a type, not of a single ship. Types stay unlocked here whether or not the
    // player still owns such a ship.
    return std::ranges::count(mShipBagData.UnlockedShips, static_cast<uint32_t>(cfgId)) > 0;
}

// Without a record of seen types, each unlocked type counts as new.
bool ShipBagService::IsNewShip(int cfgId) const {
    return IsShipUnlock(cfgId) &&
           !Lists(Service<CustomDataService>().Get<SeenKinds>(GlobalDefine::READ_NEW_SHIP_CONFIG), cfgId);
}

bool ShipBagService::IsNewShipByNation(int nationId) const {
    return std::ranges::any_of(mShipBagData.UnlockedShips, [&](uint32_t cfgId) {
        return IsOfNation(cfgId, nationId) && IsNewShip(static_cast<int>(cfgId));
    });
}

// Counts unlocked types, not the ships in the bag.
int ShipBagService::GetUnlockNationCount(int nationId) const {
    return static_cast<int>(
        std::ranges::count_if(mShipBagData.UnlockedShips, [=](uint32_t cfgId) { return IsOfNation(cfgId, nationId); }));
}

void ShipBagService::ReadNewShip(int cfgId) {
    const auto change = [=, this](std::shared_ptr<SeenKinds> seen) {
        // Stops here for a type already seen, so OnReadNewShip is raised once for each type.
        if (Lists(seen, cfgId)) return;
        seen->add_ships(cfgId);
        // Set does not save the record. UIShipNationIndexWindow saves it when the player leaves the window.
        Service<CustomDataService>().Set(GlobalDefine::READ_NEW_SHIP_CONFIG, seen);
        // Raised after Set, so that listeners calling IsNewShip find the type in the stored
        // record.
        OnReadNewShip.Raise(cfgId);
    };
    Service<CustomDataService>().TryGet<SeenKinds>(GlobalDefine::READ_NEW_SHIP_CONFIG, Guard(this, change));
}

bool ShipBagService::HasGotThisShip(uint32_t cfgId) const {
    return Lists(Service<CustomDataService>().Get<GotKinds>(GlobalDefine::GOT_NEW_SHIP_CONFIG), cfgId);
}

// Uploads only if the type was added. Further ships of the same type cause no upload.
void ShipBagService::GotNewShip(uint32_t cfgId) {
    const auto change = [=](std::shared_ptr<GotKinds> got) {
        if (Lists(got, cfgId)) return;
        got->add_ships(cfgId);
        Upload(GlobalDefine::GOT_NEW_SHIP_CONFIG, got);
    };
    Service<CustomDataService>().TryGet<GotKinds>(GlobalDefine::GOT_NEW_SHIP_CONFIG, Guard(this, change));
}

// Reports owned ships whose type isn't in UnlockedShips. The list itself isn't changed here, so
// two ships of one missing type send two messages.
void ShipBagService::TryRepairShipIndexStatus() {
    for (const Ship& ship : GetAllShip()) {
        if (IsShipUnlock(ship->ShipCfgId())) continue;
        LogWarning("{}: SipId-{}, ShipCfgId-{}", "RepairTujianShipNtfMsg", ship->Id(), ship->ShipCfgId());
        protocol::RepairTujianShipNtfMsg notice;
        notice.set_ship_id(static_cast<uint32_t>(ship->Id()));
        Send(notice);
    }
}

// Looks for the id of a single ship, unlike IsNewShip, which takes a type.
bool ShipBagService::IsNewReceivedShip(uint64_t shipId) const {
    return std::ranges::count(mShipBagData.NewReceivedShips, shipId) > 0;
}

// --- Times of the last battles

void ShipBagService::LoadShipServiceTime() {
    // Needs mPlayerId and the ships in the bag, since the loaded times are copied into them below.
    const std::string key = StampKey(mPlayerId);
    // Cleared first, so that no times of another player remain if nothing can be loaded.
    mShipServiceStamp.Clear();
    // A key without a readable record means damaged data and is logged. No key at all is normal
    // for a player without saved times.
    if (auto stored = StampGroup().GetRecord<protocol::ShipServiceStampSerialization>(key))
        mShipServiceStamp = std::move(*stored);
    else if (StampGroup().HasKey(key)) LogError("Ship service time save data load failed, error msg = {}", "damaged");
    for (const protocol::ShipServiceStamp& stamp : mShipServiceStamp.ship_stamps())
        if (const Ship ship = GetShip(stamp.ship_id())) ship->TimeStamp = stamp.time_stamp();
}

// Updates the time in the ship and in the record, so that sorting by last battle is right without
// loading again. Calling Save on the group is left to the overload without parameters.
void ShipBagService::SaveShipServiceTime(uint32_t shipId) {
    const Ship ship = GetShip(shipId);
    if (!ship) return;
    const int64_t now = ServerNow();
    ship->TimeStamp = now;
    auto& stamps = *mShipServiceStamp.mutable_ship_stamps();
    const auto found = FindShip(stamps, shipId);
    protocol::ShipServiceStamp& stamp = found == stamps.end() ? *stamps.Add() : *found;
    stamp.set_ship_id(shipId);
    stamp.set_time_stamp(now);
    StampGroup().SetRecord(StampKey(mPlayerId), mShipServiceStamp);
}

void ShipBagService::SaveShipServiceTime() { StampGroup().Save(); }
