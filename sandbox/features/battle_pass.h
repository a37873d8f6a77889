// The battle pass, for those who pay in its stamps, and for its sale.
#pragma once

#include <cstdint>
#include <functional>

namespace protocol {
class ActivityBattlePassPointDetail;
}

namespace sandbox {

struct Player;

// The stamps of a day go to the pass that was open on it, as long as it pays out; else to today's, or to the next one.
void AddPassPoints(Player& player, int64_t points, int64_t day);

// The last pass, if that ran at this time and is over. What he reaches by the change is mailed. False for any other.
using ChangeOfPass = std::function<void(protocol::ActivityBattlePassPointDetail&)>;
bool ChangeEndedPass(Player& player, uint32_t activityId, uint32_t time, const ChangeOfPass& change);

}  // namespace sandbox
