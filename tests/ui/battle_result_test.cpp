#include "battle/battle.h"
#include "config/campaign_level_raw.h"
#include "config/crews_info_raw.h"
#include "config/pre_condition_raw.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/crew/crew.pb.h"
#include "protocol/player/system_function.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/books/crews.h"
#include "sandbox/books/ships.h"
#include "sandbox/features/battle.h"
#include "services/bag/temp_bag_service.h"
#include "services/battle/battle_info_manager.h"
#include "services/battle/multi_battle_service.h"
#include "services/campaign/campaign_service.h"
#include "services/crews/crew_service.h"
#include "services/lobby/condition_service.h"
#include "services/owner_test.h"
#include "ui/battle/result/pve_battle_result_window.h"

// Level 1101 has four slots and three enemies. It costs 5 orders, and gives 160 silver and 160 experience to the ships.
// The battles have no stage, and the test decides their result.
struct BattleResultTest : OwnerTest {
    static constexpr int kOrders = 50, kTicket = 60;

    ~BattleResultTest() override { BattleManager::Release(); }

    static const campaign_level_raw& Level() { return *campaign_level_raw::GetData(1101); }
    static MultiBattleService& Series() { return Service<MultiBattleService>(); }
    static std::vector<FormationSlotModel> Slots() { return {{0, Ships().GetShip(1)}, {1, Ships().GetShip(2)}}; }

    void Begin() {
        BattleInfoManager::Instance().InitLatestCampaignBattleInfo(
            Finish(Service<CampaignService>().SendCampaignBattleStart(Level(), TeamOfSlots(Slots()), false)).value(),
            Level());
    }
    void BeginSeries() {
        Server([](sandbox::Player& player) { sandbox::Grant(player, {{kTicket, 2}}, protocol::IcsChallengeCampaign); });
        Service<CampaignService>().OnCampaignBattleStartRsp.Add(
            this, [this](const protocol::ChallengeCampaignStartAckMsg& answer, const campaign_level_raw* level) {
                starts.push_back(answer);
                BattleInfoManager::Instance().InitLatestCampaignBattleInfo(answer, *level);
            });
        Series().StartMultiBattle(2, Slots(), &Level(), {});
        Settle();
    }
    UIPveBattleResultWindow& End(bool isWon, float seconds = 47.9f) {
        AllowError("cannot use Assets/");  // no stage opens the bundle of the attacks
        const auto info = BattleInfoManager::Instance().LatestBattleInfo;
        BattleManager::Release();
        BattleManager::Initialize(info).PostInitialize();
        while (!Battle().PlayerShipGroup() || Battle().PlayerShipGroup()->ShipObjectsOnBattleField().empty()) {
            Clock::Instance().StepFrame(0.25f);
            Battle().Update();
        }
        info->OnBattleEnd(isWon, seconds, 5, false, 2);
        BattleInfoManager::Instance().FinishLatestPveBattleLevel({});
        Settle();
        return *Show<UIPveBattleResultWindow>();
    }

    std::vector<protocol::ChallengeCampaignStartAckMsg> starts;
};

TEST_F(BattleResultTest, ShipCardsShowGainedExperienceAndTheNewLevel) {
    EnterWithShips({Ship(1, 101), Ship(2, 102, 1, 10)});
    Server([](sandbox::Player& player) { player.Assets().mutable_ships()->set_double_exp_expire(INT32_MAX); });
    protocol::ShipDoubleExpNtfMsg boost;
    boost.set_expire(INT32_MAX);
    Tell(boost);
    Begin();
    End(true);
    Do("wait 6 \n see shiplist/1/\"+160 XP\" \n see shiplist/2/LOC_BATTLE_RESULT_TOP_LEVEL \n see \"Best 00:47\"");
    const int level = Ships().GetShip(1)->LevelRankAttribute().Level();
    EXPECT_GT(level, 1);
    EXPECT_EQ(FindText("shiplist/1/LvNumber"), std::to_string(level));
    Shot("battle_result");
}

TEST_F(BattleResultTest, ADefeatSetsNoBestTimeAndFulfilsTheDefeatCondition) {
    EnterWithShips({Ship(1, 101), Ship(2, 102)});
    const auto holds = [](protocol::PreConditionType type, int value) {
        pre_condition_raw& condition = *pre_condition_raw::GetData(202);
        condition.type = type;
        condition.p1 = value;
        return Service<ConditionService>().CheckCondition(condition.id);
    };
    EXPECT_FALSE(holds(protocol::PctBattleFailed, protocol::BattleModeCampaign));
    const struct {
        bool isWon;
        float seconds;
        std::string best;  // empty if none is shown
    } battles[] = {{false, 2, ""}, {true, 47, "Best 00:47"}, {false, 3, "Best 00:47"}};
    for (const auto& [isWon, seconds, best] : battles) {
        Begin();
        UIPveBattleResultWindow& result = End(isWon, seconds);
        Do("wait 6");
        EXPECT_EQ(FindText("BestLevelTimeText"), best);
        EXPECT_EQ(holds(protocol::PctBattleFailed, protocol::BattleModeCampaign), !isWon);
        EXPECT_FALSE(holds(protocol::PctBattleFailed, protocol::BattleModeDoomTower));
        EXPECT_EQ(holds(protocol::PctFinishCampiagn, Level().id), !best.empty());
        result.SetVisible(false);
    }
}

