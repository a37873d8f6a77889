// What the members of a fleet say whom nobody plays, as content/sandbox/fleet_talk.csv tells.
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
std::optional<FleetLine> LineOfFleet(Player& listener, int64_t turn);  // in the chat; mostly nobody says anything

}  // namespace sandbox
