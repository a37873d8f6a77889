/*
 * Plays battles through BattleInfoManager against the sandbox server: a start answer becomes the
 * latest battle info, the battle is fought or ended by hand, and its result goes back in a finish
 * request. The fixture's handlers record campaign reports and statistics in static lists, which
 * the tests then compare with the info the client kept. Start, fight and report must come in this
 * order, since each works on the latest battle that the step before left behind. Two tests skip
 * the server's part and check how stars and drops are worked out from a result.
 */
#include "battle/battle.h"
#include "battle/data/local_level_configs.h"
#include "config/campaign_level_raw.h"
#include "config/fleet_boss_raw.h"
#include "protocol/battle/battle_statistics.pb.h"
#include "protocol/battle/boss_and_raid_battle.pb.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/campaign_test_battle.pb.h"
#include "protocol/player/system_function.pb.h"
#include "protocol/player/tutorial.pb.h"
#include "services/battle/battle_info_manager.h"
#include "services/owner_test.h"
#include "ui/common/common_message_box.h"

// The player has two strong ships. The campaign's first level has one enemy in its first wave and two in its second.
struct BattleInfoTest : OwnerTest {
    // These are static because the handlers are plain function pointers and cannot capture the
    // fixture. They outlive a test, so the constructor clears them.
    static inline std::vector<protocol::BattleStatisticsNtfMsg> sStatistics;
    static inline std::vector<protocol::ChallengeCampaignFinishReqMsg> sReports;

    BattleInfoTest() {
        sStatistics.clear();
        sReports.clear();
        Handle(
            +[](sandbox::Player&, const protocol::BattleStatisticsNtfMsg& notice) { sStatistics.push_back(notice); });
        Handle(+[](sandbox::Player&, const protocol::ChallengeCampaignFinishReqMsg& request,
                   protocol::ChallengeCampaignFinishAckMsg& answer) {
            sReports.push_back(request);
            // The count of 160 has to turn up again in the rewards of the battle result once the
            // report is answered.
            Put(*answer.mutable_battle_drops_show_info()->add_reward(), 2, 160);
        });
        std::vector ships{Ship(1, 101, 5, 50), Ship(2, 102, 5, 50)};
        // The loop takes references, so that the skill lands in the ships that are passed on
        // below.
        for (protocol::ShipInfo& ship : ships) ship.add_skill()->set_lv(1);
        EnterWithShips(ships);
    }
    // Tests that end their battle by hand come through here too, without having initialized the
    // BattleManager themselves.
    ~BattleInfoTest() override { BattleManager::Release(); }

    static BattleInfoManager& Battles() { return BattleInfoManager::Instance(); }
    static void Put(protocol::Items& entry, uint32_t item, uint32_t count) {
        entry.set_cfg_id(item);
        entry.set_cnt(count);
    }

    // Returns an answer with ships in the slots 0 and 2.
    template <class Answer = protocol::ChallengeCampaignStartAckMsg>
    static Answer Granted() {
        Answer answer;
        // The slot counts up while the ships come from the list: slot 0 gets ship 1, slot 1 gets
        // ship 0 and slot 2 gets ship 2. The entry with ship 0 stands for an empty slot and
        // becomes a null entry in PlayerShips, so the positions of the others are kept.
        for (uint32_t slot = 0; const int ship : {1, 0, 2}) {
            protocol::BattleTeamInfo& entry = *answer.add_team();
            entry.set_idx(slot++);
            entry.set_ship_id(ship);
        }
        return answer;
    }
    // The reference leads to the manager's latest battle, so take a new one after each start.
    static CampaignPveBattleInfo& StartCampaign() {
        Battles().StartCampaignBattle(Granted(), *campaign_level_raw::GetData(1101));
        return *Battles().LatestCampaignPveBattleInfo();
    }
    static void Fight() {
        // without a stage, the bundle of the attacks is missing, and all ships fire main guns
        AllowError("cannot use Assets/");
        BattleManager::Initialize(Battles().LatestBattleInfo).PostInitialize();
        GamePlay().ToggleAutoPlay();
        // At most 2000 frames of a quarter second are played, which is 500 seconds on the game's
        // clock. A battle that does not end by then fails the checks of the test instead of
        // hanging it.
        for (int frame = 0; frame < 2000 && !Battle().Info().BattleResult->IsBattleEnd; ++frame) {
            Clock::Instance().StepFrame(0.25f);
            Battle().Update();
        }
    }
    // Waits until the callback count rises above its value at the call, so it can be used several
    // times in one test. It expects a callback even when the battle was already reported or the
    // server refuses the report.
    void Report() {
        const int before = callbacks;
        Battles().FinishLatestPveBattleLevel(Guard(this, [this] { ++callbacks; }));
        EXPECT_TRUE(RunUntil([&] { return callbacks > before; }));
    }

