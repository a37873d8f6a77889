/*
 * Keeps a local copy of the player's crews and accessories, filled at login and then changed by
 * handlers of server messages. A handler changes mData first and raises its event afterwards, so
 * listeners read the new state. The bag and the ships are separate collections: putting a crew
 * into one does not take it out of the other, which needs a notice of its own. Level-up items are
 * deducted before the server answers, and mCharge remembers them so that a refusal can give them
 * back.
 */
#include "services/crews/crew_service.h"

#include <algorithm>

#include "base/entries.h"
#include "config/crews_info_raw.h"
#include "config/role_init_raw.h"
#include "engine/preferences.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/player/login.pb.h"
#include "services/analytics/lobby_events.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/bag/universal_bag_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/lobby/system_unlock_service.h"
#include "services/service_manager.h"
#include "services/shop/recharge_service.h"
#include "services/siege/fleet_siege_helper.h"

namespace {

// Crews without a config row are kept out of mData, because later code such as GetShipSlotCrew
// reads the row without a null check.
bool IsKnown(const protocol::CrewInfo& crew) { return crews_info_raw::GetData(static_cast<int>(crew.cfg_id())); }

template <class Crews>
auto FindCrew(Crews& crews, uint64_t crewId) {
    // The projection works through the shared pointers in the list, so none of them may be null.
    // The iterator is const or not, as the list is, which lets the removal handler erase with it.
    return std::ranges::find(crews, crewId, &CrewItemData::Id);
}

// Does nothing for a ship that is not in the ship bag, so callers need not check the id first.
void UpdatePowerOf(uint64_t shipId) {
    if (const auto ship = Service<ShipBagService>().GetShip(shipId)) UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
}

const role_init_raw& BagSizes() { return Need(role_init_raw::RoleInitData(), "what a player starts with"); }

// The player id keeps the choices of several accounts on one device apart: player 42 gets
// "CrewQuickLvUpSelection_42".
std::string QuickLevelUpKey(uint64_t playerId) { return fmt::format("CrewQuickLvUpSelection_{}", playerId); }

void TellOffersOfNewCrew(const CommonItemData* crew) {
    Service<RechargeService>().CheckRechargeBundleShopActivityTrigger(protocol::PctObtainCrew, ObtainData{0, crew});
}

}  // namespace

void CrewService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&CrewService::OnUpdateCrewNtfMsg);
    RegisterOnMessageReceived(&CrewService::OnRemoveCrewNtfMsg);
    RegisterOnMessageReceived(&CrewService::OnUpdateShipCrewNtfMsg);
    RegisterOnMessageReceived(&CrewService::OnRemoveShipCrewNtfMsg);
    RegisterOnMessageReceived(&CrewService::OnCrewLvUpAckMsg);
    RegisterOnMessageReceived(&CrewService::OnCrewQuickLvUpAckMsg);
    RegisterOnMessageReceived(&CrewService::OnCrewLvUpFailAckMsg);
    RegisterOnMessageReceived(&CrewService::OnCrewSellAckMsg);
    // These answers go straight to their events and change nothing in mData. The crews themselves
    // move when the update and remove notices arrive.
    PassOn(OnEquipShipCrewAckMsgRsp);
    PassOn(OnChangeEquipShipCrewAckMsgRsp);
    PassOn(OnUnequipShipCrewAckMsgRsp);
    PassOn(OnOnekeyUnequipShipCrewAckMsgRsp);
    PassOn(OnExchangeEquipShipCrewAckMsgRsp);
    PassOn(OnCrewEnchantAckMsgRsp);
    PassOn(OnCrewEnchantSellAckMsgRsp);
}

// The old data must go first, because the two Init methods add to the collections instead of
// replacing them. Analytics come last, when both bag and ships are filled.
void CrewService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    mData = {};
    mCharge = {};
    InitCrewBag(answer.player_assets().crews());
    InitCrewShipInfos(answer.player_assets().crew_ship_infos());
    mPlayerId = answer.base_info().player_id();
    TrackAnalysisManager::Instance().UpdateShipCrewProperties();
}

// The crews stay in mData until the next login replaces them.
void CrewService::ClearOnLogout() { mPlayerId = 0; }

// --- In the bag

