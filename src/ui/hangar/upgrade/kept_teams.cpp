/*
 * Collects the ids of the ships in the player's saved teams from stored records and presets.
 * KeysOfTeams derives the record keys from the config tables, and both LoadKeptTeams and
 * ShipsInTeams go through these keys. The result is all or nothing: if a record is still missing
 * at the end, ShipsInTeams returns std::nullopt, so that a caller does not take a ship from an
 * unread team for a spare one.
 */
#include "ui/hangar/upgrade/kept_teams.h"

#include <algorithm>

#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/nation_war_info_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/special_action_info_raw.h"
#include "framework/storage/storage_keys.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/ship/ship_settings.pb.h"
#include "services/account/custom_data_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/common/ui_loading.h"
#include "ui/doom_tower/formation_window.h"
#include "ui/expedition/expedition_formation_window.h"
#include "ui/formation/team_presets.h"

namespace {

std::set<std::string> KeysOfTeams() {
    std::set<std::string> keys{GlobalDefine::LAST_FORMATION_CONFIG, GlobalDefine::PVP_FORMATION_CONFIG};
    // Each table row stands for one stored team, so a new row in a table adds its key without a
    // change here. The set drops keys that occur twice.
    const auto addEach = [&](const auto& rows, auto keyOf) {
        for (const auto* row : rows) keys.insert(keyOf(*row));
    };
    const auto withId = [](const char* prefix) {
        return [prefix](const auto& row) { return prefix + std::to_string(row.id); };
    };
    addEach(campaign_level_raw::GetDataList(), KeyOfCampaignTeam);
    addEach(novice_expedition_raw::GetDataList(), KeyOfExpeditionTeam);
    addEach(doomtower_level_raw::GetDataList(), KeyOfTowerTeam);
    addEach(special_action_info_raw::GetDataList(), withId(GlobalDefine::SPECIAL_ACTION_FORMATION_CONFIG_PREFIX));
    addEach(nation_war_info_raw::GetDataList(), withId(GlobalDefine::NATION_WAR_FORMATION_CONFIG_PREFIX));
    addEach(fleet_boss_raw::GetDataList(), withId(GlobalDefine::FLEET_BOSS_FORMATION_CONFIG_PREFIX));
    return keys;
}

// Requests the player's defence teams in the siege if they are unknown. Returns false if this fails.
Task<bool> LoadSiegeDefence() {
    auto& siege = Service<FleetSiegeService>();
    // The teams are needed only from FbstPrepare up to, but not including, FbstFinish; at other
    // stages the function returns true without a request. The same test runs again after the
    // request, so a reply that brings no list counts as a failure.
    const auto isUnknown = [&] {
        const auto& data = siege.Data();
        return siege.CheckFleetSiegeAvailiable() && data && data->Battle->Stage() >= protocol::FbstPrepare &&
               data->Battle->Stage() < protocol::FbstFinish && !data->AllyTowerDefInfoList;
    };
    if (isUnknown()) co_await siege.RequestPrepareStageData();
    co_return !isUnknown();
}

}  // namespace

void LoadKeptTeams() {
    for (const std::string& key : KeysOfTeams())
        Service<CustomDataService>().TryGet<protocol::FormationSerialization>(key, {});
}

Task<std::optional<ShipIds>> ShipsInTeams() {
    const BusyIndicator busy;
    auto& records = Service<CustomDataService>();
    // These two records add no ids to the result, but it is given out only if they are present as
    // well.
    co_await records.TryGet<protocol::ShipLockSerialization>(GlobalDefine::SHIP_LOCK_CONFIG);
    co_await records.TryGet<protocol::ShipTagSerialization>(GlobalDefine::SHIP_TAG_CONFIG);
    ShipIds ships;
    // Asks for all teams up front, so that the loop below, which waits for one key after another,
    // does not have to start each request in its turn.
    LoadKeptTeams();
    const std::set<std::string> keys = KeysOfTeams();
    for (const std::string& key : keys) {
        const auto team = co_await records.TryGet<protocol::FormationSerialization>(key);
        for (const protocol::BattleTeamInfo& member : team->ships()) ships.insert(member.ship_id());
    }
    const auto presets = co_await WaitFor<TeamPresets>([](auto done) { LoadTeamPresets(done); });
    for (const protocol::TeamSettingInfo& preset : presets->teams())
        for (const protocol::ShipInfo& member : preset.ships()) ships.insert(member.id());
    const auto isMissing = [&](const std::string& key) { return records.IsMissing(key); };
    // The conditions are evaluated from left to right, so the siege teams are requested only once
    // all the records are known to be there.
    const bool isKnown = std::ranges::none_of(keys, isMissing) && !isMissing(GlobalDefine::SHIP_LOCK_CONFIG) &&
                         !isMissing(GlobalDefine::SHIP_TAG_CONFIG) && !isMissing(GlobalDefine::TEAM_SETTING_CONFIG) &&
                         co_await LoadSiegeDefence();
    co_return isKnown ? std::optional(std::move(ships)) : std::nullopt;
}
