// The player's preset teams, with the ships' automatic skill settings for the first three waves.
#pragma once

#include <memory>

#include "base/tracked.h"
#include "protocol/battle/battle_settings.pb.h"

class ShipItemData;
class ShipSkillData;

using TeamPresets = std::shared_ptr<protocol::TeamSettingSerialization>;

// Creates missing presets, and removes ships that the player no longer owns.
void LoadTeamPresets(Callback<void(TeamPresets)> done);
void SaveTeamPresets(const TeamPresets& presets);

std::string NameOfPreset(const protocol::TeamSettingInfo& preset, int index);  // a number if the preset has no name
std::string PowerTextOfPreset(const protocol::TeamSettingInfo& preset);  // only counts ships that the player still owns

constexpr int kShipsOfPreset = 5;
bool IsInPreset(const protocol::TeamSettingInfo& preset, uint64_t shipId);
void AddToPreset(protocol::TeamSettingInfo& preset, const ShipItemData& ship);  // does nothing if the preset is full
void RemoveFromPreset(protocol::TeamSettingInfo& preset, uint64_t shipId);

bool IsActiveSkill(const ShipSkillData& skill);