    int callbacks = 0;
};

TEST_F(BattleInfoTest, ALevelIsFoughtAndReportedOnce) {
    const CampaignPveBattleInfo& info = StartCampaign();
    ASSERT_EQ(info.PlayerShips.size(), 3u);
    EXPECT_FALSE(info.PlayerShips[1]);
    EXPECT_EQ(info.GetParticipateShipCfgIds(), (std::set{101, 102}));
    EXPECT_FALSE(Battles().LatestNationWarPveBattleInfo());
    Fight();
    Report();
    Report();
    // Report returns as soon as its callback has run. This step gives a surplus second request or
    // notice the chance to arrive before they are counted.
    Step();

    ASSERT_EQ(sReports.size(), 1u);
    EXPECT_EQ(sReports[0].campaign_id(), 1101u);
    EXPECT_TRUE(sReports[0].win());
    EXPECT_EQ(sReports[0].stars(), 3u);
    // One enemy of the first wave and two of the second make three.
    EXPECT_EQ(sReports[0].total_npc_count(), 3u);
    EXPECT_EQ(sReports[0].kill_npc_count(), 3u);
    ASSERT_EQ(sStatistics.size(), 1u);
    EXPECT_EQ(sStatistics[0].total_killed_count(), 3u);  // the first wave's kill is not counted again with the second
    EXPECT_EQ(sStatistics[0].killed_ships_info().key_value_pairs_size(), 1);  // all were of the same type
    EXPECT_EQ(sStatistics[0].total_player_ships(), 2u);
    EXPECT_EQ(sStatistics[0].survival_player_ships(), 2u);
    EXPECT_EQ(sStatistics[0].is_auto_battle(), 1u);
    const BattleStatisticsInfo& statistics = info.Statistics->BattleStatisticsInfoInfo();
    EXPECT_EQ(statistics.EnemyTeamRecords.size(), 3u);
    EXPECT_EQ(statistics.TotalTurnCount(), static_cast<int>(sReports[0].round()));
    EXPECT_EQ(info.BattleResult->BattleRewardsInfo.value().reward(0).cnt(), 160u);
    EXPECT_TRUE(info.IsCanPlayNextLevel());

    BattleManager::Release();
    // The fight above ran on auto play, yet a newly started battle loads it as off. Once the
    // server has announced SysBattleAuto, the next start loads it as on.
    EXPECT_FALSE(StartCampaign().LoadSettings().value().autoPlayEnabled) << "the player could not switch it off yet";
    protocol::SystemUnlockIDNtfMsg reached;
    reached.add_sys_id(protocol::SysBattleAuto);
    Tell(reached);
    EXPECT_TRUE(StartCampaign().LoadSettings().value().autoPlayEnabled);
}

TEST_F(BattleInfoTest, ARefusedStartOrReplayChangesNothing) {
    // The address identifies the battle: after both refusals, the manager must still hold this
    // very object.
    const BattleInfoBase* first = &StartCampaign();
    auto refusal = Granted();
    refusal.set_ret(protocol::RcErr);
    // The refused replay comes first because it must open no message box. After the refused start,
    // which does open one, that could no longer be told.
    Battles().StartReplayCampaignBattle(refusal, *campaign_level_raw::GetData(1101));
    Step();
    EXPECT_FALSE(UICommonMessageBox::IsOpen());
    Battles().StartCampaignBattle(refusal, *campaign_level_raw::GetData(1102));
    Step();
    EXPECT_TRUE(UICommonMessageBox::IsOpen());
    EXPECT_EQ(Battles().LatestBattleInfo.get(), first);
}

