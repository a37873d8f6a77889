/*
 * Tracks which ships are training in which slots and estimates their experience between messages
 * from the server. The service holds the slot levels and one shared TrainingShipData per ship in
 * training; each of these looks up its slot in the service and its ship in ShipBagService to find
 * the hourly rate. Login fills the slots first and then the ships. After that, requests go out
 * without touching the lists, and the handlers for answers and notices change them and raise the
 * events.
 */
#include "services/hangar/ship_training_service.h"

#include <algorithm>

#include "base/entries.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_train_raw.h"
#include "framework/time_manager.h"
#include "protocol/player/login.pb.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_helper.h"

namespace {

constexpr float kSecondsOfTrainingRate = 3600;

// The Exp() at which the ship can reach its next level. Callers subtract what the ship already
// has.
int ExpOfNextLevel(const ShipItemData& ship) {
    return Need(ship.LevelRankAttribute().ShipNextLevelUpRaw, "row of the next level").exp;
}

protocol::ShipTrainingEndReqMsg TrainingEndRequest(uint64_t shipId, bool isLeave) {
    protocol::ShipTrainingEndReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_is_leave(isLeave);
    return request;
}

}  // namespace

// --- One ship

void TrainingShipData::UpdataData(const protocol::TrainingShip& ship) {
    ShipId = static_cast<int>(ship.ship_id());
    StartTime = static_cast<int>(ship.start_time());
    Slot = static_cast<int>(ship.slot());
    // Must come last, because it looks up the slot and the ship by the ids set above.
    SetShipTrainRaw();
}

// In the return type ShipItemData is the global class. Inside the members of this class the same
// name means this function, so ShipItemData() there looks the ship up and does not construct one.
std::shared_ptr<ShipItemData> TrainingShipData::ShipItemData() const {
    return Service<ShipBagService>().GetShip(static_cast<uint32_t>(ShipId));
}

void TrainingShipData::SetShipTrainRaw() {
    const TrainSlotInfo* slot = Service<ShipTrainingService>().GetTrainSlotInfoByIndex(Slot);
    const auto ship = ShipItemData();
    // Keeps the previous row and rate if the slot or the ship is not known yet. AddExpPerHour
    // tries again on each call.
    if (!slot || !ship) return;
    ShipTrainRaw = ship_train_raw::GetData(slot->SlotLevel);
    // A star level without a rate of its own also keeps the previous rate.
    if (ShipTrainRaw) mAddExpPerHour = ShipTrainRaw->ExpPerHour(ship->Star()).value_or(mAddExpPerHour);
}

// Looks the rate up anew each time, since the ship's star or the slot's level may have changed
// since the last call.
int TrainingShipData::AddExpPerHour() {
    if (ShipItemData()) SetShipTrainRaw();
    else mAddExpPerHour = 0;
    return mAddExpPerHour;
}

// Treats a start in the future as now, because the client's clock may be behind the server's.
float TrainingShipData::UncappedExp() {
    const int elapsed = std::max(0, static_cast<int>(ServerNow()) - StartTime);
    // Half an hour at 500 per hour, for example, gives 1800 * 500 / 3600 = 250.
    return static_cast<float>(elapsed) * static_cast<float>(AddExpPerHour()) / kSecondsOfTrainingRate;
}

// Training stops counting at the next level. If that needs 1000 and the ship has 900, a gain of
// 250 is cut to 100, while a gain of 60 is returned as it is. Fractions are dropped.
int TrainingShipData::GetTrainExp() {
    const auto ship = ShipItemData();
    if (!ship) return 0;
    const auto need = static_cast<float>(ExpOfNextLevel(*ship)), own = static_cast<float>(ship->Exp());
    const float gained = UncappedExp();
    return static_cast<int>(gained + own > need ? need - own : gained);
}

int TrainingShipData::GetLeftTime() {
    const auto ship = ShipItemData();
    // A rate of 0 has to be ruled out here, because the rate is the divisor below.
    if (!ship || AddExpPerHour() == 0) return 0;
    const auto need = static_cast<float>(ExpOfNextLevel(*ship)), own = static_cast<float>(ship->Exp());
    const float gained = UncappedExp();
    if (gained + own >= need) return 0;
    // With 1000 needed, 400 owned, 100 gained and a rate of 250 per hour, 500 are left, which
    // takes 2 hours or 7200 seconds.
    return static_cast<int>((need - gained - own) / static_cast<float>(AddExpPerHour()) * kSecondsOfTrainingRate);
}

bool TrainingShipData::IsAvailableLvUp() {
    const auto ship = ShipItemData();
    // GetTrainExp stops at the amount needed, so the sum may just equal it; a plain > would miss
    // that case.
    return ship && GetTrainExp() + ship->Exp() >= ExpOfNextLevel(*ship);
}

