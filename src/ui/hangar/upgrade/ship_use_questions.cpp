#include "ui/hangar/upgrade/ship_use_questions.h"

#include <algorithm>
#include <set>

#include "config/loc.h"
#include "config/ship_info_raw.h"
#include "items/item_kinds.h"
#include "protocol/crew/crew.pb.h"
#include "services/crews/crew_service.h"
#include "services/gacha/ship_fusion_service.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_training_service.h"
#include "services/profile/player_card_info_data.h"
#include "services/profile/user_service.h"
#include "services/service_manager.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/common/ask_server.h"
#include "ui/common/player_agrees.h"
#include "ui/crews/crew_message_boxes.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/hangar/upgrade/kept_teams.h"
#include "ui/raid/raid_window.h"
#include "ui/siege/team_builder.h"

namespace {

// Shows all reasons against consuming the ships in one box. Returns whether the player agrees.
Task<bool> PlayerAgreesDespite(std::vector<std::string> reasons, std::string titleLocId, std::string questionLocId) {
    if (reasons.empty()) co_return true;
    CommonMessageBoxData box;
    box.SetLocId(titleLocId, "", CommonMessageBoxType::ConfirmOkAndCancel);
    box.Message = fmt::format("{}\n{}", fmt::join(reasons, "\n"), Loc(questionLocId));
    co_return co_await PlayerAgrees(box);
}

void AddReason(std::vector<std::string>& reasons, const GivenUpShips& ships, const char* locId,
               bool (*holds)(const ShipItemData&)) {
    std::set<std::string> names;
    for (const GivenUpShip& given : ships)
        if (holds(*given.ship)) names.insert(given.ship->LocalizationName());
    if (!names.empty()) reasons.push_back(Loc(locId, fmt::format("{}", fmt::join(names, ", "))));
}

CrewList CrewsOf(const ShipItemList& ships) {
    CrewList all;
    for (const auto& ship : ships)
        if (const CrewList* crews = Service<CrewService>().GetShipCrews(ship->Id()))
            all.insert(all.end(), crews->begin(), crews->end());
    return all;
}

}  // namespace

bool IsShipLocked(uint64_t shipId) { return Service<ShipBagService>().IsShipLocked(static_cast<uint32_t>(shipId)); }

bool IsInPvpFormation(uint64_t shipId) {
    const auto& card = Service<UserService>().PlayerCardInfo();
    return card && card->DefenceTeamData.IsInFormation(shipId);
}

bool IsFusionNeedShip(const ShipItemData& ship) {
    return Service<ShipFusionService>().IsFusionNeedShip(ship.ShipCfgId());
}

int GetCrewsNum(const ShipItemData& ship) {
    const CrewList* crews = Service<CrewService>().GetShipCrews(ship.Id());
    return crews ? static_cast<int>(crews->size()) : 0;
}

bool DefendsInSiege(uint64_t shipId) {
    const auto& data = Service<FleetSiegeService>().Data();
    return data && data->Battle->Stage() < protocol::FbstFinish &&
           std::ranges::count(ShipsThatDefendInSiege(), static_cast<int>(shipId)) > 0;
}

// --- Questions

Task<std::optional<GivenUpShip>> PlayerGivesUpShip(std::shared_ptr<ShipItemData> ship, FusionNeed fusionNeed) {
    const uint64_t id = ship->Id();
    if (IsInPvpFormation(id)) {
        OfferToChangeDefenceTeam();
        co_return std::nullopt;
    }
    const auto inTeams = co_await ShipsInTeams();
    const bool defendsInSiege = DefendsInSiege(id);
    const struct {
        const char *text, *title;
        bool holds;
    } possible[] = {
        {"LOC_SHIP_TRAINING_TIPS", "LOC_TIPS_TITLE", Service<ShipTrainingService>().IsTrainingShip(id)},
        {"LOC_SHIP_LOCK_DESC_1", "LOC_SHIP_LOCK_TITLE", IsShipLocked(id)},
        {"LOC_SHIP_FUSION_DESC_1", "LOC_WARNING", fusionNeed == FusionNeed::Ask && IsFusionNeedShip(*ship)},
        {"LOC_SHIP_SIEGE_DESC", "LOC_WARNING", defendsInSiege},
        {"LOC_SHIP_TEAM_DESC", "LOC_WARNING", !defendsInSiege && inTeams && inTeams->contains(id)},
        {"LOC_SHIP_TEAMS_UNKNOWN_DESC", "LOC_WARNING", !defendsInSiege && !inTeams},
    };
    std::vector<std::string> reasons;
    std::string title;
    for (const auto& reason : possible) {
        if (!reason.holds) continue;
        reasons.push_back(Loc(reason.text));
        if (title.empty()) title = reason.title;
    }
    if (!co_await PlayerAgreesDespite(reasons, title, "LOC_EAT_SHIP_CONFIRM")) co_return std::nullopt;
    const auto given = co_await PlayerSettlesCrews({ship});
    co_return given ? std::optional(given->front()) : std::nullopt;
}