TEST_F(BattleInfoTest, ARefusedBattleReportShowsAMessage) {
    CampaignPveBattleInfo& info = StartCampaign();
    // Ends the battle by hand as lost after 47.9 seconds, so nothing has to be fought before the
    // report.
    info.OnBattleEnd(false, 47.9f, 12, false, 0);
    // This has to precede Report, as it applies to the next request of that name.
    sandbox.RefuseNext("ChallengeCampaignFinishReqMsg");
    Report();
    Step();
    EXPECT_TRUE(UICommonMessageBox::IsOpen());
    // The rewards are optional and stay unset when the report is refused.
    EXPECT_FALSE(info.BattleResult->BattleRewardsInfo);
}

TEST_F(BattleInfoTest, ARaidBeginsOnlyWithItsOpponentsCard) {
    protocol::OpponentData::Info opponent;
    *opponent.mutable_team()->add_defence()->mutable_ship() = Ship(9, 303);
    // Neither 0 nor 12345 is the id of a player in the sandbox, so the start finishes with false
    // and there is no raid.
    for (const uint64_t nobody : {0, 12345}) {
        opponent.set_pid(nobody);
        EXPECT_FALSE(Finish(Battles().StartPvpBattle({}, opponent)));
    }
    opponent.set_pid(sandbox.FindPlayer("admiral")->Id());
    // The first request for the card gets lost. The start is therefore kept as an unfinished task
    // while 61 seconds pass, after which it must still succeed.
    sandbox.DropNext("LoadPlayerCardReqMsg");
    const Task<bool> unanswered = Battles().StartPvpBattle({}, opponent);
    Do("wait 61");
    ASSERT_TRUE(Finish(unanswered));
    EXPECT_EQ(Battles().LatestPvpRaidBattleInfo()->GetParticipateShipCfgIds(), std::set{303});
    // Static for the same reason as the fixture's lists: the handler below cannot capture.
    static protocol::ChallengePvpFinishReqMsg sReport;
    Handle(+[](sandbox::Player&, const protocol::ChallengePvpFinishReqMsg& request,
               protocol::ChallengePvpFinishAckMsg&) { sReport = request; });
    Battles().LatestBattleInfo->OnBattleEnd(true, 30, 9, false, 1);
    // Both calls are made without a step between them, so the second meets a report that is still
    // under way. Only one callback may come of the two.
    for (int i = 0; i < 2; ++i) Battles().FinishLatestPvpRaidBattle(Guard(this, [this] { ++callbacks; }));
    RunUntil([&] { return callbacks > 0; });
    // RunUntil stops at the first callback; a second one would show up during this step.
    Step();
    EXPECT_EQ(callbacks, 1);
    EXPECT_EQ(sReport.opponent(), opponent.pid());
    EXPECT_TRUE(sReport.win());
}

TEST_F(BattleInfoTest, AgainstAFleetBossItsTurnsAndTheDamageAreReported) {
    static uint64_t sDamage;
    Handle(+[](sandbox::Player&, const protocol::ChallengeFleetBossFinishReqMsg& request,
               protocol::ChallengeFleetBossFinishAckMsg&) { sDamage = request.dmg(); });
    auto answer = Granted<protocol::ChallengeFleetBossStartAckMsg>();
    answer.set_boss_hp(1'000'000);
    Battles().StartFleetBossBattle(answer, FleetBossDifficultyData(*fleet_boss_raw::GetData(1)));
    Fight();
    Report();
    // The battle still exists after the report, because the fixture releases it only in its
    // destructor. That is why the boss can be read here.
    ShipObject& boss = *Battle().CurrentEnemyGroup()->GetShipAt(0);
    EXPECT_GT(sDamage, 0u);
    const auto& taken = boss.StatisticsInfo();  // truncates each hit to a whole number
    // Truncation loses less than 1 with each hit, so the two sums may differ by up to the number
    // of hits: after 12 hits, by 12 at most.
    EXPECT_NEAR(static_cast<double>(sDamage), taken.totalTokenDamage, taken.totalTokenHitCount);
    // The reported rounds are the turns the boss itself has taken. If no notice came, at() throws
    // instead of reading past the end.
    EXPECT_EQ(static_cast<int>(sStatistics.at(0).battle_round()), boss.StatisticsInfo().TotalActionTurnCount);
}

