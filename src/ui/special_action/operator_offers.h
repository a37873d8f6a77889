// Texts and icons for limited-time offers in special actions.
#pragma once

#include <string>

struct ActivityInfo;

namespace protocol {
class ActivityCrewConfig;
}

std::string OfferEndsIn(const ActivityInfo& activity);  // returns the time left, such as "3h 20m"
std::string IconOfDropFever(const protocol::ActivityCrewConfig& fever);
std::string NameOfDropFever(const protocol::ActivityCrewConfig& fever);
