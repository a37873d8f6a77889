#include "ui/hangar/upgrade/ship_use_questions.h"

#include "config/ship_info_raw.h"
#include "framework/storage/storage_keys.h"
#include "protocol/battle/battle_settings.pb.h"
#include "services/account/custom_data_service.h"
#include "services/campaign/campaign_service.h"
#include "services/crews/crew_service.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "ui/campaign/campaign_formation_window.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/crews/crew_message_boxes.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/raid/raid_window.h"

namespace {

using Team = protocol::FormationSerialization;

std::vector<std::string> KeysOfLastTeams() {
    std::vector<std::string> keys{GlobalDefine::LAST_FORMATION_CONFIG};
    if (const campaign_level_raw* last = Service<CampaignService>().CampaignData().CurrentBattleLevel())
        keys.push_back(KeyOfCampaignTeam(*last));
    return keys;
}

bool HasShipThat(const CommonItemList& materials, bool (*holds)(const ShipItemData&)) {
    return std::ranges::any_of(materials, [&](const auto& item) {
        const auto* ship = dynamic_cast<const ShipItemData*>(item.get());
        return ship && holds(*ship);
    });
}

Task<bool> PlayerSettlesCrews(std::shared_ptr<ShipItemData> ship) {
    if (GetCrewsNum(*ship) == 0) co_return true;
    co_return co_await WaitFor<bool>([&](auto done) {
        UIWindowManager::Instance().ShowWindow<UICrewEatShipMessageBoxWindow>(
            {}, Unguarded([ship, done](UICrewEatShipMessageBoxWindow* box) {
                box->SetShip(ship);
                box->OnConfirm = done;
                box->OnCancel = Unguarded([done] { done(false); });
            }));
    });
}

}  // namespace

bool IsShipLocked(uint64_t shipId) { return Service<ShipBagService>().IsShipLocked(static_cast<uint32_t>(shipId)); }

void UnlockShip(uint64_t shipId) { Service<ShipBagService>().SetShipLock(static_cast<uint32_t>(shipId), false); }

bool IsInPvpFormation(uint64_t shipId) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    return card && card->DefenceTeamData.IsInFormation(shipId);
}

Task<> LoadLastTeams() {
    for (const std::string& key : KeysOfLastTeams()) co_await Service<CustomDataService>().TryGet<Team>(key);
}

bool IsInLastTeam(uint64_t shipId) {
    return std::ranges::any_of(KeysOfLastTeams(), [&](const std::string& key) {
        const auto team = Service<CustomDataService>().Get<Team>(key);
        return team && std::ranges::count(team->ships(), shipId, &protocol::BattleTeamInfo::ship_id) > 0;
    });
}

int CountSpareShips() {
    constexpr int kFullTeam = 5;
    return std::max(0, Service<ShipBagService>().GetShipNum() - kFullTeam);
}

bool IsFusionNeedShip(const ShipItemData& ship) {
    return Service<ShipFusionService>().IsFusionNeedShip(ship.ShipCfgId());
}

int GetCrewsNum(const ShipItemData& ship) {
    const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
    return crews ? static_cast<int>(crews->size()) : 0;
}

bool IsHasAscensionLevelShip(const CommonItemList& materials) {
    return HasShipThat(materials, [](const ShipItemData& ship) { return ship.AscensionLevel() > 0; });
}

bool IsHasHighRarityShip(const CommonItemList& materials) {
    return HasShipThat(materials, [](const ShipItemData& ship) { return ship.ShipInfoRaw()->IsHighRarity(); });
}

Task<bool> PlayerGivesUpShip(std::shared_ptr<ShipItemData> ship, FusionNeed fusionNeed) {
    if (!co_await PlayerTakesOutOfTraining(ship->Id())) co_return false;
    if (IsInPvpFormation(ship->Id())) {
        OfferToChangeDefenceTeam();
        co_return false;
    }
    if (IsShipLocked(ship->Id())) {
        if (!co_await PlayerAgrees("LOC_SHIP_LOCK_DESC_1", "LOC_SHIP_LOCK_TITLE")) co_return false;
        UnlockShip(ship->Id());
    } else if (fusionNeed == FusionNeed::Ask && IsFusionNeedShip(*ship)) {
        if (!co_await PlayerAgrees("LOC_SHIP_FUSION_DESC_1", "LOC_WARNING")) co_return false;
    }
    co_return co_await PlayerSettlesCrews(ship);
}

Task<bool> PlayerGivesUpPreciousShips(CommonItemList materials) {
    if (IsHasAscensionLevelShip(materials))
        if (!co_await PlayerAgrees("LOC_EAT_SHIP_ASCENSION_TIPS_1", "LOC_TIPS_TITLE")) co_return false;
    if (!IsHasHighRarityShip(materials)) co_return true;
    co_return co_await PlayerAgrees("LOC_EAT_SHIP_RARITY_TIPS", "LOC_TIPS_TITLE");
}

Task<bool> PlayerTakesOutOfTraining(uint64_t shipId) {
    if (!Service<ShipTrainingService>().IsTrainingShip(shipId)) co_return true;
    if (!co_await PlayerAgrees("LOC_SHIP_TRAINING_TIPS", "LOC_TIPS_TITLE")) co_return false;
    co_return (co_await AskServer(Service<ShipTrainingService>().SendShipTrainEndReq(shipId, true))).has_value();
}

Task<> OfferToChangeDefenceTeam(Callback<void()> beforeLeaving) {
    if (!co_await PlayerAgrees("LOC_SHIP_LOCK_DESC_2", "LOC_SHIP_LOCK_TITLE")) co_return;
    beforeLeaving();
    UIPvpWindow::Open(UIPvpWindow::PageTableType::DefendFormation);
}
