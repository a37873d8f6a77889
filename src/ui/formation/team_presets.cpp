/*
 * Loads, saves and edits the preset teams kept in the player's custom data. Loading brings the
 * record into a regular shape before anyone sees it: enough presets, enough waves in each, and no
 * lost ships. A preset stores its ships and, for each wave, entries for their active skills, so
 * adding or removing a ship must change both lists. Edits stay in memory until SaveTeamPresets is
 * called.
 */
#include "ui/formation/team_presets.h"

#include "config/loc.h"
#include "config/system_config.h"
#include "framework/storage/storage_keys.h"
#include "framework/text/number_text.h"
#include "services/account/custom_data_service.h"
#include "services/battle/team_power.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"

namespace {

void DropLostShips(protocol::TeamSettingInfo& preset) {
    // Runs from the end, because removing an entry shifts those behind it.
    for (int place = preset.ships_size() - 1; place >= 0; --place)
        if (const uint32_t id = preset.ships(place).id(); !Service<ShipBagService>().IsExist(id))
            RemoveFromPreset(preset, id);
}

}  // namespace

void LoadTeamPresets(Callback<void(TeamPresets)> done) {
    constexpr int kWaves = 3;
    const auto fill = [done](TeamPresets presets) {
        while (presets->teams_size() < SystemConfig::TeamSettingLimitCount) presets->add_teams();
        // AddToPreset writes skills only into waves that exist, so a preset without them would get
        // ships but no skill entries.
        for (protocol::TeamSettingInfo& preset : *presets->mutable_teams()) {
            while (preset.wave_infos_size() < kWaves) preset.add_wave_infos();
            DropLostShips(preset);
        }
        done(presets);
    };
    Service<CustomDataService>().TryGet<protocol::TeamSettingSerialization>(GlobalDefine::TEAM_SETTING_CONFIG,
                                                                            Unguarded(fill));
}

void SaveTeamPresets(const TeamPresets& presets) {
    auto& records = Service<CustomDataService>();
    records.Set(GlobalDefine::TEAM_SETTING_CONFIG, presets);
    records.Save();
}

std::string NameOfPreset(const protocol::TeamSettingInfo& preset, int index) {
    // `index` counts from 0, so the first unnamed preset is shown with the number 1.
    return preset.name().empty() ? Loc("LOC_NEW_TEAM", index + 1) : preset.name();
}

std::string PowerTextOfPreset(const protocol::TeamSettingInfo& preset) {
    std::vector<FormationSlotModel> slots;
    for (const protocol::ShipInfo& listed : preset.ships())
        if (auto ship = Service<ShipBagService>().GetShip(listed.id()))
            slots.push_back({static_cast<int>(slots.size()), std::move(ship)});
    return Loc("LOC_RAID_TEAM_POWER", Utils::ToThousand(PowerOfSlots(slots, protocol::BattleModeNone)));
}

bool IsActiveSkill(const ShipSkillData& skill) {
    constexpr int kPassive = 1;
    return !skill.IsAuraSkill() && skill.SkillRawData()->type != kPassive;
}

bool IsInPreset(const protocol::TeamSettingInfo& preset, uint64_t shipId) {
    return std::ranges::count(preset.ships(), shipId, &protocol::ShipInfo::id) > 0;
}

void AddToPreset(protocol::TeamSettingInfo& preset, const ShipItemData& ship) {
    if (preset.ships_size() >= kShipsOfPreset) return;
    *preset.add_ships() = *ship.ShipInfo();
    // Each wave gets its own entry for each active skill: a ship with two of them adds six entries
    // to a preset with three waves.
    for (protocol::AutoBattleWaveInfo& wave : *preset.mutable_wave_infos())
        for (const auto& skill : ship.Skills()) {
            if (!IsActiveSkill(*skill)) continue;
            protocol::AutoBattleSkillInfo& entry = *wave.add_skills();
            entry.set_ship_id(static_cast<uint32_t>(ship.Id()));
            entry.set_skill_id(skill->SkillRawData()->id);
        }
}

void RemoveFromPreset(protocol::TeamSettingInfo& preset, uint64_t shipId) {
    const auto remove = [=](auto& list, auto idOf) {
        // Moves the entries to keep to the front and cuts off the rest. Duplicates of the id all
        // go, and an unknown id changes nothing.
        list.erase(std::ranges::remove(list, shipId, idOf).begin(), list.end());
    };
    remove(*preset.mutable_ships(), &protocol::ShipInfo::id);
    // Without this, the waves would keep skill entries for a ship that is no longer in the team.
    for (protocol::AutoBattleWaveInfo& wave : *preset.mutable_wave_infos())
        remove(*wave.mutable_skills(), &protocol::AutoBattleSkillInfo::ship_id);
}
