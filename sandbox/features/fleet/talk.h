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

// Returns what a simulated member says in this turn (a fixed period, see chat.cpp). In most turns, nobody says
// anything.
std::optional<FleetLine> LineOfFleet(Player& listener, int64_t turn);

}  // namespace sandbox
