// Texts that describe a fleet, shared by all lists and windows.
#pragma once

#include <string>

struct fleet_achievement_raw;

namespace protocol {
class FleetInfo;
}

namespace FleetTexts {

std::string Rank(const protocol::FleetInfo& fleet);  // a number, or a text for ranks from 1000 on
std::string Tag(const std::string& tag);             // in brackets; empty without a tag
std::string Tag(const protocol::FleetInfo& fleet);
std::string Level(const protocol::FleetInfo& fleet);
std::string Language(const protocol::FleetInfo& fleet);
std::string Members(const protocol::FleetInfo& fleet);  // current and maximum number
std::string Power(const protocol::FleetInfo& fleet);
std::string Stars(const protocol::FleetInfo& fleet);  // of the last seven days

std::string AchievementLevel(const fleet_achievement_raw& row, int level);  // current and highest level

}  // namespace FleetTexts
