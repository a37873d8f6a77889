// The show of a summon, with ships that are chosen and not drawn. content/scripts/gacha.txt has it with the sandbox.
#include "config/ship_info_raw.h"
#include "engine/motion/animator.h"
#include "engine/render/render_settings.h"
#include "engine/scene/scenes.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "ui/gacha/gacha_panel_view_model.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/gacha/portal_window.h"

namespace {

std::shared_ptr<ShipItemData> ShipOfRarity(int rarity) {
    for (ship_info_raw* row : ship_info_raw::GetDataList())
        if (row->rarity == rarity && !row->not_in_index) return std::make_shared<ShipItemData>(row, false);
    throw std::logic_error("no ship is so rare");
}

CommonItemList ShipsOfRarities(const std::vector<int>& rarities) {
    CommonItemList ships;
    for (const int rarity : rarities) ships.push_back(ShipOfRarity(rarity));
    return ships;
}

std::shared_ptr<GachaItemModel> PoolThatHides(uint32_t changeColor, uint32_t goldRate) {
    const auto published = std::make_shared<protocol::GachaInfoRaw>();
    published->set_change_color(changeColor);
    published->set_purple_to_gold_rate(goldRate);
    const auto pool = std::make_shared<GachaItemModel>();
    pool->GachaInfoRaw = published;
    pool->OneSummonPrice = pool->OneSummonCostItem =
        std::dynamic_pointer_cast<UniversalItemData>(CommonItemData::CreateCommonItemData(2, 1));
    return pool;
}

using TenSummon = GameTest;

TEST_F(TenSummon, PromisesNoMoreThanItsCardsShow) {
    const struct {
        uint32_t changeColor, goldRate;
        std::vector<int> rarities, hidden;
        int promised;
    } cases[] = {
        {1, 100, {5}, {0}, 4}, {1, 100, {3, 5, 4}, {1}, 4}, {1, 0, {3, 5}, {}, 5},
        {0, 100, {5}, {}, 5},  {1, 100, {3, 2}, {}, 3},     {1, 100, {5, 5}, {0, 1}, 4},
    };
    for (const auto& test : cases) {
        const auto plan =
            PlanTenSummon(*PoolThatHides(test.changeColor, test.goldRate), ShipsOfRarities(test.rarities), {});
        EXPECT_EQ(plan.hidden, test.hidden);
        EXPECT_EQ(plan.displayRarity, test.promised);
    }
}

TEST_F(TenSummon, OnlyTheFirstOfTwinsIsNew) {
    const std::vector<uint32_t> unlocked{static_cast<uint32_t>(ShipOfRarity(3)->ShipCfgId()),
                                         static_cast<uint32_t>(ShipOfRarity(5)->ShipCfgId())};
    const auto plan = PlanTenSummon(*PoolThatHides(0, 0), ShipsOfRarities({2, 3, 3, 5, 5, 4}), unlocked);
    EXPECT_EQ(plan.newOnes, (std::vector{1, 3}));
    EXPECT_EQ(plan.revealed, (std::vector{1, 3, 4}));
}

struct SummonShow : ClientTest {
    SummonShow() {
        Do("player admiral \n call steps/port");
        UIWindowManager::Instance().NavToShowWindow<UIPortalWindow>();
        RunUntil([] { return GachaSceneManager::Instance() && !AdditiveSceneManager::Instance().IsLoadingScene(); });
        Step();
    }

    void PlayTen(CommonItemList ships, std::vector<uint32_t> unlocked = {}) {
        GachaSummonPlay::Instance().PlayTenSummon(PoolThatHides(1, 100), std::move(ships), std::move(unlocked), {},
                                                  Guard(this, [this] { ++closed; }));
    }
    void PlayOne(int rarity, int extraRarity) {
        GachaSummonPlay::Instance().PlayOneSummon(ShipOfRarity(rarity),
                                                  extraRarity ? ShipOfRarity(extraRarity) : nullptr,
                                                  PoolThatHides(0, 0), {}, {}, Guard(this, [this] { ++closed; }));
    }
    static void SeeShip(int rarity) {
        Do(fmt::format("see Shipname/\"{}\"", ShipOfRarity(rarity)->LocalizationName()));
    }
    static bool IsPortalShown() { return UIWindowManager::Instance().GetWindow<UIPortalWindow>()->Visible(); }

    int closed = 0;
};

TEST_F(SummonShow, SkippingStillShowsTheRarest) {
    PlayTen(ShipsOfRarities({2, 3, 5, 4, 2, 2, 3, 2, 3, 2, 5}), {static_cast<uint32_t>(ShipOfRarity(3)->ShipCfgId())});
    Step(5.1);
    Shot("show_chest");
    Do("see Button_Skip \n back \n see Card11");
    Shot("show_backs");
    Do("tap Button_Skip");
    for (int i = 0; i < 2; ++i) {
        SeeShip(5);
        Do("expect no Summon \n tap Button_ResTitle_Back");
    }
    Do("see LOC_CLOSE_WINDOW_TIPS \n wait 1 \n see Card2/LOC_GACHA_NEW_SHIP \n see Card11/ShipName \n expect no "
       "Card7/New");
    Shot("show_cards");
    Do("tap ClickMask");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsPortalShown());
}

TEST_F(SummonShow, ACardThatIsNoShipLeavesAWayOut) {
    PlayTen({ShipOfRarity(2), CommonItemData::CreateCommonItemData(2, 1)});
    Do("see LOC_CLOSE_WINDOW_TIPS \n expect no Card1 \n tap ClickMask");
    EXPECT_EQ(closed, 1);
}

TEST_F(SummonShow, OneWindowHasBothShips) {
    PlayOne(4, 3);
    for (const auto& [seconds, name] : {std::pair{2.2, "show_lamps"}, {1.5, "show_gate"}, {2.35, "show_salute"}}) {
        Step(seconds);
        Shot(name);
    }
    Do("quickly see LOC_GACHA_ONE_MORE");
    Step(0.6);
    Shot("show_extra");
    SeeShip(3);
    Do("expect no Button_Right \n tap Button_Left \n expect no Button_Left");
    SeeShip(4);
    Shot("show_both");
    const SceneObject& berth = *GachaSceneManager::Instance()->ShipPoint;
    ASSERT_EQ(berth.ChildCount(), 2);
    EXPECT_TRUE(berth.Child(0).IsActive() && !berth.Child(1).IsActive());

    Do("tap Button_ResTitle_Back");
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(berth.ChildCount(), 0);
    EXPECT_FALSE(RenderSettings::Instance().fog);
    Do("tap Button_ResTitle_Back \n see Button_Mail");
    EXPECT_TRUE(RenderSettings::Instance().fog);  // the port has its own again
}

TEST_F(SummonShow, WithoutAnAnimatorSheIsShownOnTheLobbysStage) {
    const Tracked listener;
    Scenes::Instance().OnSceneLoaded.Add(&listener, [] {
        if (auto* scene = GachaSceneManager::Instance()) scene->GachaAnim = nullptr;
    });
    GachaSceneManager::Instance()->GachaAnim = nullptr;
    PlayOne(4, 2);
    Do("within 60 see LOC_GACHA_ONE_MORE");
    SeeShip(2);
    Do("tap Button_ResTitle_Back");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsPortalShown());
}

}  // namespace
