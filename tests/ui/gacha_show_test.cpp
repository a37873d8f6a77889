// The animation of a summon, with given ships instead of random ones. content/scripts/gacha.txt tests it with the
// sandbox.
#include "battle/presentation/game_pool_manager.h"
#include "battle/weapons/air_plane_instance_controller.h"
#include "battle/weapons/beam_controller.h"
#include "battle/weapons/torpedo_controller.h"
#include "config/ship_info_raw.h"
#include "engine/motion/animator.h"
#include "engine/render/render_settings.h"
#include "engine/scene/scenes.h"
#include "game_fixture.h"
#include "items/item_kinds.h"
#include "items/ship_item_data.h"
#include "protocol/operator_data/road_and_pass_config.pb.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/activities/activity_info.h"
#include "services/activities/ship_road_point_state.h"
#include "ui/gacha/gacha_panel_view_model.h"
#include "ui/gacha/gacha_summon_play.h"
#include "ui/gacha/portal_window.h"
#include "ui/gacha/show/extra_ship_effect_window.h"
#include "ui/hangar/index/ship_index_show_window.h"

namespace {

// Returns the first matching row, so calls with the same rarity give the same kind of ship. Tests
// rely on this to build duplicates and to name the ship they expect to see.
std::shared_ptr<ShipItemData> ShipOfRarity(int rarity) {
    for (ship_info_raw* row : ship_info_raw::GetDataList())
        if (row->rarity == rarity && !row->not_in_index) return std::make_shared<ShipItemData>(row, false);
    // Fails loudly instead of returning null, which would surface much later in the animation.
    throw std::logic_error("no ship is so rare");
}

CommonItemList ShipsOfRarities(const std::vector<int>& rarities) {
    CommonItemList ships;
    for (const int rarity : rarities) ships.push_back(ShipOfRarity(rarity));
    return ships;
}

// With changeColor 1 and goldRate 100, ships of rarity 5 are first announced as 4; if either is 0,
// nothing is hidden. Rates of 0 and 100 leave no room for chance, so the plans can be compared
// exactly.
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

using GachaShowPlanTest = GameTest;

// The hidden lists hold positions in the summon. For {3, 5, 4} the 5 at position 1 is disguised as
// a 4, so the announcement promises 4. Without disguise {3, 5} promises 5, and {3, 2} has nothing
// to hide and promises 3.
TEST_F(GachaShowPlanTest, TheAnnouncedRarityMatchesTheVisibleCards) {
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

TEST_F(GachaShowPlanTest, OnlyTheFirstOfTwoEqualShipsIsNew) {
    const std::vector<uint32_t> unlocked{static_cast<uint32_t>(ShipOfRarity(3)->ShipCfgId()),
                                         static_cast<uint32_t>(ShipOfRarity(5)->ShipCfgId())};
    const auto plan = PlanTenSummon(*PoolThatHides(0, 0), ShipsOfRarities({2, 3, 3, 5, 5, 4}), unlocked);
    // Positions 1 and 3 hold the first ships of the two unlocked kinds; their duplicates at 2 and
    // 4 are not new.
    EXPECT_EQ(plan.newOnes, (std::vector{1, 3}));
    // The second 5 is presented although it is not new, while the repeated 3 and the 4 that was
    // not unlocked are left out.
    EXPECT_EQ(plan.revealed, (std::vector{1, 3, 4}));
}

// Makes loading ships of this kind fail as long as it exists.
struct LostModel {
    // Changes the shared config row itself, so ships created from it before or afterwards are
    // affected alike. The member name keeps the real prefab name for the destructor.
    explicit LostModel(ship_info_raw& kind) : kind(kind), name(std::exchange(kind.prefab_name, "Lost")) {
        GameTest::Do("allow error \"Lost\"");
    }
    // Without this, later tests in the same process would find the row still pointing to the lost
    // model.
    ~LostModel() { kind.prefab_name = name; }

    ship_info_raw& kind;
    std::string name;
};

struct GachaShowTest : ClientTest {
    GachaShowTest() {
        Do("player sunniva \n call steps/port");
        UIWindowManager::Instance().NavToShowWindow<UIPortalWindow>();
        // The portal brings its own scene, which loads additively. The tests use its manager
        // directly, so they must wait until it exists and loading is over.
        RunUntil([] { return GachaSceneManager::Instance() && !AdditiveSceneManager::Instance().IsLoadingScene(); });
        Step();
    }

    // Takes any number of items, despite its name. The pool disguises ships of rarity 5, and
    // closed counts how often the show reports its end.
    void PlayTen(CommonItemList ships, std::vector<uint32_t> unlocked = {}) {
        GachaSummonPlay::Instance().PlayTenSummon(PoolThatHides(1, 100), std::move(ships), std::move(unlocked), {},
                                                  Guard(this, [this] { ++closed; }));
    }
    // An extraRarity of 0 means that there is no extra ship.
    void PlayOne(int rarity, int extraRarity) {
        GachaSummonPlay::Instance().PlayOneSummon(ShipOfRarity(rarity),
                                                  extraRarity ? ShipOfRarity(extraRarity) : nullptr,
                                                  PoolThatHides(0, 0), {}, {}, Guard(this, [this] { ++closed; }));
    }
    static void SeeShip(int rarity) {
        Do(fmt::format("see Shipname/\"{}\"", ShipOfRarity(rarity)->LocalizationName()));
    }
    // Presenting a ship switches on both the sea and the global fog, so both must be set.
    static bool IsAtSea() {
        return GachaSceneManager::Instance()->Owner().FindChild("Sea")->IsActive() && RenderSettings::Instance().fog;
    }
    static bool IsPortalShown() { return UIWindowManager::Instance().GetWindow<UIPortalWindow>()->Visible(); }

    int closed = 0;
};

TEST_F(GachaShowTest, SkippingStillShowsTheRarest) {
    // The two ships of rarity 5 are at positions 2 and 9, and the newly unlocked 3 is at position
    // 1.
    PlayTen(ShipsOfRarities({2, 3, 5, 4, 2, 2, 3, 2, 3, 5, 2}), {static_cast<uint32_t>(ShipOfRarity(3)->ShipCfgId())});
    Step(5.1);
    Shot("show_chest");
    Do("see Button_Skip \n back \n see Card11");
    Shot("show_backs");
    Do("tap Button_Skip");
    // After skipping, both ships of rarity 5 are still presented in turn, but the new ship of
    // rarity 3 is not; it is marked on its card instead.
    for (int i = 0; i < 2; ++i) {
        SeeShip(5);
        EXPECT_TRUE(IsAtSea());
        Do("expect no Summon \n tap Button_ResTitle_Back");
    }
    // Cards count from 1. Card2 is the first 3 and carries the new mark, while Card7 is the same
    // kind of ship again and must not.
    Do("see LOC_CLOSE_WINDOW_TIPS \n wait 1 \n see Card2/LOC_GACHA_NEW_SHIP \n see Card11/ShipName \n expect no "
       "Card7/New");
    Shot("show_cards");
    Do("tap ClickMask");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsPortalShown());
}

// The animation is reset after the last card, which must not end the last ship's presentation.
TEST_F(GachaShowTest, CardsTurnInOrderAndTheLastShipIsPresentedToo) {
    // The 3 is presented because it is new, the 6 because of its rarity; the two ships of rarity 2
    // just turn their cards.
    PlayTen(ShipsOfRarities({2, 3, 2, 6}), {static_cast<uint32_t>(ShipOfRarity(3)->ShipCfgId())});
    Do("see Button_Skip \n tap ClickMask");
    for (const int rarity : {3, 6}) {
        SeeShip(rarity);
        EXPECT_TRUE(IsAtSea()) << rarity;
        // Leaving a ship leads back to the cards. The hint to close must not be there yet, not
        // even after the last ship, as its card is still being finished.
        Do("quickly tap Button_ResTitle_Back \n quickly see Card1 \n expect no LOC_CLOSE_WINDOW_TIPS");
    }
    Do("see LOC_CLOSE_WINDOW_TIPS \n see Card4/ShipName \n tap ClickMask");
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(IsAtSea());
}

TEST_F(GachaShowTest, AnItemAmongTheCardsDoesNotPreventClosing) {
    // The second entry is not a ship and has no ship data to present.
    PlayTen({ShipOfRarity(2), CommonItemData::CreateCommonItemData(2, 1)});
    Do("see LOC_CLOSE_WINDOW_TIPS \n expect no Card1 \n tap ClickMask");
    EXPECT_EQ(closed, 1);
}

TEST_F(GachaShowTest, AnExtraShipIsShownInTheSameWindow) {
    PlayOne(4, 3);
    // The waits add up, so the pictures are taken 2.2, 3.7 and 6.05 seconds into the show.
    for (const auto& [seconds, name] : {std::pair{2.2, "show_lamps"}, {1.5, "show_gate"}, {2.35, "show_salute"}}) {
        Step(seconds);
        Shot(name);
    }
    Do("quickly see LOC_GACHA_ONE_MORE");
    Step(0.6);
    Shot("show_extra");
    SeeShip(3);
    // The extra ship comes second and is shown first, so there is nothing to its right, and after
    // one step left there is nothing further left.
    Do("expect no Button_Right \n tap Button_Left \n expect no Button_Left");
    SeeShip(4);
    Shot("show_both");
    const SceneObject& berth = *GachaSceneManager::Instance()->ShipPoint;
    ASSERT_EQ(berth.ChildCount(), 2);
    // Both models stay loaded under the same point, and stepping between them changes which one is
    // active. Child 0 is the main ship, to which the test has just returned.
    EXPECT_TRUE(berth.Child(0).IsActive() && !berth.Child(1).IsActive());

    Do("tap Button_ResTitle_Back");
    // A single tap ends the show for both ships and must report it once.
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(berth.ChildCount(), 0);
    // Fog is a global setting, so what the show switched on must be off again once the portal is
    // back.
    EXPECT_FALSE(RenderSettings::Instance().fog);
    Do("tap Button_ResTitle_Back \n see Button_Mail");
    EXPECT_TRUE(RenderSettings::Instance().fog);  // the port's own fog is back
}

// The window may close while shells and planes are still moving.
TEST_F(GachaShowTest, EveryShipFiresASalute) {
    GachaSceneManager& scene = *GachaSceneManager::Instance();
    UIWindowManager::Instance().GetWindow<UIPortalWindow>()->TransitionHide();
    // Counts the active shells, planes, torpedoes and beams below the port's pool and the portal's
    // scene. Inactive ones are skipped, since objects waiting in a pool are not under way.
    const auto shotsUnderWay = [] {
        size_t count = 0;
        for (const SceneObject* root : {&GamePoolManager::PortPool()->Owner(), &GachaSceneManager::Instance()->Owner()})
            count += root->GetComponentsInChildren<BulletController>(Inactive::Skip).size() +
                     root->GetComponentsInChildren<AirPlaneInstanceController>(Inactive::Skip).size() +
                     root->GetComponentsInChildren<TorpedoController>(Inactive::Skip).size() +
                     root->GetComponentsInChildren<BeamController>(Inactive::Skip).size();
        return count;
    };
    for (ship_info_raw* kind : ship_info_raw::GetDataList()) {
        if (kind->not_in_index) continue;
        bool isThere = false;
        scene.PlayGotShipAnim(std::make_shared<ShipItemData>(kind, false), {}, false, true, false,
                              Guard(this, [&] { isThere = true; }));
        RunUntil([&] { return isThere; });
        // Taken once the ship has arrived, so the comparison below sees just what the salute adds.
        const size_t before = shotsUnderWay();
        // Both delays must pass before the weapons fire; the extra 0.2 seconds give the first
        // shots time to appear.
        Step(scene.WeaponAnimDelay + scene.WeaponPreAnimDelay + 0.2);
        EXPECT_GT(shotsUnderWay(), before) << kind->prefab_name;
        // Removes the ship while its shots are still moving. They must finish without it, and none
        // may be left after 15 seconds, or they would be counted for the next ship.
        scene.ClearShips();
        Do("wait 15");
        EXPECT_EQ(shotsUnderWay(), 0u) << kind->prefab_name;
    }
}

TEST_F(GachaShowTest, AMissingShipModelDoesNotStopTheShow) {
    // The same row that PlayOne uses below, because ShipOfRarity picks the same ship both times.
    // It must be in place before the show starts loading.
    const LostModel lost(*ShipOfRarity(3)->ShipInfoRaw());
    PlayOne(3, 0);
    SeeShip(3);
    Do("tap Button_ResTitle_Back");

    // The effect window is also tried on its own: it must report completion without a model, or
    // whoever waits for it would hang.
    bool isOver = false;
    auto* fireworks = Show<UIGachaExtraShipEffectWindow>();
    fireworks->OnEffectPlayCompleted = Guard(this, [&] { isOver = true; });
    fireworks->SetShip(ShipOfRarity(3));
    EXPECT_TRUE(RunUntil([&] { return isOver; }));
}

TEST_F(GachaShowTest, BuildingAShipWithoutAModelStillCostsFragments) {
    const LostModel lost(*ship_info_raw::GetData(302));
    // The first attempt is refused by the server, so the count must still read 105 of 100. The
    // second one succeeds and takes 100, and with 5 left the button turns grey even though the
    // model cannot be loaded.
    Do(R"(tap Portal_Main/Button_Fragment
          refuse next ShipFragment
          tap Button_Build
          tap LOC_CONFIRM
          see Fragment_Panel/TabList/"105/100"
          tap Button_Build
          see Fragment_Panel/TabList/"5/100"
          expect Button_Build is grey
          back
          see Button_Mail)");
}

TEST_F(GachaShowTest, AMissingModelDoesNotBlockTheShipIndex) {
    const LostModel lost(*ship_info_raw::GetData(105));
    Do(R"(back
          tap LOC_LOBBY_SHIP_INDEX
          tap ShipIndex_Main/list/1
          tap "Northern Oath")");
    auto* page = UIWindowManager::Instance().GetWindow<UIShipIndexShowWindow>()->GetComponent();
    ui::Object* arrow = dynamic_cast<ui::Component&>(*page->GetChild("ShipInfo")).GetChild("Button_Right");
    // No frame passes between the two clicks, so the second one arrives before the ship chosen by
    // the first can have settled. The page must end on the ship of the last click.
    arrow->FireClick();
    arrow->FireClick();
    Do("see Shipname/\"Stormhold\"");
}

TEST_F(GachaShowTest, ShipInfoShowsABuyButtonOnlyForShipsOnSale) {
    int bought = 0;
    const Callback<void()> buy = Guard(this, [&] { ++bought; });
    // The buy button is set up in the callback, which receives the window.
    UIShipInfoWindow::Show(ShipOfRarity(4), Guard(this, [&](UIShipInfoWindow* window) {
                               window->SetShipInfoWindowBuyType(UIShipInfoWindow::ShipBuyType::Market,
                                                                std::make_shared<UniversalItemData>(2, 4500), buy);
                           }));
    Do("see Buy/\"4,500\" \n tap Buy");
    Shot("show_market");
    EXPECT_EQ(bought, 1);

    // A position opened with keys counts keys, although its button's name mentions points.
    ActivityInfo road;
    // A reference into road, so the changes made below are seen by the next call of expect without
    // setting the record again.
    auto& held = *road.record.mutable_activity_body()->mutable_ship_road_detail();
    held.set_left_key_num(4);
    protocol::ShipRoadActivityInfoRewardRaw point;
    point.set_position_id(2);
    point.set_position_type(1);
    point.set_unlock_key_num(5);
    point.set_need_points_num(120'000);
    point.add_pre_position_id(1);
    const auto config = std::make_shared<protocol::ShipRoadActivityInfoConfig>();
    config->set_need_point_id(2);
    auto& window = *UIWindowManager::Instance().GetWindow<UIShipInfoWindow>();
    using State = EPointState;
    // Checks the computed state and the look of the button together, so the two cannot drift
    // apart. The label shows the 120,000 points in all three states.
    const auto expect = [&](State state, const char* look) {
        EXPECT_EQ(GetPointRewardState(road, point), state);
        window.SetShipInfoWindowShipRoad(road, config, point, buy);
        Do(fmt::format("see Buy/\"120,000\" \n expect Buy is {}", look));
    };
    // Position 2 requires position 1, which is not unlocked yet, so the 4 keys do not matter.
    expect(State::Locked, "grey");
    held.add_unlocked_poses(1);
    // The way is open now, but 4 keys are fewer than the 5 required. One more key makes the button
    // usable.
    expect(State::NotEnoughTokens, "grey");
    held.set_left_key_num(5);
    expect(State::EnoughTokens, "not grey");
    Do("tap Buy \n back");
    EXPECT_EQ(bought, 2);

    // The window was last used with a buy button. Showing it without any setup must not keep that
    // button.
    UIShipInfoWindow::Show(ShipOfRarity(2));
    SeeShip(2);
    Do("expect no Buy");
}

TEST_F(GachaShowTest, WithoutAnAnimatorTheShipIsShownOnTheLobbyStage) {
    const Tracked listener;
    // The portal's scene may be loaded again during the test, which would bring the animator back.
    // The listener removes it after a load, and the line below it covers the scene that is already
    // there.
    Scenes::Instance().OnSceneLoaded.Add(&listener, [] {
        if (auto* scene = GachaSceneManager::Instance()) scene->GachaAnim = nullptr;
    });
    GachaSceneManager::Instance()->GachaAnim = nullptr;
    PlayOne(4, 2);
    // Allows far more time than usual, as the show has to take its other path without the
    // animation.
    Do("within 60 see LOC_GACHA_ONE_MORE");
    SeeShip(2);
    Do("tap Button_ResTitle_Back");
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsPortalShown());
}

}  // namespace