bool TrainingShipData::IsShipLevelMax() const {
    const auto ship = ShipItemData();
    return ship && ship->LevelRankAttribute().IsLevelMax;
}

bool TrainingShipData::IsToMaxLevel() {
    const auto ship = ShipItemData();
    // With a LevelLimit of 30 this can be true only at level 29, and only once the experience
    // suffices.
    return ship && ship->LevelRankAttribute().LevelLimit == ship->LevelRankAttribute().Level() + 1 && IsAvailableLvUp();
}

// --- State

void ShipTrainingService::InitOnLogin(const protocol::PlayerLoginAckMsg& answer) {
    const protocol::ShipBag& bag = answer.player_assets().ships();
    // Slots must be filled before ships, because the constructor of TrainingShipData asks this
    // service for its slot.
    mTrainSlotInfoList.clear();
    for (int i = 0; i < bag.slot_infos_size(); ++i)
        mTrainSlotInfoList.push_back({i, static_cast<int>(bag.slot_infos(i).slot_lv())});
    mTrainingShipDatas.clear();
    for (const auto& ship : bag.training_ships())
        mTrainingShipDatas.push_back(std::make_shared<TrainingShipData>(ship));
}

// The lists stay until the next login rebuilds them. The callback and the flag belong to requests
// of the ended session and must not affect the next one.
void ShipTrainingService::ClearOnLogout() {
    mTempOnShipTrainingEnd = nullptr;
    mIsChangeShip = false;
}

const TrainSlotInfo* ShipTrainingService::GetTrainSlotInfoByIndex(int slotIndex) const {
    return FindEntry(mTrainSlotInfoList, slotIndex, &TrainSlotInfo::SlotIndex);
}

ShipTrainingService::TrainingShip ShipTrainingService::GetTrainingShipBySlot(int slot) const {
    const auto found = std::ranges::find(mTrainingShipDatas, slot, &TrainingShipData::Slot);
    return found == mTrainingShipDatas.end() ? nullptr : *found;
}

ShipTrainingService::TrainingShip ShipTrainingService::GetTrainingShipByShipId(uint64_t shipId) const {
    const auto found = std::ranges::find(mTrainingShipDatas, static_cast<int>(shipId), &TrainingShipData::ShipId);
    return found == mTrainingShipDatas.end() ? nullptr : *found;
}

int ShipTrainingService::GetTrainExp(uint64_t shipId) const {
    const TrainingShip ship = GetTrainingShipByShipId(shipId);
    return ship ? ship->GetTrainExp() : 0;
}

std::shared_ptr<ShipItemData> ShipTrainingService::WithTrainExp(const ShipItemData& ship) const {
    // Works on a clone so that the player's real ship keeps its experience. A ship that is not in
    // training gets 0 added.
    auto taught = ship.Clone();
    taught->AddExp(GetTrainExp(ship.Id()));
    return taught;
}

bool ShipTrainingService::IsHasShipLvMax() const {
    return std::ranges::any_of(mTrainingShipDatas, &TrainingShipData::IsShipLevelMax);
}

// Although this is const, asking a ship refreshes its cached rate through the shared pointer.
bool ShipTrainingService::IsHasShipLvUp() const {
    return std::ranges::any_of(mTrainingShipDatas, &TrainingShipData::IsAvailableLvUp);
}

// --- Requests

Reply<protocol::ShipTrainingBeginAckMsg> ShipTrainingService::SendShipTrainBeginReq(uint64_t shipId, int slot) {
    protocol::ShipTrainingBeginReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    request.set_slot(slot);
    return Send<protocol::ShipTrainingBeginAckMsg>(request);
}

Reply<protocol::ShipTrainingEndAckMsg> ShipTrainingService::SendShipTrainEndReq(uint64_t shipId, bool isleave) {
    return Send<protocol::ShipTrainingEndAckMsg>(TrainingEndRequest(shipId, isleave));
}

Reply<protocol::ShipTrainingEndAckMsg> ShipTrainingService::SendShipTrainEndReq(uint64_t shipId, EndCallback callBack,
                                                                                bool isleave) {
    // Stored before sending so that the answer finds it. There is room for one callback, so a
    // later call replaces one that is still waiting.
    mTempOnShipTrainingEnd = std::move(callBack);
    return SendShipTrainEndReq(shipId, isleave);
}

// Replaces a ship in its slot with two requests, which the server handles in order.
Reply<protocol::ShipTrainingBeginAckMsg> ShipTrainingService::SendChangeTrainShip(uint64_t oldShipId,
                                                                                  uint64_t newShipId, int slot) {
    // Set before the first request, so that the answer about the old ship does not announce a
    // change while the slot is empty for a moment.
    mIsChangeShip = true;
    Send<protocol::ShipTrainingEndAckMsg>(TrainingEndRequest(oldShipId, true)).WithoutWaiting();
    return SendShipTrainBeginReq(newShipId, slot);
}

