// The client's state of a siege: loading, notifications, changes of season and fleet, and the rules that windows use.
#include "battle/records/pvp_battle_infos.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "framework/time_manager.h"
#include "protocol/fleet/fleet_members.pb.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "protocol/server/game_commands.pb.h"
#include "protocol/ship/ship_bag.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/features/fleet/fleet.h"
#include "services/fleet/fleet_service.h"
#include "services/operator_data/backstage_data_manager.h"
#include "services/owner_test.h"
#include "services/profile/user_service.h"
#include "services/siege/fleet_siege_helper.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/siege_red_points.h"

using namespace protocol;

namespace {

// The server's answers, and the requests that it has received.
template <class Answer>
Answer reply;
// There is one variable for each message type, and it keeps the latest request of that type. A
// reference to it therefore shows later requests too.
template <class Request>
Request lastRequest;
// The message ids of all served requests in the order of their arrival, whatever their type. This
// is what the tests compare to see what was loaded and when.
std::vector<int> siegeRequests;

// Handles any of the siege messages: it notes the request, then answers with a copy of the
// prepared reply. A test changes the server's behaviour by editing that reply before the request,
// and the change lasts until the reply is edited or reset.
template <class Request, class Answer>
void Serve(sandbox::Player&, const Request& request, Answer& answer) {
    siegeRequests.push_back(kMessageId<Request>);
    lastRequest<Request> = request;
    answer = reply<Answer>;
}

constexpr int kFleet = 5, kOpponent = 8, kTower = 3;

// Puts a player with three ships into fleet 5, with fleet 8 as the opponent, and replaces the
// server's siege handlers by prepared answers. No stage is announced yet, so a test has to call
// TurnTo before it can load anything. Load then requests the data, Data shows what the client made
// of it, and Asked shows what it cost in requests.
struct SiegeServiceTest : OwnerTest {
    SiegeServiceTest() {
        Use<LoadFBTimeInfoReqMsg, LoadFBTimeInfoAckMsg>();
        Use<LoadFBPrepareStageRouteAttributeIdInfosReqMsg, LoadFBPrepareStageRouteAttributeIdInfosAckMsg>();
        Use<LoadFBPrepareStageRouteDefenceInfosReqMsg, LoadFBPrepareStageRouteDefenceInfosAckMsg>();
        Use<LoadFBMatchStageFleetInfoReqMsg, LoadFBMatchStageFleetInfoAckMsg>();
        Use<LoadFBBattleStageFleetInfoReqMsg, LoadFBBattleStageFleetInfoAckMsg>();
        Use<LoadFBFinishStageFleetInfoReqMsg, LoadFBFinishStageFleetInfoAckMsg>();
        Use<SetFleetBattleDefenceReqMsg, SetFleetBattleDefenceAckMsg>();
        Use<SetFleetBattleReserveDefenceReqMsg, SetFleetBattleReserveDefenceAckMsg>();
        Use<LockFleetBattleRouteSlotReqMsg, LockFleetBattleRouteSlotAckMsg>();
        Use<FleetBattleAtkStartReqMsg, FleetBattleAtkStartAckMsg>();
        Use<FleetBattleAtkFinishReqMsg, FleetBattleAtkFinishAckMsg>();
        Use<FleetBattleTakeTaskRewardReqMsg, FleetBattleTakeTaskRewardAckMsg>();
        Use<FleetBattleTakePointRewardReqMsg, FleetBattleTakePointRewardAckMsg>();
        reply<LoadFBTimeInfoAckMsg>.mutable_time_info()->set_id(1);
        reply<LoadFBTimeInfoAckMsg>.mutable_time_info()->set_rotation_id(1);
        // The client tells its own fleet from the opponent's by these ids when a notice names a
        // fleet.
        reply<LoadFBMatchStageFleetInfoAckMsg>.mutable_fleet_info()->mutable_fleet()->set_id(kFleet);
        reply<LoadFBMatchStageFleetInfoAckMsg>.mutable_op_fleet_info()->mutable_fleet()->set_id(kOpponent);
        EnterWithShips({Ship(1, 104), Ship(2, 203), Ship(3, 101)});
        Join(kFleet);
        // Whatever was requested while logging in and joining is not part of a test's
        // expectations.
        siegeRequests.clear();
    }

