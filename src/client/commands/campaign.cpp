// Commands for campaign battles without their windows. The team is the strongest possible, or one ship of each type
// listed:
//
//     start level 1101
//     start level 2103 with 103,204
//     fight on auto                                 also taps where a tutorial asks for it
//     after each defeat at 1_7 play steps/prepare   steps/prepare must fight the next battle
#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "client/commands/follow_guide.h"
#include "client/script/command.h"
#include "client/script/script.h"
#include "client/script/things.h"
#include "client/script/waiting.h"
#include "config/campaign_level_raw.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/campaign/campaign_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/service_manager.h"
#include "ui/common/ask_server.h"

namespace {

ShipItemList StrongestShips() {
    ShipItemList ships = Service<ShipBagService>().GetAllShip();
    std::ranges::stable_sort(ships, std::greater(), &ShipItemData::TotalPower);
    return ships;
}

ShipItemList ShipsOfKinds(const std::string& kinds) {
    ShipItemList left = StrongestShips(), chosen;
    for (const std::string& kind : SplitOutsideQuotes(kinds, ',')) {
        const auto ship = std::ranges::find(left, std::stoi(kind), &ShipItemData::ShipCfgId);
        if (ship == left.end()) throw std::runtime_error("the player has no ship of kind " + kind);
        chosen.push_back(*ship);
        left.erase(ship);
    }
    return chosen;
}

Task<> BeginLevel(const campaign_level_raw* level, BattleTeam team) {
    auto& campaign = Service<CampaignService>();
    if (const auto answer = co_await AskServer(campaign.SendCampaignBattleStart(*level, team, false)))
        BattleInfoManager::Instance().StartCampaignBattle(*answer, *level);
}

void StartLevel(int levelId, const ShipItemList& ships) {
    const auto& level = Need(campaign_level_raw::GetData(levelId), "such level");
    std::vector<FormationSlotModel> slots;
    for (int slot = 0; slot < level.formation_num && slot < std::ssize(ships); ++slot)
        slots.push_back({slot, ships[slot]});
    BeginLevel(&level, TeamOfSlots(slots));
}

// Fights in the automatic mode, even on the first level, where it is locked. First waits until nothing covers its
// button.
void FightOnAuto() {
    const auto battle = BattleInfoManager::Instance().LatestBattleInfo;
    Need(battle.get(), "battle");
    const auto isOver = [&] {
        if (!battle->BattleResult->IsBattleEnd) TapWhereAsked();
        if (battle->BattleResult->IsBattleEnd) return true;
        if (Thing("Btn_Automatic").Touchable() && !GamePlay().AutoPlayEnabled()) GamePlay().ToggleAutoPlay();
        return false;
    };
    WaitUntil(isOver, "the battle does not end", 900, kAtTimes);
}

// Calls a script after each defeat, until the battle is won. The script gets two names for its screenshots: 1_7 for the
// lost battle, 1_7_try_2 for the next one.
void PlayAfterEachDefeat(const Arguments& say) {
    constexpr int kMostTries = 3;
    std::string battle = say[0];
    for (int tries = 2;; ++tries) {
        const std::string next = fmt::format("{}_try_{}", say[0], tries);
        const Script steps(fmt::format("call {} {} {}", say[1], battle, next), "after a defeat");
        if (BattleInfoManager::Instance().LatestBattleInfo->BattleResult->IsPlayerVictory) return;
        if (tries > kMostTries) throw std::runtime_error("the player loses again and again");
        steps.Play();
        battle = next;
    }
}

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.Add("after each defeat at LEVEL play SCRIPT", PlayAfterEachDefeat);
    commands.Add("start level LEVEL", [](const Arguments& say) { StartLevel(say.Whole(0), StrongestShips()); });
    commands.Add("fight on auto", [](const Arguments&) { FightOnAuto(); });
    commands.Add("start level LEVEL with KINDS",
                 [](const Arguments& say) { StartLevel(say.Whole(0), ShipsOfKinds(say[1])); });
}
