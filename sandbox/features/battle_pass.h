#pragma once

#include <cstdint>
#include <functional>

namespace protocol {
class ActivityBattlePassPointDetail;
}

namespace sandbox {

struct Player;

// Adds points to the battle pass that was open on this day. If it is over, adds them to today's pass or, without one,
// to the next.
void AddPassPoints(Player& player, int64_t points, int64_t day);

using ChangeOfPass = std::function<void(protocol::ActivityBattlePassPointDetail&)>;
// Changes the ended battle pass that was open at this time, and mails the new rewards. Returns false if that pass is
// still open, or is not the last one that ended for the player.
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change);

}  // namespace sandbox
