// Lists the buffs that a skill puts on ships, without duplicates.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct buff_info_raw;

std::vector<const buff_info_raw*> BuffsOfSkillParts(const std::vector<int32_t>& components);

// `icon` is the value of the column "icon" of a buff or a skill counter.
inline std::string BuffIconUrl(const std::string& icon) { return "ui://LobbyRGBA/" + icon; }
