// Lists the buffs that a skill puts on ships, without duplicates.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct buff_info_raw;

std::vector<const buff_info_raw*> BuffsOfSkillParts(const std::vector<int32_t>& components);

// `icon` is from a buff's column of that name, or from a counter that is displayed like a buff.
inline std::string BuffIconUrl(const std::string& icon) { return "ui://LobbyRGBA/" + icon; }
