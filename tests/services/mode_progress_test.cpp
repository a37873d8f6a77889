#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/doomtower_level_raw.h"
#include "config/novice_expedition_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_limit_in_formation_raw.h"
#include "protocol/battle/campaign_battle.pb.h"
#include "protocol/battle/doom_tower.pb.h"
#include "rules/expedition_limits.h"
#include "services/campaign/campaign_service.h"
#include "services/doom_tower/doom_tower_data.h"
#include "services/expedition/expedition_service.h"
#include "services/owner_test.h"

struct ModeProgressTest : OwnerTest {
    static protocol::CampaignStatisticsInfo Won(int level, int stars) {
        protocol::CampaignStatisticsInfo record;
        record.set_campaign_id(level);
        record.set_star(stars);
        return record;
    }
};

TEST_F(ModeProgressTest, TheCampaignCountsStarsAndKnowsWhatIsOpen) {
    protocol::CampaignRecord record;
    for (const int level : {1101, 1102, 1103, 1104, 1105, 987654}) *record.add_campaign_statistics() = Won(level, 3);
    record.set_last_campaign_id(2101);
    record.add_hard_lv_stars_awards()->set_hard_lv(1);
    for (const int stars : {8, 9}) record.mutable_hard_lv_stars_awards(0)->add_awarded_stars(stars);
    CampaignData data;
    data.Init(record);

    EXPECT_EQ(data.GetCampaignTotalStarByHard(1), 15);
    EXPECT_EQ(data.GetCampaignStar(1, 1), 1);  // of eight levels
    EXPECT_EQ(data.GetCampaignStar(1, 9), 0);
    EXPECT_TRUE(data.IsReceivedStarReward(1));
    EXPECT_FALSE(data.IsReceivedStarReward(2));
    for (const auto& [level, isOpen] : {std::pair{1102, true}, {1106, false}, {2101, true}})
        EXPECT_EQ(data.IsCampaignLevelUnlock(*campaign_level_raw::GetData(level)), isOpen) << level;
    EXPECT_TRUE(data.IsCampaignUnlock(*campaign_info_raw::GetData(2), 1));
    EXPECT_FALSE(data.IsCampaignUnlock(*campaign_info_raw::GetData(3), 1));

    protocol::ChallengeCampaignFinishAckMsg refusal;
    refusal.set_ret(protocol::RcErr);
    data.CampaignFinish(refusal);
    EXPECT_EQ(data.NextBattleLevel->id, 2101);
}

TEST_F(ModeProgressTest, AReplayNeedsALevelThatWasStarted) {
    EnterWithShips({Ship(1, 101)});
    EXPECT_EQ(Finish(Service<CampaignService>().SendCampaignBattleReplay(nullptr, false))->ret(),
              protocol::RcCampiagnId);
    EXPECT_EQ(Service<CampaignService>().CampaignData().CampaignBattleCount, 0);
}

TEST_F(ModeProgressTest, TowerProgressIgnoresSpecialLevelsAndIsResetEachPeriod) {
    const doomtower_level_raw &first = *doomtower_level_raw::GetData(1), &second = *doomtower_level_raw::GetData(2);
    doomtower_level_raw& special = *doomtower_level_raw::GetData(3);
    special.level_type = static_cast<int>(EDoomTowerLevelType::Special);
    DoomTowerData data;
    const auto win = [&](const doomtower_level_raw& level) {
        protocol::ChallengeDoomTowerFinishAckMsg answer;
        answer.mutable_statistic_info()->set_lv_cfg_id(level.id);
        answer.mutable_statistic_info()->set_best_time_sec(30);
        data.DoomTowerFinish(answer);
    };
    EXPECT_TRUE(data.IsDoomTowerLevelUnlock(first));
    EXPECT_FALSE(data.IsDoomTowerLevelUnlock(second));
    win(second);
    win(first);
    win(special);
    EXPECT_TRUE(data.IsDoomTowerLevelUnlock(second));
    EXPECT_EQ(data.GetMaxClearIdByDifficulty(first.difficulty), second.id);

    protocol::ClientDoomTowerInfo period;
    auto& level = *period.mutable_tower_info()->add_tower_difficulty_infos()->add_lv_statistics();
    level.set_lv_cfg_id(first.id);  // of a difficulty without a highest level
    level.set_best_time_sec(30);
    data.Init(period);
    EXPECT_FALSE(data.CheckIsLevelDone(first.id));
    EXPECT_EQ(data.GetMaxClearIdByDifficulty(first.difficulty), 0);
}

