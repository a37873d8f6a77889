#include "ui/hangar/upgrade/spare_ships.h"

#include <algorithm>

#include "config/doomtower_level_raw.h"
#include "config/fleet_boss_raw.h"
#include "config/nation_war_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/special_action_info_raw.h"
#include "framework/storage/storage_keys.h"
#include "items/ship_item_data.h"
#include "protocol/battle/battle_settings.pb.h"
#include "protocol/ship/ship_settings.pb.h"
#include "services/account/custom_data_service.h"
#include "services/campaign/campaign_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/common/toast.h"
#include "ui/common/ui_loading.h"
#include "ui/doom_tower/formation_window.h"
#include "ui/formation/team_presets.h"
#include "ui/hangar/upgrade/ship_use_questions.h"

namespace {

std::set<std::string> KeysOfTeams() {
    std::set<std::string> keys{GlobalDefine::LAST_FORMATION_CONFIG, GlobalDefine::PVP_FORMATION_CONFIG};
    if (const campaign_level_raw* last = Service<CampaignService>().CampaignData().CurrentBattleLevel())
        keys.insert(KeyOfCampaignTeam(*last));
    const auto addEach = [&](const char* prefix, const auto& rows) {
        for (const auto* row : rows) keys.insert(prefix + std::to_string(row->id));
    };
    addEach(GlobalDefine::SPECIAL_ACTION_FORMATION_CONFIG_PREFIX, special_action_info_raw::GetDataList());
    addEach(GlobalDefine::NATION_WAR_FORMATION_CONFIG_PREFIX, nation_war_info_raw::GetDataList());
    addEach(GlobalDefine::FLEET_BOSS_FORMATION_CONFIG_PREFIX, fleet_boss_raw::GetDataList());
    for (const doomtower_level_raw* floor : doomtower_level_raw::GetDataList()) keys.insert(KeyOfTowerTeam(*floor));
    return keys;
}

}  // namespace

Task<std::optional<ShipIds>> ShipsInTeams() {
    const BusyIndicator busy;
    auto& records = Service<CustomDataService>();
    co_await records.TryGet<protocol::ShipLockSerialization>(GlobalDefine::SHIP_LOCK_CONFIG);
    co_await records.TryGet<protocol::ShipTagSerialization>(GlobalDefine::SHIP_TAG_CONFIG);
    ShipIds ships;
    const std::set<std::string> keys = KeysOfTeams();
    for (const std::string& key : keys) records.TryGet<protocol::FormationSerialization>(key, {});  // all at once
    for (const std::string& key : keys) {
        const auto team = co_await records.TryGet<protocol::FormationSerialization>(key);
        for (const protocol::BattleTeamInfo& member : team->ships()) ships.insert(member.ship_id());
    }
    const auto presets = co_await WaitFor<TeamPresets>([](auto done) { LoadTeamPresets(done); });
    for (const protocol::TeamSettingInfo& preset : presets->teams())
        for (const protocol::ShipInfo& member : preset.ships()) ships.insert(member.id());
    const auto isMissing = [&](const std::string& key) { return records.IsMissing(key); };
    if (std::ranges::any_of(keys, isMissing) || isMissing(GlobalDefine::SHIP_LOCK_CONFIG) ||
        isMissing(GlobalDefine::SHIP_TAG_CONFIG) || isMissing(GlobalDefine::TEAM_SETTING_CONFIG)) {
        Toast::ShowLocId("LOC_EAT_SHIP_TEAMS_UNKNOWN");
        co_return std::nullopt;
    }
    co_await LoadSiegeDefence();
    for (const auto& ship : Service<ShipBagService>().GetAllShip())
        if (IsInPvpFormation(ship->Id()) || DefendsInSiege(ship->Id())) ships.insert(ship->Id());
    co_return ships;
}

std::set<ReasonToKeep> ReasonsToKeep(const ShipItemData& ship, const ShipIds& inTeams) {
    using enum ReasonToKeep;
    const uint64_t id = ship.Id();
    const ship_info_raw& kind = *ship.ShipInfoRaw();
    const bool hasRaisedSkills =
        std::ranges::any_of(ship.Skills(), [](const auto& skill) { return skill->Level() > 1; });
    const std::pair<ReasonToKeep, bool> reasons[] = {
        {Locked, IsShipLocked(id)},
        {Favourite, Service<ShipBagService>().IsShipTagged(static_cast<uint32_t>(id))},
        {InTeam, inTeams.contains(id)},
        {InTraining, Service<ShipTrainingService>().IsTrainingShip(id)},
        {NeededForFusion, IsFusionNeedShip(ship)},
        {Rare, kind.IsHighRarity()},
        {CrewsAboard, GetCrewsNum(ship) > 0},
        {Levels, ship.LevelRankAttribute().Level() > 1},
        {Ranks, ship.Star() > kind.rank},
        {Skills, hasRaisedSkills},
        {Masteries, ship.MasteryInfoData() && !ship.MasteryInfoData()->UnlockedMasterys().empty()},
        {Ascended, ship.AscensionLevel() > 0},
        {Blessed, ship.BlessingLvId() > 0},
    };
    std::set<ReasonToKeep> found;
    for (const auto& [reason, holds] : reasons)
        if (holds) found.insert(reason);
    return found;
}

int CountSpareShips() {
    constexpr int kFullTeam = 5;
    return std::max(0, Service<ShipBagService>().GetShipNum() - kFullTeam);
}