    // The replies are global and outlive a test, so each is reset here. Otherwise a refusal set by
    // one test would still be given in the next.
    template <class Request, class Answer>
    void Use() {
        reply<Answer> = Answer();
        Handle(Serve<Request, Answer>);
    }

    static FleetSiegeService& Siege() { return Service<FleetSiegeService>(); }
    static FleetSiegeData& Data() { return *Siege().Data(); }
    static uint64_t Id() { return Service<UserService>().Data().UserInfo.player_id(); }
    // Returns the ids noted since the last call and empties the list, so each check covers just
    // the steps after the previous one.
    static std::vector<int> Asked() { return std::exchange(siegeRequests, {}); }

    // The change is made in the server's world, not in the client's data. The client has to learn
    // about its new fleet from what the server sends.
    void Join(int fleet) {
        Server([=](sandbox::Player& player) {
            sandbox::Enter(player.world, *sandbox::FindFleet(player.world, fleet), player.Id(), FleetPos3);
        });
    }
    // Announces a stage with a notice and leaves the prepared reply as it is. Everything but
    // season and stage is copied from that reply, so the rotation stays the same. A season other
    // than the current one makes the client drop its loaded data.
    void TurnTo(FleetBattleStageType stage, int season = 1) {
        FleetBattleTimeInfoNtfMsg notice;
        *notice.mutable_time_info() = reply<LoadFBTimeInfoAckMsg>.time_info();
        notice.mutable_time_info()->set_id(season);
        notice.mutable_time_info()->set_stage(stage);
        Tell(notice);
    }
    RetCode Load(FleetBattleStageType stage) { return Finish(Siege().RequestDataByStage(stage)); }
    // Gives null when nobody defends the slot, which is how the tests check that a defence is
    // gone.
    const FleetTowerDefInfoListData::Slot* DefenceAt(int slot) {
        return Data().AllyTowerDefInfoList->GetDefenceInfoByTowerCidAndSlotIdx(kTower, slot);
    }
};

// Short names for the five loading requests, in the order in which the client sends them.
constexpr int kAttributes = LoadFbprepareStageRouteAttributeIdInfosReq,
              kDefences = LoadFbprepareStageRouteDefenceInfosReq, kFleets = LoadFbmatchStageFleetInfoReq,
              kBattle = LoadFbbattleStageFleetInfoReq, kResults = LoadFbfinishStageFleetInfoReq;

TEST_F(SiegeServiceTest, AStageAlsoLoadsMissingDataOfEarlierStages) {
    EXPECT_EQ(Load(FbstPrepare), RcErr);  // nothing is open yet
    EXPECT_EQ(Load(FbstNone), RcOk);
    EXPECT_EQ(Asked(), std::vector<int>());
    TurnTo(FbstMatch);
    EXPECT_EQ(Load(FbstMatch), RcOk);
    // The match stage needs its own fleets and also the two sets of data from the preparation,
    // which has never been loaded here.
    EXPECT_EQ(Asked(), (std::vector{kAttributes, kDefences, kFleets}));
    TurnTo(FbstBattle);
    EXPECT_EQ(Load(FbstBattle), RcOk);
    // The three earlier answers are still there, so only the battle data is requested.
    EXPECT_EQ(Asked(), std::vector{kBattle});
    TurnTo(FbstFinish);
    EXPECT_EQ(Load(FbstFinish), RcOk);
    // The battle data is requested again although it is present, since it can have changed up to
    // the end. The data of the earlier stages is not.
    EXPECT_EQ(Asked(), (std::vector{kBattle, kResults}));
    TurnTo(FbstEnd);
    EXPECT_EQ(Load(FbstEnd), RcErr);
    EXPECT_EQ(Asked(), std::vector<int>());
}

TEST_F(SiegeServiceTest, ARefusalEndsTheLoading) {
    TurnTo(FbstBattle);
    // The refusal hits the third of four requests. The battle request must not follow, and the
    // result of the load is the server's own code.
    reply<LoadFBMatchStageFleetInfoAckMsg>.set_ret(RcFbfleetNotMatched);
    EXPECT_EQ(Load(FbstBattle), RcFbfleetNotMatched);
    EXPECT_EQ(Asked(), (std::vector{kAttributes, kDefences, kFleets}));
    EXPECT_FALSE(Data().AllyFleet);
}

TEST_F(SiegeServiceTest, AnotherSeasonOrFleetDropsWhatWasLoaded) {
    // Turns to the battle in the season the client already has, so the turn itself drops nothing.
    // Seeing all four requests again proves that the step before it had emptied the data.
    const auto loadAll = [&] {
        TurnTo(FbstBattle, Data().Battle->Id());
        EXPECT_EQ(Load(FbstBattle), RcOk);
        EXPECT_EQ(Asked(), (std::vector{kAttributes, kDefences, kFleets, kBattle}));
    };
    loadAll();
    TurnTo(FbstPrepare, 2);
    EXPECT_FALSE(Data().AllyFleet || Data().AllyTowerDefInfoList || Data().AllyFleetPoint);
    loadAll();
    Join(kOpponent);
    EXPECT_FALSE(Data().AllyFleet);
    // A change of fleet drops what was loaded about the fleets but keeps the season.
    EXPECT_EQ(Data().Battle->Id(), 2);
    loadAll();
    Tell(PlayerLeaveFleetNtfMsg());
    EXPECT_FALSE(Data().AllyFleet);

    // An answer that arrives after that is ignored.
    TurnTo(FbstMatch, 2);
    // The load is started but not finished, so the change of fleet happens while its answer is
    // under way. That answer belongs to the former fleet and must not be stored, and the caller
    // gets an error.
    const auto loading = Siege().RequestDataByStage(FbstMatch);
    Join(kFleet);
    EXPECT_EQ(Finish(loading), RcErr);
    EXPECT_FALSE(Data().AllyFleet);
}

TEST_F(SiegeServiceTest, NoticesChangeTheFleetThatTheyAreAbout) {
    int heard = 0;
    Siege().onUpdateFBBattleStageFleetInfoNtfMsg.Add(&listener, [&] { ++heard; });
    UpdateFBBattleStageFleetInfoNtfMsg points;
    points.mutable_fleet_info()->set_fleet_points(70);
    points.set_fleet_id(kFleet);
    Tell(points);
    // Without loaded data there is nothing to update, and listeners are not told either.
    EXPECT_EQ(heard, 0);  // it is not loaded yet

    TurnTo(FbstBattle);
    Load(FbstBattle);
    // The same message is sent for the own fleet with 70 points and for the opponent with 90. Each
    // must reach its own side, and both are reported.
    Tell(points);
    points.set_fleet_id(kOpponent);
    points.mutable_fleet_info()->set_fleet_points(90);
    Tell(points);
    EXPECT_EQ(Data().AllyFleetPoint->Point(), 70);
    EXPECT_EQ(Data().OpponentFleetPoint->Point(), 90);
    EXPECT_EQ(heard, 2);

    UpdateFBBattleStageFleetMemberInfoNtfMsg member;
    member.mutable_member()->set_player_id(7);
    // The second notice about player 7 must replace the first: one member with two battles, not
    // two members.
    for (const int battles : {1, 2}) {
        member.mutable_member()->set_battle_cnt(battles);
        Tell(member);
    }
    EXPECT_EQ(Data().AllyFleetMemberPoint->GetPlayerAttackTowerCount(7), 2);
    EXPECT_EQ(Data().AllyFleetMemberPoint->proto.members_size(), 1);

    // A tower falls with its last slot.
    UpdateFBBattleStageRouteBeAtkedInfoNtfMsg beaten;
    beaten.set_fleet_id(kOpponent);
    beaten.mutable_route_be_atked_info()->set_route_cfg_id(kTower);
    const int slots = fleet_pvp_route_raw::GetData(kTower)->Building_Ref()->team_num;
    // The message gains one slot per round and repeats the earlier ones. The check at the start of
    // a round sees the tower with one slot fewer taken than needed at best, so it must still
    // stand.
    for (int slot = 0; slot < slots; ++slot) {
        EXPECT_FALSE(Data().OpponentTowerBeAtkInfoList->IsTowerBeAtkFall(kTower));
        beaten.mutable_route_be_atked_info()->add_infos()->set_slot(static_cast<uint32_t>(slot));
        Tell(beaten);
    }
    EXPECT_TRUE(Data().OpponentTowerBeAtkInfoList->IsTowerBeAtkFall(kTower));
    // The notice named the opponent, so the own tower with the same id is untouched.
    EXPECT_FALSE(Data().AllyTowerBeAtkInfoList->IsTowerBeAtkFall(kTower));
}

TEST_F(SiegeServiceTest, ADefenceStandsWhereItWasSetUntilItIsDismissed) {
    TurnTo(FbstPrepare);
    Load(FbstPrepare);
    // The gap in the middle is deliberate. Two ships are sent, but the second keeps position 2
    // instead of moving up to 1.
    const ShipItemList team = {Ships().GetShip(1), nullptr, Ships().GetShip(2)};
    EXPECT_EQ(Finish(Siege().RequestSetDefenceTeam(kTower, 1, team)), RcOk);
    // This refers to the global itself, so the checks further down see the request that was sent
    // again after the ship changed.
    const auto& request = lastRequest<SetFleetBattleDefenceReqMsg>;
    ASSERT_EQ(request.team_size(), 2);
    EXPECT_EQ(request.team(1).idx(), 2u);
    EXPECT_GT(request.total_power(), 0u);
    ASSERT_TRUE(DefenceAt(1));
    EXPECT_EQ(DefenceAt(1)->player_id(), Id());
    auto& towers = *Data().AllyTowerDefInfoList;
    EXPECT_EQ(towers.GetPlayerDeployedShipIdList(Id()), (std::vector{1, 2}));
    EXPECT_EQ(towers.GetPlayerDeplyedTowerIdList(Id()), std::vector{kTower});
    // The comparison ignores empty positions: the two ships without the gap count as the same
    // team.
    EXPECT_TRUE(towers.CheckDeployTeamSame(kTower, 1, Id(), {team[0], team[2]}));
    // Dismissing means setting a team without ships. That is a repeat only where the slot is
    // already empty, so it is false for slot 1 and true for slot 2.
    EXPECT_FALSE(towers.CheckDoubleDismiss(kTower, 1, {nullptr}));
    EXPECT_TRUE(towers.CheckDoubleDismiss(kTower, 2, {nullptr}));

    // When one of its ships changes, the server gets the team again, with each ship in its position.
    Asked();
    ShipInfoChgNtfMsg change;
    change.set_id(2);
    change.set_lv(9);
    change.set_rank(1);
    Tell(change);
    // The client sends the team by itself, without a call from the test. The new level must also
    // appear in the defence that it keeps.
    EXPECT_EQ(Asked(), std::vector<int>{SetFleetBattleDefenceReq});
    EXPECT_EQ(request.slot(), 1u);
    EXPECT_EQ(request.team(1).idx(), 2u);
    EXPECT_EQ(DefenceAt(1)->team(1).ship().lv(), 9u);
    // Ship 3 defends nothing, so its change must not cause a request.
    change.set_id(3);
    Tell(change);
    EXPECT_EQ(Asked(), std::vector<int>());

    // A refused dismissal leaves the defence in place, because the client's data changes after the
    // server agrees and not before.
    reply<SetFleetBattleDefenceAckMsg>.set_ret(RcFbbuildingSlot);
    EXPECT_EQ(Finish(Siege().RequestDismissDefenceTeam(kTower, 1)), RcFbbuildingSlot);
    EXPECT_TRUE(DefenceAt(1));
    reply<SetFleetBattleDefenceAckMsg>.set_ret(RcOk);
    EXPECT_EQ(Finish(Siege().RequestDismissDefenceTeam(kTower, 1)), RcOk);
    EXPECT_FALSE(DefenceAt(1));
    EXPECT_EQ(towers.GetDeployedDefenceTeamCount(), 0);

    RedPoint_FleetSiege_ExtraTeam badge;
    // The badge asks the player to set an extra team, so it is visible while there is none and
    // disappears once one is set.
    EXPECT_TRUE(badge.GetVisible());
    EXPECT_TRUE(Data().ExtraTeam->CheckDoubleDismiss({nullptr}));
    EXPECT_EQ(Finish(Siege().RequestSetExtraTeam(team)), RcOk);
    EXPECT_FALSE(Data().ExtraTeam->CheckDoubleDismiss({nullptr}));
    EXPECT_FALSE(badge.GetVisible());
}

// The client judges a lock by its age, so it must end without any message from the server.
TEST_F(SiegeServiceTest, ALockHoldsForThreeMinutes) {
    TurnTo(FbstPrepare);
    Load(FbstPrepare);
    const auto& locks = *Data().TowerLockedData;
    const int64_t start = TimeManager::Instance().ServerSecondUtcTimestamp();
    EXPECT_EQ(Finish(Siege().RequestLockTowerSlot(kTower, 0, true)), RcOk);
    EXPECT_TRUE(locks.IsLockedByMe(Id(), kTower, 0));
    // Asking with another player's id shows the same lock from that player's side.
    EXPECT_TRUE(locks.IsLockedByOthers(Id() + 1, kTower, 0));
    EXPECT_FALSE(locks.IsLockedByMe(Id(), kTower, 1));
    // The clock may move on by a second while the request is under way.
    EXPECT_NEAR(static_cast<double>(locks.GetLockedStartTime(Id(), kTower, 0)), static_cast<double>(start), 1);
    // Three minutes are 180 seconds, and one more makes sure that the limit has passed. An expired
    // lock then reports 0 as its start, like one that never existed.
    Step(181);
    EXPECT_FALSE(locks.IsLockedByMe(Id(), kTower, 0));
    EXPECT_FALSE(locks.IsLockedByOthers(Id() + 1, kTower, 0));
    EXPECT_EQ(locks.GetLockedStartTime(Id(), kTower, 0), 0);
}

// With no defender to fight, the client reports the start and a won finish itself, then reloads
// the siege. Nothing was loaded before, so the reload consists of all four requests up to the
// battle stage.
TEST_F(SiegeServiceTest, AnEmptySlotIsTakenWithoutABattle) {
    TurnTo(FbstBattle);
    const ShipItemList team = {Ships().GetShip(1)};
    EXPECT_EQ(Finish(Siege().RequestTakeoverTower(kTower, 2, team, true)), RcOk);
    const std::vector<int> all = {
        FleetBattleAtkStartReq, FleetBattleAtkFinishReq, kAttributes, kDefences, kFleets, kBattle};
    EXPECT_EQ(Asked(), all);
    // This comes from the last argument of the call above.
    EXPECT_TRUE(lastRequest<FleetBattleAtkStartReqMsg>.rebattle());
    EXPECT_TRUE(lastRequest<FleetBattleAtkFinishReqMsg>.win());
    // When the start is refused, the finish must not be sent and nothing is reloaded.
    reply<FleetBattleAtkStartAckMsg>.set_ret(RcFbplayerMaxAtkCnt);
    EXPECT_EQ(Finish(Siege().RequestTakeoverTower(kTower, 2, team, false)), RcFbplayerMaxAtkCnt);
    EXPECT_EQ(Asked(), std::vector<int>{FleetBattleAtkStartReq});
}

TEST_F(SiegeServiceTest, ABattleIsFoughtUnderTheAurasOfItsTower) {
    auto& attributes = *reply<LoadFBPrepareStageRouteAttributeIdInfosAckMsg>.mutable_route_attribute_cfg_ids();
    constexpr uint32_t kWithAura = 1, kWithLimitation = 4;
    // Two entries belong to the tower of the battle and one to its neighbour. The battle must pick
    // up the first two, and only one of those brings an aura. They have to be in the reply before
    // the stage is loaded.
    for (const auto& [tower, id] : {std::pair{kTower, kWithAura}, {kTower, kWithLimitation}, {kTower + 1, kWithAura}}) {
        attributes.add_route_attribute_cfg_ids()->set_route_cfg_id(static_cast<uint32_t>(tower));
        attributes.mutable_route_attribute_cfg_ids()->rbegin()->set_attribute_cfg_id(id);
    }
    TurnTo(FbstBattle);
    Load(FbstBattle);
    FleetSiegeAllyInfo own;
    own.shipList = {Ships().GetShip(1)};
    const FleetSiegeBattleInfo battle(kTower, 0, {}, own);
    EXPECT_EQ(battle.attributes.size(), 2u);
    EXPECT_EQ(battle.FleetAuras.size(), 1u);
    // The power of a team is at least that of its single ship, and a team without ships has 0.
    EXPECT_GE(own.TeamPower(), own.shipList[0]->TotalPowerInt());
    EXPECT_EQ(FleetSiegeAllyInfo().TeamPower(), 0u);
}

TEST_F(SiegeServiceTest, EmptyCrewSlotsOfADefenderAreIgnored) {
    FleetSiegeOpponentInfo opponent;
    opponent.shipList = {Ships().GetShip(1)};
    // The second crew member has id 0, which marks an empty slot. It must not become a member of
    // the ship's crew, so one of the two remains.
    opponent.crewInfosList = {{Crew(1, 11011), Crew(0, 0)}};
    const FleetSiegeBattleInfo battle(kTower, 0, opponent, {});
    EXPECT_EQ(battle.Opponent->ships[0]->Crews()->size(), 1u);
}

// A finished task is shown as a reward as soon as the siege is over, but it can be taken only by a
// player who appears among the attackers of a tower. The two questions are therefore answered
// separately.
TEST_F(SiegeServiceTest, TaskRewardsCanOnlyBeTakenByParticipants) {
    auto& battle = reply<LoadFBBattleStageFleetInfoAckMsg>;
    FleetBattleBattleStageFleetMemberInfo& own = *battle.mutable_members()->add_members();
    own.set_player_id(Id());
    own.add_tasks()->set_is_finished(true);
    own.mutable_tasks(0)->mutable_task_base()->set_task_id(12);
    TurnTo(FbstBattle);
    Load(FbstBattle);
    EXPECT_FALSE(FleetSiegeHelper::HasReward());  // not before the end
    TurnTo(FbstFinish);
    Load(FbstFinish);
    EXPECT_TRUE(FleetSiegeHelper::HasReward());
    EXPECT_FALSE(FleetSiegeHelper::CanTakeReward());
    // Enters the player as an attacker directly in the client's data, which is enough to count as
    // a participant.
    FleetBattleBattleStageRouteBeAtkedInfo taken;
    taken.set_route_cfg_id(kTower);
    taken.add_infos()->set_player_id(Id());
    Data().OpponentTowerBeAtkInfoList->Update(taken);
    EXPECT_TRUE(FleetSiegeHelper::CanTakeReward());
    EXPECT_EQ(Finish(Siege().RequestTakeTaskReward(12)), RcOk);
    // The client marks the task as taken when the server agrees; no new load is needed for the
    // reward to disappear.
    EXPECT_FALSE(FleetSiegeHelper::HasReward());
}

TEST_F(SiegeServiceTest, ARewardForPointsWaitsUntilItIsTaken) {
    Finish(BackstageDataManager::Instance().CheckVersion({.DataHost = sandbox.dataHost.Url(), .ServerId = 1}));
    // With 400 cups the fleet has rank 2, so the rewards of the second tier apply.
    reply<LoadFBMatchStageFleetInfoAckMsg>.mutable_fleet_info()->mutable_fleet()->set_fleet_battle_cup(400);
    TurnTo(FbstFinish);
    // One point below the requirement there is no reward, and at exactly 100 there is one. Each
    // round loads again because the points come with the results.
    for (const int points : {99, 100}) {
        reply<LoadFBFinishStageFleetInfoAckMsg>.mutable_fleet_info()->set_fleet_points(points);
        Load(FbstFinish);
        EXPECT_EQ(FleetSiegeHelper::HasReward(), points == 100);
    }
    constexpr int kFirstOfSecondTier = 21;
    EXPECT_EQ(Finish(Siege().RequestTakePointReward(kFirstOfSecondTier)), RcOk);
    // The caller passes the id of a reward, and the client translates it into the points that the
    // server expects.
    EXPECT_EQ(lastRequest<FleetBattleTakePointRewardReqMsg>.need_points(), 100u);
    EXPECT_FALSE(FleetSiegeHelper::HasReward());
}

// If exactly one side has lost its main base, that side loses whatever the points say: with 5
// points against 10 the own fleet still wins when just the opponent's base has fallen. If both or
// neither have fallen, the points decide, and equal points give no winner.
TEST_F(SiegeServiceTest, MainBasesDecideTheWinnerBeforePoints) {
    const int fort = MainBaseOf(1)->id, slots = MainBaseOf(1)->Building_Ref()->team_num;
    TurnTo(FbstFinish);
    using Side = FleetSiegeHelper::Side;
    EXPECT_EQ(FleetSiegeHelper::WitchSideWins(), Side::None);  // nothing is loaded yet
    struct Case {
        bool hasFallen, hasOpponentFallen;
        int points, opponentsPoints;
        Side winner;
    };
    for (const Case& one : {Case{false, false, 10, 10, Side::None},
                            {false, false, 10, 5, Side::Ally},
                            {true, false, 10, 5, Side::Opponent},
                            {false, true, 5, 10, Side::Ally},
                            {true, true, 5, 10, Side::Opponent},
                            {true, true, 5, 5, Side::None}}) {
        // Prepares the attacks on one side's main base. Starting at slot 0 takes every slot, while
        // starting at 1 leaves one slot standing, so the other case is a base that has almost
        // fallen. The old entries are cleared first because the reply is kept from one case to the
        // next.
        const auto fall = [=](auto& towers, bool has) {
            towers.clear_routes_be_atked_infos();
            auto& tower = *towers.add_routes_be_atked_infos();
            tower.set_route_cfg_id(static_cast<uint32_t>(fort));
            for (int slot = has ? 0 : 1; slot < slots; ++slot) tower.add_infos()->set_slot(static_cast<uint32_t>(slot));
        };
        fall(*reply<LoadFBBattleStageFleetInfoAckMsg>.mutable_route_be_atked_infos(), one.hasFallen);
        fall(*reply<LoadFBBattleStageFleetInfoAckMsg>.mutable_op_fleet_route_be_atked_infos(), one.hasOpponentFallen);
        auto& results = reply<LoadFBFinishStageFleetInfoAckMsg>;
        results.mutable_fleet_info()->set_fleet_points(one.points);
        results.mutable_op_fleet_info()->set_fleet_points(one.opponentsPoints);
        // Loading this stage fetches both the battle data and the results again, so the edited
        // replies take effect in each case.
        Load(FbstFinish);
        EXPECT_EQ(FleetSiegeHelper::WitchSideWins(), one.winner) << one.points << " " << one.hasFallen;
    }
    TurnTo(FbstEnd);
    EXPECT_EQ(FleetSiegeHelper::WitchSideWins(), Side::None);
}

TEST_F(SiegeServiceTest, CupsDecideTheRankAndStagesHaveFixedTimes) {
    // Cups below zero still give the lowest rank, 400 is the first value of rank 2, and very high
    // values stay at rank 5.
    const std::pair<int, int> ranks[] = {{-5, 1}, {0, 1}, {399, 1}, {400, 2}, {1599, 4}, {9000, 5}};
    for (const auto& [cups, rank] : ranks) EXPECT_EQ(FleetSiegeHelper::GetFleetSiegeRank(cups), rank) << cups;

    FleetBattleTimeInfo info;
    info.set_begin_time(1000);
    info.set_end_time(5000);
    info.set_rotation_id(1);
    info.set_stage(FbstMatch);
    FleetSiegeData::BattleData battle(info);
    EXPECT_EQ(battle.GetStageEndTime(FbstNone), 1000);
    // The preparation lasts 172,800 seconds, or two days, and the match stage one hour more. The
    // whole siege ends 604,800 seconds, or seven days, after its beginning.
    EXPECT_EQ(battle.GetStageEndTime(FbstPrepare), 1000 + 172'800);
    EXPECT_EQ(battle.CurrentStageEndTime(), 1000 + 172'800 + 3600);
    EXPECT_EQ(battle.GetStageEndTime(FbstEnd), 1000 + 604'800);
    EXPECT_EQ(battle.GetTowerConfigDictionary().size(), 6u);
    info.set_rotation_id(77);
    // For a rotation that is not configured, the end time from the server is used, here 5000, and
    // there are no towers.
    EXPECT_EQ(FleetSiegeData::BattleData(info).CurrentStageEndTime(), 5000);
    EXPECT_TRUE(FleetSiegeData::BattleData(info).GetTowerConfigDictionary().empty());
}

TEST_F(SiegeServiceTest, UnavailableShipsAreSortedLast) {
    ShipItemList bag = {Ships().GetShip(1), Ships().GetShip(2), Ships().GetShip(3)};
    // Sorts the same bag in place each time, so a call starts from the order that the previous one
    // left. The expected orders must not depend on that.
    const auto sorted = [&](const std::vector<int>& selected, const std::vector<int>& used,
                            const std::vector<int>& locked) {
        FleetSiegeHelper::SortShipBag(bag, selected, used, locked, ShipsOrderType::FAVORITE);
        std::vector<uint64_t> ids;
        for (const auto& ship : bag) ids.push_back(ship->Id());
        return ids;
    };
    const std::vector<uint64_t> usual = sorted({}, {}, {});
    const int best = static_cast<int>(usual[0]);
    // A ship that is used but also selected keeps its usual place; the selection outweighs the
    // use.
    EXPECT_EQ(sorted({best}, {best}, {}), usual);
    EXPECT_EQ(sorted({}, {best}, {}).back(), usual[0]);
    // Free ships come first, then used ones, then locked ones, even if the locked ship would
    // otherwise be the first of all.
    EXPECT_EQ(sorted({}, {static_cast<int>(usual[1])}, {best}), (std::vector{usual[2], usual[1], usual[0]}));
    // A liked ship moves from the last place to the first, as the order by favourites asks for.
    Ships().SetShipLike(static_cast<uint32_t>(usual[2]), true);
    EXPECT_EQ(sorted({}, {}, {}).front(), usual[2]);
}

}  // namespace