TEST_F(ModeProgressTest, TheExpeditionIsCompleteWhenNoLaterLevelIsNamed) {
    const int first = novice_expedition_raw::GetDataList().front()->id;
    ExpeditionData data;
    protocol::ChallengeRookieCampaignFinishAckMsg answer;
    *answer.mutable_statistics_info() = Won(first, 1);
    for (const int next : {first, first + 1}) {
        answer.set_last_campaign_id(next);
        data.ExpeditionFinish(answer);
        EXPECT_EQ(data.IsAllMissionsComplete, next == first);
        EXPECT_EQ(data.IsExpeditionLevelUnlock(*novice_expedition_raw::GetData(first + 1)), next != first);
    }
}

TEST_F(ModeProgressTest, ReplayingALevelKeepsTheExpeditionComplete) {
    const auto& levels = novice_expedition_raw::GetDataList();
    protocol::CampaignRecord record;
    record.set_last_campaign_id(levels.back()->id);
    for (const auto* level : levels) *record.add_campaign_statistics() = Won(level->id, 0);
    ExpeditionData data;
    data.Init(record);
    protocol::ChallengeRookieCampaignFinishAckMsg answer;
    answer.set_last_campaign_id(levels.back()->id);
    *answer.mutable_statistics_info() = Won(levels.front()->id, 0);
    data.ExpeditionFinish(answer);
    EXPECT_TRUE(data.IsAllMissionsComplete);
}

TEST_F(ModeProgressTest, ALevelOfTheExpeditionAdmitsShipsByAllItsLimits) {
    const auto limit = [](int id, int type, int value) {
        auto& row = *ship_limit_in_formation_raw::GetData(id);
        row.type = type, row.parm = value;
    };
    limit(1, 0, 4), limit(2, 0, 5), limit(31, 3, 2), limit(3, 1, 30);
    novice_expedition_raw level = *novice_expedition_raw::GetDataList().front();
    level.ship_limit = {1, 2, 31, 3, 987654};
    const std::tuple<int, int, bool> ships[] = {
        {204, 30, true}, {204, 31, false}, {103, 10, false}, {201, 10, false}};  // of nation 1; of rarity 1
    for (const auto& [kind, shipLevel, isAdmitted] : ships)
        EXPECT_EQ(IsAdmitted(*ship_info_raw::GetData(kind), shipLevel, level), isAdmitted) << kind << " " << shipLevel;
    level.ship_limit.clear();
    EXPECT_TRUE(IsAdmitted(*ship_info_raw::GetData(201), 99, level));
}

TEST_F(ModeProgressTest, AnExpeditionReplaySendsTheSameTeam) {
    static std::vector<protocol::ChallengeRookieCampaignStartReqMsg> requests;
    requests.clear();
    Handle<protocol::ChallengeRookieCampaignStartReqMsg>(
        +[](sandbox::Player&, const protocol::ChallengeRookieCampaignStartReqMsg& request,
            protocol::ChallengeRookieCampaignStartAckMsg&) { requests.push_back(request); });
    EnterWithShips({Ship(1, 101)});
    auto& expedition = Service<ExpeditionService>();
    int starts = 0, replays = 0;
    expedition.OnExpeditionBattleStartRsp.Add(&listener, [&](const auto&, const auto*) { ++starts; });
    expedition.OnExpeditionBattleReplayRsp.Add(&listener, [&](const auto&) { ++replays; });
    EXPECT_EQ(Finish(expedition.SendExpeditionBattleReplay())->ret(), protocol::RcNotFound);
    protocol::BattleTeamInfo ship;
    ship.set_ship_id(1);
    ship.set_power(500);
    Finish(expedition.SendExpeditionBattleStartReq(*novice_expedition_raw::GetDataList().front(), {ship}));
    Finish(expedition.SendExpeditionBattleReplay());
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].SerializeAsString(), requests[1].SerializeAsString());
    EXPECT_EQ(requests[1].total_power(), 500u);
    EXPECT_EQ(std::pair(starts, replays), std::pair(1, 1));
    EXPECT_EQ(expedition.ExpeditionData().ExpeditionBattleCount, 2);
}
