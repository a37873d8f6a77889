// The buffs that the parts of a skill put on ships, each once.
#pragma once

#include <cstdint>
#include <vector>

struct buff_info_raw;

std::vector<const buff_info_raw*> BuffsOfSkillParts(const std::vector<int32_t>& components);
