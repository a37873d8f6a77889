#pragma once

#include <cstdint>
#include <functional>

namespace protocol {
class ActivityBattlePassPointDetail;
}

namespace sandbox {

struct Player;

// Adds points to the battle pass that was open on the given day or, if that one gives no more rewards, to today's or
// the next one.
void AddPassPoints(Player& player, int64_t points, int64_t day);

// ChangeEndedPass changes the player's last battle pass and mails the new rewards. It returns false unless that pass
// was open at the given time and is over.
using ChangeOfPass = std::function<void(protocol::ActivityBattlePassPointDetail&)>;
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change);

}  // namespace sandbox
