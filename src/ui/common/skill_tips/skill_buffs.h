// The buffs that the parts of a skill put on ships, each once.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct buff_info_raw;

std::vector<const buff_info_raw*> BuffsOfSkillParts(const std::vector<int32_t>& components);

// Of the column "icon" of a buff, or of a count that is shown like one.
inline std::string BuffIconUrl(const std::string& icon) { return "ui://LobbyRGBA/" + icon; }
