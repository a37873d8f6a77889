// The battle pass as other features use it: for adding points, and for its sale.
#pragma once

#include <cstdint>
#include <functional>

namespace protocol {
class ActivityBattlePassPointDetail;
}

namespace sandbox {

struct Player;

// Adds points to the pass that was open on this day while it still gives rewards, else to today's or the next pass.
void AddPassPoints(Player& player, int64_t points, int64_t day);

// Changes the last pass and mails new rewards. Returns false unless it ran at this time and is over.
using ChangeOfPass = std::function<void(protocol::ActivityBattlePassPointDetail&)>;
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change);

}  // namespace sandbox