void CrewService::InitCrewBag(const protocol::CrewBag& bag) {
    mData.CrewLvUpFailInfoList.assign(bag.fail_infos().begin(), bag.fail_infos().end());
    for (const protocol::CrewInfo& crew : bag.crews()) {
        if (IsKnown(crew)) {
            mData.CrewBagMap[crew.id()] = std::make_shared<CrewItemData>(crew);
            continue;
        }
        // One unknown crew is logged and reported, and the rest of the bag still loads.
        const std::string problem = fmt::format("crew not found cfgId={}", crew.cfg_id());
        LogWarning("{}", problem);
        HotfixThinkingAnalyticsHelper::TrackErrorLog(problem);
    }
}

CrewService::Crew CrewService::GetBagCrew(uint64_t crewId) const {
    const auto found = mData.CrewBagMap.find(crewId);
    return found == mData.CrewBagMap.end() ? nullptr : found->second;
}

CrewList CrewService::GetBagCrews() const {
    CrewList crews;
    for (const auto& [id, crew] : mData.CrewBagMap) crews.push_back(crew);
    return crews;
}

int CrewService::CountInBag(bool isAccessory) const {
    return static_cast<int>(std::ranges::count_if(
        mData.CrewBagMap, [=](const auto& entry) { return entry.second->IsAccessory() == isAccessory; }));
}

int CrewService::FreePlaces(bool forAccessories) const {
    const int places = forAccessories ? BagSizes().accessory_slot_num : BagSizes().crew_slot_num;
    // The bag can hold more than its places, for example 53 crews in 50 places. That counts as 0
    // free places, not -3, so the "is full" checks can compare with 0.
    return std::max(0, places - CountInBag(forAccessories));
}

bool CrewService::IsNewCrew(uint64_t crewId) const { return std::ranges::count(mData.NewReceivedCrews, crewId) > 0; }

// A new id counts only while its crew is in the bag, since the kind is read from the crew itself.
bool CrewService::HasNewCrew(bool isAccessory) const {
    return std::ranges::any_of(mData.NewReceivedCrews, [&](uint64_t crewId) {
        const Crew crew = GetBagCrew(crewId);
        return crew && crew->IsAccessory() == isAccessory;
    });
}

void CrewService::OnUpdateCrewNtfMsg(const protocol::UpdateCrewNtfMsg& notice) {
    const protocol::CrewInfo& info = notice.update_crew();
    if (!IsKnown(info)) return;
    Crew crew = GetBagCrew(info.id());
    if (crew) {
        // Changes the existing object, so everyone who holds a pointer to this crew sees the new
        // values.
        crew->SetCrewInfo(info);
    } else {
        crew = mData.CrewBagMap[info.id()] = std::make_shared<CrewItemData>(info);
        // Crews listed in AllCrews are not new, but have returned from a ship.
        if (std::ranges::count(mData.AllCrews, crew->Id()) == 0) {
            // Login does not list the bag's crews in AllCrews. They need no entry while they are
            // in the bag, since the branch above finds them, and AddShipCrew lists them once they
            // board a ship.
            mData.AllCrews.push_back(crew->Id());
            mData.NewReceivedCrews.push_back(crew->Id());
        }
    }
    OnUpdateCrewNtfMsgRsp.Raise(crew);
    TrackAnalysisManager::Instance().UpdateShipCrewProperties();
    TellOffersOfNewCrew(crew.get());
}

// Ids that are not in the bag are skipped. The result is the kind of the last crew removed, or
// false if none was, so it describes the whole list only when all ids are of one kind.
bool CrewService::RemoveFromBag(const google::protobuf::RepeatedField<uint32_t>& crewIds) {
    bool wasAccessory = false;
    for (const uint32_t crewId : crewIds)
        if (const auto removed = mData.CrewBagMap.extract(crewId)) {
            wasAccessory = removed.mapped()->IsAccessory();
            // A crew that leaves the bag, even for a ship, stops being new. Otherwise its id would
            // count as new again when it returned.
            ReadNewCrew(crewId);
        }
    return wasAccessory;
}

void CrewService::OnRemoveCrewNtfMsg(const protocol::RemoveCrewNtfMsg& notice) {
    OnRemoveCrewNtfMsgRsp.Raise(RemoveFromBag(notice.crew_ids()));
    TrackAnalysisManager::Instance().UpdateShipCrewProperties();
}

