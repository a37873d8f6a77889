// The teams that the player keeps ready, each with what its ships do with their skills in the first three waves.
#pragma once

#include <memory>

#include "base/tracked.h"
#include "protocol/battle/battle_settings.pb.h"

class ShipItemData;
class ShipSkillData;

using TeamPresets = std::shared_ptr<protocol::TeamSettingSerialization>;

// As many as he may have at least, with all their waves and without the ships that he has no more.
void LoadTeamPresets(Callback<void(TeamPresets)> done);
void SaveTeamPresets(const TeamPresets& presets);

std::string NameOfPreset(const protocol::TeamSettingInfo& preset, int index);  // one by its number, until he names it
std::string PowerTextOfPreset(const protocol::TeamSettingInfo& preset);        // ships that are gone count nothing

constexpr int kShipsOfPreset = 5;
bool IsInPreset(const protocol::TeamSettingInfo& preset, uint64_t shipId);
void AddToPreset(protocol::TeamSettingInfo& preset, const ShipItemData& ship);  // unless it is full
void RemoveFromPreset(protocol::TeamSettingInfo& preset, uint64_t shipId);

bool IsActiveSkill(const ShipSkillData& skill);