TEST_F(BattleResultTest, ADefeatSaysWhatTheTeamLacked) {
    EnterWith([](protocol::PlayerAssets& assets) {
        for (const uint32_t id : {1, 2, 3}) *assets.mutable_ships()->add_ships() = Ship(id, 101);
        auto& post = *assets.mutable_crew_ship_infos()->add_crew_ships();
        post.set_ship_id(2);
        *post.mutable_crew() = Crew(11011, 11011);
        *assets.mutable_crews()->add_crews() = Crew(11012, 11011);
    });
    protocol::SystemUnlockIDNtfMsg reached;
    reached.add_sys_id(protocol::SysCrew);
    Tell(reached);
    const auto lose = [&](int slots, const std::vector<FormationSlotModel>& team, const char* advice) {
        campaign_level_raw::GetData(1101)->formation_num = slots;
        BattleInfoManager::Instance().InitLatestCampaignBattleInfo(
            Finish(Service<CampaignService>().SendCampaignBattleStart(Level(), TeamOfSlots(team), false)).value(),
            Level());
        UIPveBattleResultWindow& result = End(false);
        Do(fmt::format("see {}", advice));
        result.SetVisible(false);
    };
    const std::vector<FormationSlotModel> noCrews{{0, Ships().GetShip(1)}, {1, Ships().GetShip(3)}};
    lose(4, {{0, Ships().GetShip(1)}, {3, Ships().GetShip(2)}}, "LOC_BATTLE_RESULT_DEFEAT_STAYED");
    lose(4, {{0, Ships().GetShip(1)}, {1, Ships().GetShip(2)}, {3, Ships().GetShip(3)}},
         "LOC_BATTLE_RESULT_DEFEAT_SLOTS");
    lose(2, noCrews, "LOC_BATTLE_RESULT_DEFEAT_CREWS");
    lose(2, {{0, Ships().GetShip(1)}, {1, Ships().GetShip(2)}}, "LOC_BATTLE_RESULT_DEFEAT_HINT");
    protocol::RemoveCrewNtfMsg gone;
    gone.add_crew_ids(11012);
    Tell(gone);
    lose(2, noCrews, "LOC_BATTLE_RESULT_DEFEAT_HINT");
}

TEST_F(BattleResultTest, AFirstWinRewardIsShownWithoutOtherLoot) {
    EnterWithShips({Ship(1, 101), Ship(2, 102)});
    Handle(+[](sandbox::Player&, const protocol::ChallengeCampaignFinishReqMsg&,
               protocol::ChallengeCampaignFinishAckMsg& answer) {
        protocol::Items& gold = *answer.mutable_battle_drops_show_info()->add_first_win_reward();
        gold.set_cfg_id(1);
        gold.set_cnt(10);
    });
    Series().InitSetting(protocol::BattleModeCampaign);
    Series().Setting().MultiBattleNumber = 1;
    BeginSeries();
    End(true);
    Do("see RewardList/LOC_ITEM_STYLE_FIRST_WIN \n expect RewardList has 1 rows \n tap Button_Confirm");
    Do("see RewardsList02/LOC_ITEM_STYLE_FIRST_WIN \n expect RewardsList02 has 1 rows");
}

