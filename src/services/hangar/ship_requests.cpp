// Requests of ShipBagService, and the handling of their answers.
#include "config/fragment_info_raw.h"
#include "config/system_config.h"
#include "items/item_kinds.h"
#include "protocol/item/item_types.pb.h"
#include "protocol/ship/ship_blessing.pb.h"
#include "protocol/ship/ship_fusion.pb.h"
#include "protocol/ship/ship_levels.pb.h"
#include "services/analytics/attribution.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/hangar/ship_bag_service.h"
#include "services/hangar/ship_power_calculator.h"
#include "services/siege/fleet_siege_helper.h"

namespace {

bool IsShip(const CommonItemData& item) { return item.ItemType() == protocol::ITEM_TYPE_Ship; }

// The ship messages carry 32-bit ids, so only the low 32 bits of Id() are sent.
uint32_t ServerIdOf(const CommonItemData& ship) { return static_cast<uint32_t>(ship.Id()); }

// Builds both kinds of blessing request that use up food, and so relies on their messages having
// the same field names. Ships are listed one by one by id, whereas blessing items are only summed
// up: two ordinary stacks with amounts 3 and 2 become a food_item_cnt of 5. An empty list gives a
// request with just the ship's id.
template <class Request>
Request BlessingRequest(const ShipItemData& ship, const CommonItemList& food) {
    Request request;
    request.set_ship_id(ServerIdOf(ship));
    for (const auto& item : food) {
        if (IsShip(*item)) request.add_ship_food(ServerIdOf(*item));
        // Ends the turn for ships, which were added above, and silently leaves out items of other
        // types.
        if (item->ItemType() != protocol::ITEM_TYPE_ShipBlessingup) continue;
        const auto amount = static_cast<uint32_t>(item->Amount);
        if (item->ItemSubType() == protocol::ItemSubBlessingFragSpecified) {
            // The message holds one special item id, and 0 means that none is set yet. The first
            // such item supplies the id while the amounts of all are added together, so the
            // special items in a list should share one config id.
            if (request.special_item_id() == 0) request.set_special_item_id(item->CfgId());
            request.set_special_item_cnt(request.special_item_cnt() + amount);
        } else {
            request.set_food_item_cnt(request.food_item_cnt() + amount);
        }
    }
    return request;
}

}  // namespace

void ShipBagService::RegisterAnswers() {
    RegisterOnMessageReceived(&ShipBagService::OnShipLvUpRsp);
    RegisterOnMessageReceived(&ShipBagService::OnSkillLvUpRsp);
    RegisterOnMessageReceived(&ShipBagService::OnShipRankLvUpAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipOnekeyRankLvUpAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipBlessingAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipBlessingUpgradeAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipBlessingChangeAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnShipBuySlotAckMsg);
    RegisterOnMessageReceived(&ShipBagService::OnSelectRookieShipAckMsg);
    // Ascension answers have no handler of their own here; they go straight to the event.
    PassOn(OnShipAscendAckMsgRsp);
    RegisterOnMessageReceived(&ShipBagService::OnShipFragmentAckMsg);
}

// --- Levels, ranks, skills, ascension

Reply<protocol::ShipLvUpAckMsg> ShipBagService::SendShipLvUpReqMsg(const ShipItemData& ship,
                                                                   const std::vector<ShipLvUpFood>& lvUpItems) {
    protocol::ShipLvUpReqMsg request;
    request.set_id(ServerIdOf(ship));
    for (const auto& [item, amount] : lvUpItems) {
        // A ship is unique and goes by its own id, so its amount is not used. Other items go by
        // config id with a count: item 12 with amount 5 becomes item_id 12 and cnt 5.
        if (IsShip(*item)) {
            request.add_ship_food(ServerIdOf(*item));
        } else {
            auto& food = *request.add_item_food();
            food.set_item_id(item->CfgId());
            food.set_cnt(amount);
        }
    }
    return Send<protocol::ShipLvUpAckMsg>(request);
}

// Hands on just the result code, also for refusals. The ship itself is not changed here.
void ShipBagService::OnShipLvUpRsp(const protocol::ShipLvUpAckMsg& answer) { OnShipLvUp.Raise(answer.ret()); }

Reply<protocol::ShipRankLvUpAckMsg> ShipBagService::SendShipRankLvUpReqMsg(const ShipItemData& ship,
                                                                           const CommonItemList& rankUpItems) {
    protocol::ShipRankLvUpReqMsg request;
    request.set_id(ServerIdOf(ship));
    // The Amount of an entry is not sent, so a stack of 5 counts the same as a single item with
    // that config id.
    for (const auto& item : rankUpItems) {
        if (IsShip(*item)) request.add_ship_food(ServerIdOf(*item));
        else request.add_item_food(item->CfgId());
    }
    return Send<protocol::ShipRankLvUpAckMsg>(request);
}

