#pragma once

#include <string>

struct fleet_achievement_raw;

namespace protocol {
class FleetInfo;
}

namespace FleetTexts {

std::string Rank(const protocol::FleetInfo& fleet);  // a number up to 999, otherwise a text such as "1000+"
std::string Tag(const std::string& tag);             // in brackets; empty without a tag
std::string Tag(const protocol::FleetInfo& fleet);
std::string Level(const protocol::FleetInfo& fleet);
std::string Language(const protocol::FleetInfo& fleet);
std::string Members(const protocol::FleetInfo& fleet);  // such as "12/30"
std::string Power(const protocol::FleetInfo& fleet);
std::string Stars(const protocol::FleetInfo& fleet);  // earned in the last seven days

std::string AchievementLevel(const fleet_achievement_raw& row, int level);  // a text with `level` and the highest level

}  // namespace FleetTexts
