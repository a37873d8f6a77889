// Compares the drops shown to players with the actual ones: the ways to an item in the column get_item of item.csv, and
// the drops shown for chapters, special actions and the tower's chambers.
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <regex>
#include <set>

#include "config/battle_npc_raw.h"
#include "config/campaign_dropshow_raw.h"
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/doomtower_info_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/doomtower_sp_drop_raw.h"
#include "config/force_init_tables.h"
#include "config/get_item_raw.h"
#include "config/item_merge_consume_raw.h"
#include "config/item_merge_info_raw.h"
#include "config/item_package_raw.h"
#include "config/item_pool_raw.h"
#include "config/item_raw.h"
#include "config/market_goods_info_raw.h"
#include "config/nation_war_level_raw.h"
#include "config/raid_rank_info_raw.h"
#include "config/shop_raw.h"
#include "config/special_action_info_raw.h"
#include "config/special_action_level_raw.h"
#include "config/system_config.h"
#include "config/test_database.h"
#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "items/common_item_data.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"
#include "ui/bag/get_item_window.h"

namespace {

// The possible drops of each victory, by the way that leads there. First victories give more, but only once.
using Brought = std::map<std::pair<GetItemWay, std::vector<int>>, std::set<int>>;

void AddCrews(std::set<int>& items, std::vector<int> sets, int fromStar, int toStar) {
    for (const item_raw* item : item_raw::GetDataList()) {
        const auto* crew = item->type == protocol::ITEM_TYPE_Crew ? crews_info_raw::GetData(item->relate_id) : nullptr;
        if (crew && std::ranges::count(sets, crew->set_type) > 0 && fromStar <= crew->star && crew->star <= toStar)
            items.insert(item->id);
    }
}

template <class Level>
void AddLoot(std::set<int>& items, const Level& level, protocol::BattleModeType mode, const std::vector<int>& dropped) {
    items.insert(dropped.begin(), dropped.end());
    if (const auto* enemies = battle_npc_raw::GetNPCListByLevelId(level.id, mode))
        for (const battle_npc_raw* enemy : *enemies)
            items.insert({enemy->drop_1_id, enemy->drop_2_id, enemy->drop_3_id});
}

Brought WhatBattlesBring() {
    using enum GetItemWay;
    Brought brought;
    for (const campaign_level_raw* level : campaign_level_raw::GetDataList()) {
        std::set<int>& items = brought[{CampaignChapter, {level->campaign, level->hard}}];
        AddLoot(items, *level, protocol::BattleModeCampaign, level->drop_item);
        if (level->drop_crew == 0) AddCrews(items, {level->drop_set}, level->rarity_min, level->rarity_max);
        brought[{Campaign, {}}].insert(items.begin(), items.end());
    }
    for (const special_action_level_raw* level : special_action_level_raw::GetDataList()) {
        std::set<int>& items = brought[{SpecialAction, {level->campaign}}];
        AddLoot(items, *level, protocol::BattleModeSpecialAction, level->drop_item);
        items.insert(level->drop_money);
        AddCrews(items, special_action_info_raw::GetData(level->campaign)->drop_crew_set_type, level->star_min,
                 level->star_max);
        brought[{SpecialActions, {}}].insert(items.begin(), items.end());
    }
    for (const nation_war_level_raw* level : nation_war_level_raw::GetDataList())
        AddLoot(brought[{NationWar, {}}], *level, protocol::BattleModeNationWar, level->drop_item);
    for (const doomtower_level_raw* level : doomtower_level_raw::GetDataList()) {
        std::set<int>& items = brought[{DoomTower, {}}];
        AddLoot(items, *level, protocol::BattleModeDoomTower, level->boss_reward);
        for (const auto& item : ItemsOfPackage(level->repeat_win_reward)) items.insert(item->CfgId());
    }
    for (const doomtower_sp_drop_raw* row : doomtower_sp_drop_raw::GetDataList())
        brought[{DoomTower, {}}].insert(row->fragmente_id.begin(), row->fragmente_id.end());
    for (const raid_rank_info_raw* rank : raid_rank_info_raw::GetDataList()) {
        brought[{Raid, {}}].insert({rank->drop_medal, rank->drop_metiral});
        for (const int pool : {rank->item_pool_id1, rank->item_pool_id})
            for (const item_pool_raw* row : item_pool_raw::GetItemPoolItems(pool))
                brought[{Raid, {}}].insert(row->item_id);
    }
    for (auto& [place, items] : brought) items.erase(0);
    return brought;
}

std::vector<int> PlaceOf(const get_item_raw& way) {
    switch (static_cast<GetItemWay>(way.type)) {
        case GetItemWay::CampaignChapter: return {way.p1, way.p4};
        case GetItemWay::SpecialAction: return {way.p1};
        default: return {};
    }
}

struct ItemWays : testing::Test {
    ItemWays() {
        AddAssetTypes();
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        OpenGameDatabase();
        SystemConfig::Initialize();
        ForceInitTables(true);
        brought = WhatBattlesBring();
    }
    ~ItemWays() override { DestroySingletons(); }