Task<bool> PlayerGivesUpPreciousShips(GivenUpShips ships, PickedBy pickedBy) {
    std::vector<std::string> reasons;
    AddReason(reasons, ships, "LOC_EAT_SHIP_RARITY_TIPS",
              [](const ShipItemData& ship) { return ship.ShipInfoRaw()->IsHighRarity(); });
    AddReason(reasons, ships, "LOC_EAT_SHIP_ASCENSION_TIPS_1",
              [](const ShipItemData& ship) { return ship.AscensionLevel() > 0; });
    if (pickedBy == PickedBy::Game)
        AddReason(reasons, ships, "LOC_EAT_SHIP_LEVEL_TIPS",
                  [](const ShipItemData& ship) { return ship.LevelRankAttribute().Level() > 1; });
    co_return co_await PlayerAgreesDespite(reasons, "LOC_TIPS_TITLE", "LOC_EAT_SHIPS_CONFIRM");
}

Task<std::optional<GivenUpShips>> PlayerSettlesCrews(ShipItemList ships) {
    GivenUpShips given;
    for (const auto& ship : ships) given.push_back({ship});
    const CrewList crews = CrewsOf(ships);
    if (crews.empty()) co_return given;
    const auto areSaved = co_await WaitFor<std::optional<bool>>([&](auto done) {
        UIWindowManager::Instance().ShowWindow<UICrewEatShipMessageBoxWindow>(
            Unguarded([crews, done](UICrewEatShipMessageBoxWindow* box) {
                box->SetCrews(crews);
                box->OnConfirm = Unguarded([done](bool saves) { done(saves); });
                box->OnCancel = Unguarded([done] { done(std::nullopt); });
            }));
    });
    if (!areSaved) co_return std::nullopt;
    if (*areSaved) std::ranges::transform(ships, given.begin(), GivenUpWithoutCrews);
    co_return given;
}

GivenUpShip GivenUpWithoutCrews(const std::shared_ptr<ShipItemData>& ship) {
    const auto price = PriceOfSavedCrews({{ship, 0}});
    return {ship, price ? price->Amount : 0};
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

// --- Preparing the ships

std::shared_ptr<UniversalItemData> PriceOfSavedCrews(const GivenUpShips& ships) {
    ShipItemList saved;
    for (const GivenUpShip& given : ships)
        if (given.crewsPrice) saved.push_back(given.ship);
    const CrewList crews = CrewsOf(saved);
    return crews.empty() ? nullptr : PriceOfComingAshore(crews);
}

Task<std::optional<std::vector<uint32_t>>> MakeReadyForUse(GivenUpShips ships,
                                                           std::shared_ptr<UniversalItemData> price) {
    int64_t agreed = 0;
    for (const GivenUpShip& given : ships) agreed += given.crewsPrice.value_or(0);
    if (!co_await PlayerStillPays(PriceOfSavedCrews(ships), agreed, price)) co_return std::nullopt;

    std::vector<uint32_t> locked;
    for (const auto& [ship, crewsPrice] : ships) {
        if (Service<ShipTrainingService>().IsTrainingShip(ship->Id()) &&
            !co_await AskServer(Service<ShipTrainingService>().SendShipTrainEndReq(ship->Id(), true)))
            co_return std::nullopt;
        if (crewsPrice && GetCrewsNum(*ship) > 0 &&
            !co_await AskServer(Service<CrewService>().SendOnekeyUnequipShipCrewReqMsg(ship->Id())))
            co_return std::nullopt;
        if (IsShipLocked(ship->Id())) locked.push_back(static_cast<uint32_t>(ship->Id()));
    }
    for (const uint32_t id : locked) Service<ShipBagService>().SendShipLockNtfMsg(id, false);
    co_return locked;
}

void LockAgain(const std::vector<uint32_t>& shipIds) {
    auto& bag = Service<ShipBagService>();
    for (const uint32_t id : shipIds)
        if (bag.IsExist(id)) bag.SendShipLockNtfMsg(id, true);
        else bag.SetShipLock(id, false);
}