void CrewService::OnCrewSellAckMsg(const protocol::CrewSellAckMsg& answer) {
    // The crews are removed while the arguments are evaluated, so listeners already see the
    // smaller bag. After a refused sale nothing is removed and the event passes false.
    OnCrewSellAckMsgRsp.Raise(answer, answer.ret() == protocol::RcOk && RemoveFromBag(answer.del_ids()));
}

// --- On the ships

void CrewService::InitCrewShipInfos(const protocol::CrewShipInfos& infos) {
    for (const protocol::CrewShipInfo& entry : infos.crew_ships())
        if (IsKnown(entry.crew())) AddShipCrew(entry.ship_id(), entry.crew());
}

// Does not look for an existing entry: callers must make sure that the crew is not on this ship
// yet. The id may be listed in AllCrews more than once, which does no harm because the list is
// only searched.
CrewService::Crew CrewService::AddShipCrew(uint64_t shipId, const protocol::CrewInfo& info) {
    const Crew crew = std::make_shared<CrewItemData>(info);
    crew->SetShip(shipId);
    mData.AllCrews.push_back(crew->Id());
    mData.ShipCrewMap[shipId].push_back(crew);
    return crew;
}

// A ship whose last crew was removed keeps its empty list, so callers must handle an empty list as
// well as null. The pointer stays valid while other ships are added, but not after the next login.
const CrewList* CrewService::GetShipCrews(uint64_t shipId) const {
    const auto found = mData.ShipCrewMap.find(shipId);
    return found == mData.ShipCrewMap.end() ? nullptr : &found->second;
}

// Includes ships whose crews have all been removed, in ascending order of id.
std::vector<uint64_t> CrewService::GetCrewShips() const {
    std::vector<uint64_t> shipIds;
    for (const auto& [shipId, crews] : mData.ShipCrewMap) shipIds.push_back(shipId);
    return shipIds;
}

CrewService::Crew CrewService::GetShipSlotCrew(uint64_t shipId, int slot) const {
    if (const CrewList* crews = GetShipCrews(shipId))
        for (const Crew& crew : *crews)
            if (crew->CrewsInfoRaw()->slot == slot) return crew;
    return nullptr;
}

uint64_t CrewService::GetCrewShip(uint64_t crewId) const {
    for (const auto& [shipId, crews] : mData.ShipCrewMap)
        if (FindCrew(crews, crewId) != crews.end()) return shipId;
    return 0;
}

void CrewService::OnUpdateShipCrewNtfMsg(const protocol::UpdateShipCrewNtfMsg& notice) {
    const protocol::CrewInfo& info = notice.ship_crew().crew();
    const uint64_t shipId = notice.ship_crew().ship_id();
    // This check comes before the map is accessed with [], which would otherwise create an empty
    // list for the ship.
    if (!IsKnown(info)) return;
    const CrewList& crews = mData.ShipCrewMap[shipId];
    const auto found = FindCrew(crews, info.id());
    if (found != crews.end()) (*found)->SetCrewInfo(info);
    const Crew crew = found != crews.end() ? *found : AddShipCrew(shipId, info);
    // TakeLevelUp reads this crew when the answer to a level-up arrives.
    mData.LastUpdateShipCrew = crew;
    // Power is recalculated after the crew is in place and before the event, so listeners find the
    // ship up to date.
    UpdatePowerOf(shipId);
    FleetSiegeHelper::CheckDefenceTeamUpdate(shipId);
    OnUpdateShipCrewNtfMsgRsp.Raise(crew);
}

void CrewService::OnRemoveShipCrewNtfMsg(const protocol::RemoveShipCrewNtfMsg& notice) {
    // Id of the ship whose crews are being removed. Its power is updated once, after the last of them.
    uint64_t changedShip = 0;
    for (const protocol::CrewShipInfo& entry : notice.ship_crews()) {
        if (const auto ship = mData.ShipCrewMap.find(entry.ship_id()); ship != mData.ShipCrewMap.end()) {
            CrewList& crews = ship->second;
            if (const auto found = FindCrew(crews, entry.crew().id()); found != crews.end()) crews.erase(found);
            // Updates the previous ship when the entries move on to another one. For ships 7, 7, 9
            // the first entry passes the initial 0, the second does nothing, the third updates 7,
            // and the call after the loop updates 9.
            if (changedShip != ship->first) UpdatePowerOf(std::exchange(changedShip, ship->first));
        }
        FleetSiegeHelper::CheckDefenceTeamUpdate(entry.ship_id());
    }
    UpdatePowerOf(changedShip);
    OnRemoveShipCrewNtfMsgRsp.Raise(notice);
}