    void ExpectBrought(const std::vector<int>& shown, GetItemWay way, const std::vector<int>& place) {
        for (const int item : shown)
            EXPECT_TRUE(brought.at({way, place}).contains(item))
                << "item " << item << " does not drop in " << testing::PrintToString(place);
    }

    Brought brought;
};

// The ways to an item lead to battles that drop it, if there are any.
TEST_F(ItemWays, LeadToTheBattlesThatDropTheItem) {
    std::set<int> found;
    for (const item_raw* item : item_raw::GetDataList())
        for (const int id : item->get_item) {
            const get_item_raw& way = Need(get_item_raw::GetData(id), "way");
            const auto place = brought.find({static_cast<GetItemWay>(way.type), PlaceOf(way)});
            if (place == brought.end()) continue;  // not a battle
            EXPECT_TRUE(place->second.contains(item->id)) << "way " << id << " does not bring item " << item->id;
            found.insert(item->id);
        }
    for (const auto& [place, items] : brought)
        for (const int item : items) EXPECT_TRUE(found.contains(item)) << "no way leads to item " << item;
}

TEST_F(ItemWays, ChaptersAndSpecialActionsShowTheirRealDrops) {
    const auto comesOnce = [](int chapter, int hard, int item, int count) {  // for a first victory
        return campaign_level_raw::GetFirstDataIf([=](const auto& level) {
            return std::tie(level.campaign, level.hard, level.special_drop, level.special_drop_count) ==
                   std::tie(chapter, hard, item, count);
        });
    };
    for (const campaign_info_raw* chapter : campaign_info_raw::GetDataList()) {
        ExpectBrought(chapter->rewards_show, GetItemWay::CampaignChapter, {chapter->id, 1});
        EXPECT_TRUE(comesOnce(chapter->id, 1, chapter->show_item, chapter->show_item_count)) << chapter->id;
        EXPECT_TRUE(comesOnce(chapter->id, 2, chapter->show_item2, chapter->show_item2_count)) << chapter->id;
    }
    for (const campaign_dropshow_raw* shown : campaign_dropshow_raw::GetDataList()) {
        const std::vector<int> place{shown->campaign_id, shown->campaign_difficiulty};
        ExpectBrought(shown->rewards_show, GetItemWay::CampaignChapter, place);
        std::set<int> promised;
        AddCrews(promised, {shown->crew_set}, shown->crew_drop_min, shown->crew_drop_max);
        ExpectBrought({promised.begin(), promised.end()}, GetItemWay::CampaignChapter, place);
    }
    for (const special_action_info_raw* action : special_action_info_raw::GetDataList())
        for (const std::vector<int>& shown : {action->drop_item, action->common_drop})
            ExpectBrought(shown, GetItemWay::SpecialAction, {action->id});
}

// They drop in battles, are sold in the market or are part of reward packages, or are merged from such items.
TEST_F(ItemWays, EveryUpgradeMaterialCanBeObtained) {
    std::set<int> had;
    for (const auto& [place, items] : brought) had.insert(items.begin(), items.end());
    for (const market_goods_info_raw* good : market_goods_info_raw::GetDataList()) had.insert(good->item_id);
    for (const item_package_raw* package : item_package_raw::GetDataList())
        for (const auto& item : ItemsOfPackage(package->id)) had.insert(item->CfgId());
    for (const item_merge_info_raw* offered : item_merge_info_raw::GetDataList())
        if (const auto& recipe = *item_merge_consume_raw::GetData(offered->merge_consume_id);
            offered->type == 0 && had.contains(recipe.consume_item1_id))
            had.insert(recipe.item_id);

    constexpr std::array kNeeded{protocol::ITEM_TYPE_Material,  protocol::ITEM_TYPE_SkillBook,
                                 protocol::ITEM_TYPE_ShipXp,    protocol::ITEM_TYPE_ShipRankup,
                                 protocol::ITEM_TYPE_Scroll,    protocol::ITEM_TYPE_CrewEnchant,
                                 protocol::ITEM_TYPE_CrewCharm, protocol::ITEM_TYPE_ShipBlessingup};
    for (const item_raw* item : item_raw::GetDataList())
        if (std::ranges::count(kNeeded, item->type) && item->subtype != protocol::ItemSubBlessingFragSpecified)
            EXPECT_TRUE(had.contains(item->id)) << "nothing gives item " << item->id;
}

// The shopping centre sells it, or it is offered when the player runs out of it.
TEST_F(ItemWays, TheShopSellsEveryItemThatRefersToIt) {
    std::set<int> sold;
    for (const shop_raw* offer : shop_raw::GetDataList())
        sold.insert({offer->goods_item_id, item_raw::GetData(offer->goods_item_id)->p1});
    const std::regex goods("goods_id: (\\d+)");
    for (const char* file : {"shop/recharge_conf", "bundles/AtRechargeBundleShop", "bundles/AtRechargeComboBundle"}) {
        const std::string text = TextOfFile(fmt::format("content/sandbox/published/{}.textproto", file));
        for (std::sregex_iterator found(text.begin(), text.end(), goods), end; found != end; ++found)
            sold.insert(std::stoi((*found)[1]));
    }
    for (const item_raw* item : item_raw::GetDataList())
        for (const int id : item->get_item)
            if (GetItemWay(get_item_raw::GetData(id)->type) == GetItemWay::Shop &&
                item->subtype != protocol::ItemSubWelfareShard)  // only shown while it is on sale
                EXPECT_TRUE(sold.contains(item->id)) << "the shop has no item " << item->id;
}

// A chamber gives one of the fragments on its card, by the rule with exactly these fragments. The mode's card also
// shows one.
TEST_F(ItemWays, DoomTowerChambersDropTheFragmentsTheyShow) {
    std::map<int, std::set<int>> ofRotation;
    for (const doomtower_level_raw* level : doomtower_level_raw::GetDataList()) {
        if (EDoomTowerLevelType(level->level_type) != EDoomTowerLevelType::Special) continue;
        ofRotation[level->rotation].insert(level->special_drop_show.begin(), level->special_drop_show.end());
        EXPECT_TRUE(doomtower_sp_drop_raw::GetFirstDataIf([&](const auto& rule) {
            return rule.difficulty == level->difficulty &&
                   std::ranges::is_permutation(rule.fragmente_id, level->special_drop_show);
        })) << "chamber "
            << level->id;
    }
    for (const doomtower_info_raw* tower : doomtower_info_raw::GetDataList())
        for (const int item : tower->show_items) EXPECT_TRUE(ofRotation[tower->id].contains(item)) << tower->id;
}

}  // namespace
