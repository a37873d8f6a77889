// Ships in training slots gain experience over time, at most one level until the player collects it.
#include "base/entries.h"
#include "config/ship_levelup_raw.h"
#include "config/ship_train_raw.h"
#include "config/system_config.h"
#include "items/ship_item_data.h"
#include "protocol/ship/ship_training.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/level.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/hangar/deeds.h"
#include "sandbox/handlers.h"

namespace sandbox {
namespace {

auto& TraineesOf(Player& player) { return *player.Assets().mutable_ships()->mutable_training_ships(); }
// A slot's number is its position in this list, starting at 0. Trainees refer to their slot by
// that number, so removing or reordering slots would give ships the rate of another slot.
auto& TrainingSlotsOf(Player& player) { return *player.Assets().mutable_ships()->mutable_slot_infos(); }

protocol::TrainingShip* FindTrainee(Player& player, uint32_t shipId) {
    return FindEntry(TraineesOf(player), shipId, &protocol::TrainingShip::ship_id);
}

protocol::TrainingShip& TraineeOrRefuse(Player& player, uint32_t shipId) {
    protocol::TrainingShip* trainee = FindTrainee(player, shipId);
    if (!trainee) Refuse(protocol::RcShipNotFound, "ship {} is not in training", shipId);
    return *trainee;
}

// If the row of the next level asks for 1000 and the ship has 750, the result is 250. The row has
// to exist, which is why TakeTrainedLevel checks for the level limit first.
int ExperienceToNextLevel(const ShipItemData& ship) {
    return Need(ship.LevelRankAttribute().ShipNextLevelUpRaw, "row of the next level").exp - ship.Exp();
}

// Works out the experience on demand from the start time, as nothing is added up while the ship
// trains. For example, 5400 s at 200 per hour make 300, but a ship that lacks only 250 for its
// next level gets 250.
int64_t TrainedExperience(Player& player, const protocol::TrainingShip& trainee) {
    constexpr int64_t kSecondsOfHour = 3600;
    const auto ship = ShipAsItem(player, trainee.ship_id());
    // The rate comes from the slot's level at this moment and applies to the whole period, even to
    // time before the slot was raised.
    const auto& slot = RowOrRefuse<ship_train_raw>(TrainingSlotsOf(player).at(trainee.slot()).slot_lv());
    // The clock may stand before the start time. That counts as no training rather than as
    // negative experience.
    const int64_t seconds = std::max<int64_t>(0, int64_t{NowInSeconds()} - trainee.start_time());
    // Multiply before dividing, so that parts of an hour count: 5400 / 3600 alone would be cut to
    // 1. A slot without a rate for the ship's stars yields 0.
    return std::min<int64_t>(seconds * slot.ExpPerHour(ship->Star()).value_or(0) / kSecondsOfHour,
                             ExperienceToNextLevel(*ship));
}

// Discards the time trained so far, so callers that owe the ship experience must add it first. The
// notice carries only this one trainee.
void StartTrainingClock(Player& player, protocol::TrainingShip& trainee) {
    trainee.set_start_time(NowInSeconds());
    protocol::ShipTrainingChangeNtfMsg notice;
    *notice.add_training_ships() = trainee;
    player.Send(notice);
}

// --- Requests

void BeginTraining(Player& player, const protocol::ShipTrainingBeginReqMsg& request,
                   protocol::ShipTrainingBeginAckMsg&) {
    RefuseUnlessOpen(player, protocol::SysShipTraining);
    if (ShipAsItem(player, request.ship_id())->LevelRankAttribute().IsLevelMax)
        Refuse(protocol::RcShipMaxLv, "the rank allows no more");
    // Slots count from 0: with two slots unlocked, 0 and 1 are accepted and 2 is refused.
    if (std::cmp_greater_equal(request.slot(), TrainingSlotsOf(player).size()))
        Refuse(protocol::RcMaxSlot, "slot {} is locked", request.slot());
    // Keeps each ship and each slot to one entry. FindTrainee and the removal in EndTraining rely
    // on this, as they stop at the first match.
    if (FindTrainee(player, request.ship_id()) ||
        std::ranges::count(TraineesOf(player), request.slot(), &protocol::TrainingShip::slot) > 0)
        Refuse(protocol::RcTraining, "the ship or the slot is taken");
    protocol::TrainingShip& trainee = *TraineesOf(player).Add();
    trainee.set_ship_id(request.ship_id());
    trainee.set_slot(request.slot());
    // Also completes the new entry: with its start time left at 0, the ship would seem to have
    // trained since 1970.
    StartTrainingClock(player, trainee);
}

// Gives the ship its experience. Its training goes on unless is_leave is set.
void EndTraining(Player& player, const protocol::ShipTrainingEndReqMsg& request,
                 protocol::ShipTrainingEndAckMsg& answer) {
    answer.set_ship_id(request.ship_id());
    answer.set_is_leave(request.is_leave());
    protocol::TrainingShip& trainee = TraineeOrRefuse(player, request.ship_id());
    // Do this before the clock restarts or the entry goes, because the amount is derived from the
    // entry's start time.
    AddShipExperience(player, request.ship_id(), TrainedExperience(player, trainee));
    if (!request.is_leave()) return StartTrainingClock(player, trainee);
    // Removing the entry also frees the slot, because BeginTraining looks only at the entries to
    // see whether a slot is taken.
    TraineesOf(player).erase(
        std::ranges::find(TraineesOf(player), request.ship_id(), &protocol::TrainingShip::ship_id));
}

void TakeTrainedLevel(Player& player, const protocol::ShipTrainingLvupReqMsg& request,
                      protocol::ShipTrainingLvupAckMsg&) {
    protocol::TrainingShip& trainee = TraineeOrRefuse(player, request.ship_id());
    const auto ship = ShipAsItem(player, request.ship_id());
    if (ship->LevelRankAttribute().IsLevelMax) Refuse(protocol::RcShipMaxLv, "the rank allows no more");
    // The amount is capped at what the ship lacks, so the next check passes only if both are
    // equal: with 250 lacking, 249 is refused and 250 accepted.
    const int64_t experience = TrainedExperience(player, trainee);
    if (experience < ExperienceToNextLevel(*ship)) Refuse(protocol::RcTraining, "it has not learnt enough yet");
    // Add 1, because a ship only gains a level with more experience than the level requires.
    AddShipExperience(player, request.ship_id(), experience + 1);
    StartTrainingClock(player, trainee);
    Did(player, TookTrainedLevel{});
}

// Raises a training slot's level, or unlocks the next slot at level 1.
void RaiseTrainingSlot(Player& player, const protocol::ShipTrainSlotLvupReqMsg& request,
                       protocol::ShipTrainSlotLvupAckMsg& answer) {
    answer.set_slot(request.slot());
    answer.set_slot_lv(request.slot_lv());
    RefuseUnlessOpen(player, protocol::SysShipTraining);
    auto& slots = TrainingSlotsOf(player);
    // The slot after the last unlocked one is allowed too, up to the maximum. With a maximum of 4
    // and two slots unlocked, 0 to 2 pass; with all four unlocked, 0 to 3 do.
    if (std::cmp_greater(request.slot(), std::min(slots.size(), SystemConfig::MaxTrainingSlotCount - 1)))
        Refuse(protocol::RcMaxSlot, "slot {} cannot be had", request.slot());
    // A slot added here has level 0, so the next check accepts only level 1 for it.
    auto& slot = std::cmp_equal(request.slot(), slots.size()) ? *slots.Add() : slots[request.slot()];
    // The client names the level it wants, so a repeated request is refused instead of being paid
    // for twice.
    if (request.slot_lv() != slot.slot_lv() + 1) Refuse(protocol::RcConfig, "the slot has level {}", slot.slot_lv());
    const auto& level = RowOrRefuse<ship_train_raw>(request.slot_lv());
    slot.set_slot_lv(request.slot_lv());
    Pay(player, {{level.consume_item, level.consume_num}}, protocol::IcsTrainSlotLvup);
}

// --- Player lifecycle

void GiveFirstTrainingSlot(Player& player) {
    if (TrainingSlotsOf(player).empty()) TrainingSlotsOf(player).Add()->set_slot_lv(1);
}

// When a ship's rank is raised, restarts its training. Otherwise, it would also gain experience for the time that it
// spent at its old level limit.
void RestartTrainingAtNewRank(Player& player, const RaisedShipRank& deed) {
    if (protocol::TrainingShip* trainee = FindTrainee(player, deed.ship.id())) StartTrainingClock(player, *trainee);
}

// After the clock was set back, moves start times that lie in the future to the present. Otherwise
// those ships would gain nothing until the clock caught up. A start at 5000 becomes 3000 if it is
// now 3000, while one at 2000 stays.
void BeginToTrainNow(Player& player) {
    for (protocol::TrainingShip& trainee : TraineesOf(player))
        trainee.set_start_time(std::min(trainee.start_time(), NowInSeconds()));
}

// Removes entries whose ship the player no longer owns. They would keep their slots taken, and
// their experience is worked out from the ship itself.
void DropLostTrainees(Player& player) {
    const auto isLost = [&](const protocol::TrainingShip& trainee) {
        return std::ranges::count(player.Assets().ships().ships(), trainee.ship_id(), &protocol::ShipInfo::id) == 0;
    };
    EraseEntriesIf(TraineesOf(player), isLost);
}

GATHERED(Handlers& handlers) {
    handlers.Add(BeginTraining);
    handlers.Add(EndTraining);
    handlers.Add(TakeTrainedLevel);
    handlers.Add(RaiseTrainingSlot);
    handlers.AddListener(RestartTrainingAtNewRank);
    handlers.onNewPlayer.Add(GiveFirstTrainingSlot);
    // Runs on loading as well, so that a saved player without slots gets the first one. It changes
    // nothing if there is a slot already.
    handlers.onLoad.Add(GiveFirstTrainingSlot);
    handlers.onLoad.Add(DropLostTrainees);
    handlers.onClockBack.Add(BeginToTrainNow);
}

}  // namespace
}  // namespace sandbox