// Both steps run for refusals as well, and listeners are called before the analytics properties
// are refreshed.
void ShipBagService::OnShipRankLvUpAckMsg(const protocol::ShipRankLvUpAckMsg& answer) {
    OnShipRankLvUp.Raise(answer.ret());
    TrackAnalysisManager::Instance().UpdateShipBagProperties();
}

// The lists run in parallel: entry i of both food lists belongs to ship i. Ships {11, 12} with
// ship foods {{21}, {}} and item foods {{}, {5, 5}} ask to rank up 11 with ship 21, and 12 with
// two items of id 5. A ship without food of one kind still needs an empty inner list, because at()
// throws if an outer list is too short.
Reply<protocol::ShipOnekeyRankLvUpAckMsg> ShipBagService::SendRankUpShipsImmediatelyReq(
    const std::vector<uint32_t>& rankUpShips, const std::vector<std::vector<uint32_t>>& shipFoodsList,
    const std::vector<std::vector<uint32_t>>& itemFoodsList) {
    protocol::ShipOnekeyRankLvUpReqMsg request;
    for (size_t i = 0; i < rankUpShips.size(); ++i) {
        auto& info = *request.add_req_infos();
        info.set_id(rankUpShips[i]);
        for (const uint32_t shipId : shipFoodsList.at(i)) info.add_ship_food(shipId);
        for (const uint32_t itemId : itemFoodsList.at(i)) info.add_item_food(itemId);
    }
    return Send<protocol::ShipOnekeyRankLvUpAckMsg>(request);
}

// Raises nothing on a refusal, unlike the handler for a single ship.
void ShipBagService::OnShipOnekeyRankLvUpAckMsg(const protocol::ShipOnekeyRankLvUpAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) OnShipImmediateRankUpSuccess.Raise();
}

Reply<protocol::ShipSkillUpgradeAckMsg> ShipBagService::SendShipSkillUpgradeReqMsg(
    const ShipItemData& ship, const ShipItemList& shipFood, const UniversalItemList& skillBooks) {
    protocol::ShipSkillUpgradeReqMsg request;
    request.set_id(ServerIdOf(ship));
    // Ships and books come in separate typed lists, so no check of the item type is needed. Each
    // book entry adds one id, whatever its amount.
    for (const Ship& food : shipFood) request.add_ship_food(ServerIdOf(*food));
    for (const auto& book : skillBooks) request.add_skill_books(book->CfgId());
    return Send<protocol::ShipSkillUpgradeAckMsg>(request);
}

void ShipBagService::OnSkillLvUpRsp(const protocol::ShipSkillUpgradeAckMsg& answer) {
    OnShipSkillLvUp.Raise(answer.ret());
}

Reply<protocol::ShipAscensionLvUpAckMsg> ShipBagService::SendShipAscendMsg(uint32_t shipId, uint32_t lvUpTimes) {
    protocol::ShipAscensionLvUpReqMsg request;
    request.set_id(shipId);
    request.set_lvup_times(lvUpTimes);
    return Send<protocol::ShipAscensionLvUpAckMsg>(request);
}

// --- Blessings

Reply<protocol::ShipBlessingAckMsg> ShipBagService::SendShipBlessingReqMsg(const ShipItemData& ship,
                                                                           const CommonItemList& foodShips,
                                                                           int blessingLvId) {
    auto request = BlessingRequest<protocol::ShipBlessingReqMsg>(ship, foodShips);
    // Names the blessing to be given. An upgrade is requested without such an id.
    request.set_ship_blessing_lv_id(blessingLvId);
    return Send<protocol::ShipBlessingAckMsg>(request);
}

Reply<protocol::ShipBlessingUpgradeAckMsg> ShipBagService::SendShipBlessingUpgradeReqMsg(
    const ShipItemData& ship, const CommonItemList& foodShips) {
    return Send<protocol::ShipBlessingUpgradeAckMsg>(
        BlessingRequest<protocol::ShipBlessingUpgradeReqMsg>(ship, foodShips));
}

// For a ship with blessing level 2 and a blessingLvId of 1203, the division drops the last digit
// to give 1200, and the id sent is 1202. The level must stay below 10, or it would spill into the
// digits that identify the blessing.
Reply<protocol::ShipBlessingChangeAckMsg> ShipBagService::SendShipBlessingChangeReqMsg(const ShipItemData& ship,
                                                                                       int blessingLvId) {
    protocol::ShipBlessingChangeReqMsg request;
    request.set_ship_id(ServerIdOf(ship));
    // The id's last digit is the blessing's level. The ship keeps its current level.
    request.set_ship_blessing_lv_id(ship.BlessingLv() + blessingLvId / 10 * 10);
    return Send<protocol::ShipBlessingChangeAckMsg>(request);
}

