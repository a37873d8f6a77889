// Messages of a fleet's simulated members, as defined in content/sandbox/fleet_talk.csv.
#pragma once

#include <optional>
#include <string>

#include "protocol/player/player.pb.h"

namespace sandbox {

struct Fleet;
struct Player;

std::string WordsOfStranger(const Fleet& fleet, const std::string& occasion, uint64_t turn);

struct FleetLine {
    protocol::PlayerBriefInfo who;
    std::string text;
};
std::optional<FleetLine> LineOfFleet(Player& listener, int64_t turn);  // in most turns std::nullopt

}  // namespace sandbox