TEST_F(BattleResultTest, ASoldCrewDisappearsFromTheLoot) {
    EnterWithShips({Ship(1, 101), Ship(2, 102)});
    // The first crew fills the bag. The others go to the temporary bag, and have different minor attributes.
    Handle(+[](sandbox::Player& player, const protocol::ChallengeCampaignFinishReqMsg&,
               protocol::ChallengeCampaignFinishAckMsg& answer) {
        const crews_info_raw& kind = *crews_info_raw::GetData(11011);
        auto& bag = *player.Assets().mutable_crews();
        while (bag.crews_size() < 299) *bag.add_crews() = sandbox::NewCrew(player, kind);
        for (const int level : {1, 4, 8, 12})
            sandbox::GrantDroppedCrew(player, sandbox::NewCrew(player, kind, level),
                                      *answer.mutable_battle_drops_show_info());
    });
    const auto sellTwo = [](const std::string& list) {
        Do(fmt::format(R"(tap {0}/3
                          see CrewSellTips/"+8"
                          tap Button_Sell
                          tap Component_MessageBox/LOC_CREW_SELL
                          expect {0} has 3 rows
                          tap {0}/1
                          see CrewSellTips/"+1"
                          tap Button_Sell
                          tap Component_MessageBox/LOC_CREW_SELL
                          expect {0} has 2 rows
                          tap {0}/1
                          see CrewSellTips/"+4"
                          tap Button_Keep)",
                       list));
    };
    Begin();
    UIPveBattleResultWindow& result = End(true);
    Do("wait 6");
    sellTwo("RewardsList02");
    std::vector<int> left;
    for (const auto& entry : Service<TempBagService>().Data().TempBagInfo.bag_items())
        left.push_back(entry.item_detail().item_crew().crew().lv());
    EXPECT_EQ(left, (std::vector{4, 12}));
    result.SetVisible(false);

    Series().InitSetting(protocol::BattleModeCampaign);
    Series().Setting().MultiBattleNumber = 1;
    BeginSeries();
    End(true);
    sellTwo("RewardList");
}

TEST_F(BattleResultTest, ASeriesReplacesShipsThatReachTheirLevelLimit) {
    // The first ship is at its limit from the start and stays; the second reaches its limit in the first battle.
    auto almost = Ship(2, 102, 1, 9);
    EnterWithShips({Ship(1, 101, 1, 10), almost, Ship(3, 103)});
    Server([](sandbox::Player& player) {
        sandbox::AddShipExperience(player, 2, sandbox::ShipAsItem(player, 2)->GetNeedExpFromMaxLevel() - 1);
    });
    Series().InitSetting(protocol::BattleModeCampaign);
    Series().Setting().MultiBattleNumber = 2;
    Series().Setting().AutoSellRankList = {1, 2, 3};
    Series().ShipQueue().Enqueue(Ships().GetShip(3));
    BeginSeries();
    End(true);
    Do("see LOC_MULTI_BATTLE_NEXT_COUNTDOWN");
    Shot("battle_result_series");
    Do("tap TurnOffButton \n wait 20");
    EXPECT_EQ(starts.size(), 1u);
    Do("tap LOC_NO \n see no Campaign_Result");

    ASSERT_EQ(starts.size(), 2u);
    EXPECT_EQ(starts[1].team(0).ship_id(), 1u);
    EXPECT_EQ(starts[1].team(1).ship_id(), 3u);
    End(true);
    EXPECT_TRUE(Series().IsComplete());
    EXPECT_EQ(Series().EnergyCost(), 10);
    EXPECT_GE(Series().TotalSilverEarned(), 320);
    EXPECT_EQ(Series().Result().AllShipList.at(2).Xp, 80);
    EXPECT_EQ(Service<CrewService>().GetCrewBagMapCount(), 0);
}

TEST_F(BattleResultTest, ASeriesEndsAfterADefeatOrWithoutOrders) {
    EnterWithShips({Ship(1, 101), Ship(2, 102)});
    const struct {
        bool isWon, keepsOn;
        int ordersLeft;
        bool refills, ends;
    } cases[] = {{false, false, 50, false, true},
                 {false, true, 50, false, false},
                 {true, false, 4, false, true},
                 {true, false, 4, true, false}};
    for (const auto& each : cases) {
        Series().InitSetting(protocol::BattleModeCampaign);
        Series().Setting() = {each.keepsOn, false, each.refills, 3, {}};
        Server([](sandbox::Player& player) { sandbox::Grant(player, {{kOrders, 5}}, protocol::IcsChallengeCampaign); });
        BeginSeries();
        Server([&](sandbox::Player& player) {
            const int64_t spare = std::max<int64_t>(sandbox::CountOf(player, kOrders) - each.ordersLeft, 0);
            sandbox::Pay(player, {{kOrders, spare}}, protocol::IcsChallengeCampaign);
        });
        CampaignPveBattleInfo& info = *BattleInfoManager::Instance().LatestCampaignPveBattleInfo();
        info.BattleResult->IsPlayerVictory = each.isWon;
        Series().UpdateOnSingleBattleEnd({}, {}, info);
        EXPECT_EQ(Series().IsMultiBattleEnded(), each.ends) << &each - cases;
        Series().Dispose();
    }
}

TEST_F(BattleResultTest, ClosingTheResultDuringTheCountDownEndsTheSeries) {
    EnterWithShips({Ship(1, 101), Ship(2, 102)});
    Series().InitSetting(protocol::BattleModeCampaign);
    Series().Setting().MultiBattleNumber = 3;
    BeginSeries();
    End(true).Hide();
    Do("wait 20");
    EXPECT_EQ(starts.size(), 1u);
    EXPECT_FALSE(Series().IsPlayingMultiBattle());
}
