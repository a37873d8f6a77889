#pragma once

#include <string>

struct crews_set_info_raw;

std::string CrewNationName(int nation);  // empty if `nation` is 0
std::string CrewSetName(int setType);
std::string CrewSetTitle(int setType);
std::string CrewSlotName(int slot);
std::string CrewSetIconUrl(int setType);
std::string LargeCrewSetIconUrl(int setType);
std::string CrewSlotIconUrl(int slot);
std::string CrewSetBonusText(const crews_set_info_raw& tier);
int CrewSetTierCount(int setType);  // the number of bonus tiers; each requires a different number of crews