// Returns the updated ship, or null if the server has refused or the player no longer has the ship.
template <class Answer>
ShipBagService::Ship ShipBagService::TakeBlessing(const char* handler, const Answer& answer) {
    // Logged before the result is checked, so that refusals appear too. The template needs just
    // ret, ship_id and ship_blessing_lv_id, which the three blessing answers have in common.
    LogInfo("{} {} {} {}", handler, protocol::RetCode_Name(answer.ret()), answer.ship_id(),
            answer.ship_blessing_lv_id());
    const Ship ship = answer.ret() == protocol::RcOk ? GetShip(answer.ship_id()) : nullptr;
    if (!ship) return nullptr;
    // The order matters from here on: the ship needs its new level before its power is updated and
    // cached, and listeners are told last so that they see the finished state.
    ship->OnUpgrade(static_cast<int>(answer.ship_blessing_lv_id()));
    UpdatePowerImmediatelyAndSaveToLocalCache(*ship);
    FleetSiegeHelper::CheckDefenceTeamUpdate(ship->Id());
    OnShipAttrChanged.Raise(ship);
    return ship;
}

// TakeBlessing runs while the arguments are evaluated, so the ship has been updated and
// OnShipAttrChanged raised before OnShipBlessing is. Listeners must expect a null ship, for
// example with a refusal.
void ShipBagService::OnShipBlessingAckMsg(const protocol::ShipBlessingAckMsg& answer) {
    OnShipBlessing.Raise(answer, TakeBlessing("OnShipBlessingAckMsg", answer));
}

void ShipBagService::OnShipBlessingUpgradeAckMsg(const protocol::ShipBlessingUpgradeAckMsg& answer) {
    OnShipBlessingUpgrade.Raise(answer, TakeBlessing("OnShipBlessingUpgradeAckMsg", answer));
}

void ShipBagService::OnShipBlessingChangeAckMsg(const protocol::ShipBlessingChangeAckMsg& answer) {
    OnShipBlessingChanged.Raise(answer, TakeBlessing("OnShipBlessingChangeAckMsg", answer));
}

// --- Berths and new ships

Reply<protocol::ShipBuySlotAckMsg> ShipBagService::SendShipBuySlotReqMsg(int itemId) {
    protocol::ShipBuySlotReqMsg request;
    request.set_use_item_id(itemId);
    return Send<protocol::ShipBuySlotAckMsg>(request);
}

// The counters are raised before the event so that listeners read the new capacity. A refusal
// leaves them alone but still raises the event.
void ShipBagService::OnShipBuySlotAckMsg(const protocol::ShipBuySlotAckMsg& answer) {
    if (answer.ret() == protocol::RcOk) {
        ++BuySlotTimes;
        // One purchase adds a whole batch of berths: with a BuyShipSlotCount of 5, two purchases
        // add 10.
        mInitSlotNum += SystemConfig::BuyShipSlotCount;
    }
    OnShipBuySlotAckMsgRsp.Raise(answer);
}

Reply<protocol::SelectRookieShipAckMsg> ShipBagService::SendSelectRookieShipReqMsg(int idx) {
    protocol::SelectRookieShipReqMsg request;
    request.set_rookie_ship_idx(idx);
    return Send<protocol::SelectRookieShipAckMsg>(request);
}

// Tracks the creation of the character only once the server has accepted the choice, and after the
// listeners have run.
void ShipBagService::OnSelectRookieShipAckMsg(const protocol::SelectRookieShipAckMsg& answer) {
    OnSelectRookieShipAckMsgRsp.Raise(answer);
    if (answer.ret() == protocol::RcOk) AdjustHelper::TrackCharacterCreated();
}

Reply<protocol::ShipFragmentAckMsg> ShipBagService::SendShipFragmentReqMsg(int fragmentId) {
    protocol::ShipFragmentReqMsg request;
    request.set_fragment_id(fragmentId);
    return Send<protocol::ShipFragmentAckMsg>(request);
}

void ShipBagService::OnShipFragmentAckMsg(const protocol::ShipFragmentAckMsg& answer) {
    const fragment_info_raw* recipe = fragment_info_raw::GetData(static_cast<int>(answer.fragment_id()));
    // The answer names the fragment, but the list holds ship ids, hence the lookup in the table.
    // An id without a row records nothing, and the event below is raised all the same.
    if (answer.ret() == protocol::RcOk && recipe) mShipBagData.BuiltFragmentShipList.push_back(recipe->ship_id);
    OnShipFragmentAckMsgRsp.Raise(answer);
}