// --- Levels

void CrewService::ChargeAttempts(int itemId, int amount, protocol::ItemChgSource source) {
    UniversalBagService& bag = Service<UniversalBagService>();
    const int64_t held = bag.Data().GetItemAmount(itemId);
    const int earlier = mCharge.itemId == itemId && mCharge.left == held ? mCharge.amount : 0;
    mCharge = {itemId, earlier + amount, held - amount};
    bag.SendItemChangeLocalReq(itemId, -amount, source);
}

void CrewService::ReturnChargeOfAttempts() {
    UniversalBagService& bag = Service<UniversalBagService>();
    // The charge is cleared before anything is returned, so a second call gives nothing back.
    const Charge charge = std::exchange(mCharge, {});
    // Returns the items only if the bag still holds what the charge left. Any other amount means
    // that the bag has changed since, and adding the charge could count items twice.
    if (charge.amount > 0 && bag.Data().GetItemAmount(charge.itemId) == charge.left)
        bag.SendItemChangeLocalReq(charge.itemId, charge.amount, protocol::IcsCrewLvUp);
}

template <class Answer>
void CrewService::TakeLevelUp(const Answer& answer) {
    if (answer.ret() != protocol::RcOk) return ReturnChargeOfAttempts();
    mCharge = {};
    for (const protocol::CrewLvUpFailInfo& info : answer.fail_infos()) UpdateCrewLvFailInfo(info);
    TellOffersOfNewCrew(LastUpdateShipCrew().get());
}

void CrewService::OnCrewLvUpAckMsg(const protocol::CrewLvUpAckMsg& answer) {
    TakeLevelUp(answer);
    OnCrewLvUpAckMsgRsp.Raise(answer);
}

void CrewService::OnCrewQuickLvUpAckMsg(const protocol::CrewQuickLvUpAckMsg& answer) {
    TakeLevelUp(answer);
    OnCrewQuickLvUpAckMsgRsp.Raise(answer);
}

void CrewService::OnCrewLvUpFailAckMsg(const protocol::CrewLvUpFailAckMsg& answer) {
    // A refusal returns the items, while success keeps them deducted. The record is stored before
    // the event, so listeners can read it through GetLvFailInfo.
    if (answer.ret() != protocol::RcOk) ReturnChargeOfAttempts();
    mCharge = {};
    if (answer.ret() == protocol::RcOk && answer.has_fail_info()) UpdateCrewLvFailInfo(answer.fail_info());
    OnCrewLvUpFailAckMsgRsp.Raise(answer);
}

// Keeps one record for each level: a known level gets only its remaining count changed, a new one
// is appended.
void CrewService::UpdateCrewLvFailInfo(const protocol::CrewLvUpFailInfo& info) {
    auto& infos = mData.CrewLvUpFailInfoList;
    const auto found = std::ranges::find(infos, info.lv(), &protocol::CrewLvUpFailInfo::lv);
    if (found == infos.end()) infos.push_back(info);
    else found->set_left_fail_times(info.left_fail_times());
}

const protocol::CrewLvUpFailInfo* CrewService::GetLvFailInfo(int lv) const {
    const auto& infos = mData.CrewLvUpFailInfoList;
    // The result points into the list, which a later answer may extend, so look it up again
    // instead of keeping it.
    return FindEntry(infos, static_cast<uint32_t>(lv), &protocol::CrewLvUpFailInfo::lv);
}

bool CrewService::IsCrewQuickLvUpUnlocked() const {
    return Service<SystemUnlockService>().IsSystemUnlocked(protocol::SysCrewQuickLevelUp);
}

bool CrewService::CrewQuickLvUpSelection() const {
    // While the feature is locked this is false whatever is stored. The stored choice is kept and
    // applies once the feature is unlocked.
    return IsCrewQuickLvUpUnlocked() && Preferences::Instance().GetInt(QuickLevelUpKey(mPlayerId)) != 0;
}

void CrewService::SetCrewQuickLvUpSelection(bool isSelected) {
    Preferences::Instance().SetInt(QuickLevelUpKey(mPlayerId), isSelected);
    Preferences::Instance().Save();
}

SERVICE(CrewService, 50)
