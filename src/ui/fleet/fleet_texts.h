// How a fleet is described wherever it is shown. A list's cells and a fleet's card read alike.
#pragma once

#include <string>

struct fleet_achievement_raw;

namespace protocol {
class FleetInfo;
}

namespace FleetTexts {

std::string Rank(const protocol::FleetInfo& fleet);  // a number, or that it is beyond the first thousand
std::string Tag(const std::string& tag);             // in brackets; nothing for none
std::string Tag(const protocol::FleetInfo& fleet);
std::string Level(const protocol::FleetInfo& fleet);
std::string Language(const protocol::FleetInfo& fleet);
std::string Members(const protocol::FleetInfo& fleet);  // and how many there may be
std::string Power(const protocol::FleetInfo& fleet);
std::string Stars(const protocol::FleetInfo& fleet);  // of the last seven days

std::string AchievementLevel(const fleet_achievement_raw& row, int level);  // and the highest one

}  // namespace FleetTexts