// The third list is enough for three stars, whatever the first two hold, and an empty list gives
// none. Time counts in whole seconds: 180.9 still meets condition 3, so {1, 3} gives 3 stars,
// while at 181 it fails and {1, 4} gives 2. In the last case the two ships meet condition 4 in
// every list, but a lost battle earns 0.
TEST_F(BattleInfoTest, TheBestFulfilledConditionListGivesTheStars) {
    // Conditions: 1 is victory, 3 at most 180 seconds, 4 at most three ships.
    const struct {
        std::vector<int> one, two, three;
        bool isWon;
        float time;
        int stars;
    } cases[] = {
        {{1}, {1, 4}, {1, 3}, true, 180.9f, 3}, {{1}, {1, 4}, {1, 3}, true, 181, 2}, {{1}, {3}, {4, 3}, true, 181, 1},
        {{999}, {}, {4}, true, 10, 3},          {{}, {}, {}, true, 10, 0},           {{4}, {4}, {4}, false, 10, 0},
    };
    // The level's record is changed in place. Each case sets all three lists, so nothing is left
    // over from the case before.
    campaign_level_raw& level = *campaign_level_raw::GetData(1101);
    for (const auto& each : cases) {
        std::tie(level.star1_condition, level.star2_condition, level.star3_condition) =
            std::tie(each.one, each.two, each.three);
        CampaignPveBattleInfo& info = StartCampaign();
        info.OnBattleEnd(each.isWon, each.time, 5, false, 2);
        // The difference of the pointers is the index of the case, which names it when the check
        // fails.
        EXPECT_EQ(info.PveBattleResult().StarCount, each.stars) << &each - cases;
    }
}

TEST_F(BattleInfoTest, DropsAreCollectedByOutcomeAndMode) {
    BattleResultBase result;
    auto& drops = result.BattleRewardsInfo.emplace();
    // Every entry has an amount of its own, so the amounts alone tell which lists were collected
    // and in which order.
    Put(*drops.add_first_win_reward(), 1, 10);
    Put(*drops.add_second_win_reward(), 2, 20);
    Put(*drops.add_reward(), 2, 30);
    Put(*drops.add_reward(), 987654321, 35);  // no such item
    Put(*drops.add_drop_res(), 2, 40);
    drops.add_tour_items()->set_cfg_id(2);  // without a tournament
    // Turns the outcome into one line of text: the amounts in order, with "first" before those of
    // a first win, or "nothing" if the result reports that there is nothing to collect.
    const auto collect = [&](protocol::BattleModeType mode, bool isWon) {
        CommonItemList items, firstWin;
        std::vector<protocol::CrewInfo> sold;
        if (!result.TryCollectDropItems(mode, isWon, false, items, sold, firstWin)) return std::string("nothing");
        std::string amounts;
        for (const auto& item : firstWin) amounts += fmt::format("first {} ", item->Amount);
        for (const auto& item : items) amounts += fmt::format("{} ", item->Amount);
        return amounts;
    };
    EXPECT_EQ(collect(protocol::BattleModeCampaign, true), "first 10 20 30 40 ");
    // A defeat loses the 10 and 20 of the two win lists and keeps the 30 and 40. The unknown
    // item's 35 appears in neither case.
    EXPECT_EQ(collect(protocol::BattleModeCampaign, false), "30 40 ");
    EXPECT_EQ(collect(protocol::BattleModePvpRaid, true), "nothing");
    EXPECT_EQ(collect(protocol::BattleModeDoomTower, true), "nothing");
    // The doom tower takes its drops from this list alone, and only after a victory. Before this
    // line, the same result gave it nothing.
    Put(*drops.add_watcher_reward_items(), 2, 50);
    EXPECT_EQ(collect(protocol::BattleModeDoomTower, true), "50 ");
    EXPECT_EQ(collect(protocol::BattleModeDoomTower, false), "nothing");
}

TEST_F(BattleInfoTest, ATestLevelIsFoughtFromItsAssetAndNotReported) {
    const auto config = std::make_shared<TestModeConfigAsset>();
    // One round with one enemy, which is the single kill expected below. Each emplace_back returns
    // the new element, so the calls can be chained.
    config->ConfigForEachRound.emplace_back().EnemyConfigList.emplace_back().BattleNpcId = 110110;
    Battles().StartPveTestBattle(Granted<protocol::ChallengeTestStartAckMsg>(), config);
    Fight();
    EXPECT_EQ(Battles().LatestPveTestBattleInfo()->PveBattleResult().KilledEnemyCount(), 1);
    // The callback must come here as well, although no statistics are sent for a test level.
    Report();
    Step();
    EXPECT_TRUE(sStatistics.empty());
}