Reply<protocol::ShipTrainingLvupAckMsg> ShipTrainingService::SendShipTrainingLvupReq(uint64_t shipId) {
    protocol::ShipTrainingLvupReqMsg request;
    request.set_ship_id(static_cast<uint32_t>(shipId));
    return Send<protocol::ShipTrainingLvupAckMsg>(request);
}

Reply<protocol::ShipTrainSlotLvupAckMsg> ShipTrainingService::SendTrainSlotLvupReq(uint32_t slotIndex,
                                                                                   uint32_t slotLv) {
    protocol::ShipTrainSlotLvupReqMsg request;
    request.set_slot(slotIndex);
    request.set_slot_lv(slotLv);
    return Send<protocol::ShipTrainSlotLvupAckMsg>(request);
}

// --- Answers

void ShipTrainingService::RegisterResponseMessages() {
    RegisterOnMessageReceived(&ShipTrainingService::OnShipTrainingBeginAckMsg);
    RegisterOnMessageReceived(&ShipTrainingService::OnShipTrainingEndAckMsg);
    RegisterOnMessageReceived(&ShipTrainingService::OnShipTrainingLvupAckMsg);
    RegisterOnMessageReceived(&ShipTrainingService::OnShipTrainingChangeNtfMsg);
    RegisterOnMessageReceived(&ShipTrainingService::OnShipTrainSlotLvupAckMsg);
}

void ShipTrainingService::OnShipTrainingBeginAckMsg(const protocol::ShipTrainingBeginAckMsg& answer) {
    // In a swap the old ship may have left without OnShipTrainingChange. If the new one is
    // refused, that event is made up for here, and the flag is reset so that it is raised only
    // once. After a success the flag stays set until the change notice arrives.
    if (answer.ret() != protocol::RcOk && std::exchange(mIsChangeShip, false)) OnShipTrainingChange.Raise();
    OnShipTrainingBegin.Raise(answer);
}

void ShipTrainingService::OnShipTrainingEndAckMsg(const protocol::ShipTrainingEndAckMsg& answer) {
    if (answer.ret() != protocol::RcOk) mTempOnShipTrainingEnd = nullptr;
    // Collecting experience without leaving keeps the ship in the list, so it raises none of the
    // events below.
    if (answer.ret() != protocol::RcOk || !answer.is_leave()) return;
    // The lookup returns its own shared pointer, which stays valid while the list shrinks. For an
    // unknown ship it is null, matches no entry and erases nothing.
    const bool hasLeft = std::erase(mTrainingShipDatas, GetTrainingShipByShipId(answer.ship_id())) > 0;
    if (hasLeft && !mIsChangeShip) OnShipTrainingChange.Raise();
    OnShipTrainingEnd.Raise(answer);
    // Taken out of the member before it is called, so a callback that sends another end request
    // can store a new one.
    std::exchange(mTempOnShipTrainingEnd, nullptr)(answer);
    OnTrainHintUpdate.Raise();
}

void ShipTrainingService::OnShipTrainingLvupAckMsg(const protocol::ShipTrainingLvupAckMsg& answer) {
    OnShipTrainingLvup.Raise(answer);
    OnTrainHintUpdate.Raise();
}

void ShipTrainingService::OnShipTrainingChangeNtfMsg(const protocol::ShipTrainingChangeNtfMsg& notice) {
    for (const auto& ship : notice.training_ships()) {
        // A known slot is updated in place, so whoever holds its shared pointer sees the new data.
        // Slots that the notice does not mention are left alone.
        if (const TrainingShip known = GetTrainingShipBySlot(static_cast<int>(ship.slot()))) known->UpdataData(ship);
        else mTrainingShipDatas.push_back(std::make_shared<TrainingShipData>(ship));
        FleetSiegeHelper::CheckDefenceTeamUpdate(ship.ship_id());
    }
    // The notice completes a swap, so from here on a ship that leaves is announced again.
    mIsChangeShip = false;
    OnShipTrainingChange.Raise();
}

void ShipTrainingService::OnShipTrainSlotLvupAckMsg(const protocol::ShipTrainSlotLvupAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        const TrainSlotInfo raised{static_cast<int>(answer.slot()), static_cast<int>(answer.slot_lv())};
        const auto known = std::ranges::find(mTrainSlotInfoList, raised.SlotIndex, &TrainSlotInfo::SlotIndex);
        // A slot that was not in the list has just been unlocked. It goes to the end, so the list
        // need not be in slot order and has to be searched by SlotIndex.
        if (known == mTrainSlotInfoList.end()) mTrainSlotInfoList.push_back(raised);
        else *known = raised;
    }
    OnTrainSlotLvupAck.Raise(answer);
}

SERVICE(ShipTrainingService, 50)
