#pragma once

#include <cstdint>
#include <functional>

namespace protocol {
class ActivityBattlePassPointDetail;
}

namespace sandbox {

struct Player;

// Adds points to the battle pass that was open on the given day. If that pass gives no more rewards, adds them to
// today's pass or, without one, to the next.
void AddPassPoints(Player& player, int64_t points, int64_t day);

using ChangeOfPass = std::function<void(protocol::ActivityBattlePassPointDetail&)>;
// Changes the player's last battle pass and mails the new rewards. Returns false unless that pass was open at the given
// time and is over.
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change);

}  // namespace sandbox
