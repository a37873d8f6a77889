// A season of the siege on the server, from the first defence to the rewards. It is Wednesday, the second day of the
// preparation; the castellan's fleet has twenty members.
#include "sandbox/features/siege/siege.h"
#include "config/fleet_pvp_route_raw.h"
#include "config/system_config.h"
#include "protocol/fleet_battle/fleet_battle.pb.h"
#include "protocol/fleet_battle/fleet_battle_loading.pb.h"
#include "sandbox/sandbox_test.h"

using namespace protocol;

struct SiegeSandboxTest : SandboxTest {
    static constexpr int kNet = 1, kOtherNet = 2, kTower = 5, kFort = 6;
    using SiegeMember = sandbox::SiegeMember;
    using Ships = std::vector<uint64_t>;  // of the 15 ships, 4, 6, 7 and 11 to 15 may fight everywhere
    struct Place {
        uint32_t tower, slot;
    };

    SiegeSandboxTest() { LogIn("castellan"); }

    FleetBattleTimeInfo Times() { return Ask<LoadFBTimeInfoAckMsg>(LoadFBTimeInfoReqMsg()).time_info(); }
    void PassTo(int stage) {  // in this season; FbstEnd + 1 is the next season
        const auto begin = sandbox::SiegeNow().BeginOf(FleetBattleStageType(stage));
        sandbox->PassTime(std::chrono::seconds(begin - sandbox::NowInSeconds() + 1));
    }

    auto Defences() {
        return Ask<LoadFBPrepareStageRouteDefenceInfosAckMsg>(LoadFBPrepareStageRouteDefenceInfosReqMsg());
    }
    auto Match() { return Ask<LoadFBMatchStageFleetInfoAckMsg>(LoadFBMatchStageFleetInfoReqMsg()); }
    auto Battle() { return Ask<LoadFBBattleStageFleetInfoAckMsg>(LoadFBBattleStageFleetInfoReqMsg()); }
    auto Results() { return Ask<LoadFBFinishStageFleetInfoAckMsg>(LoadFBFinishStageFleetInfoReqMsg()); }

    // Returns the first place that is defended, or the first free one.
    Place FindPlace(bool isDefended) {
        for (const auto answer = Defences(); const auto& tower : answer.route_defence_infos())
            for (uint32_t slot = 0; slot < 4; ++slot)
                if ((std::ranges::count(tower.building_defence().infos(), slot, &sandbox::SlotDefence::slot) > 0) ==
                    isDefended)
                    return {tower.route_cfg_id(), slot};
        ADD_FAILURE() << "no such place";
        return {};
    }

    template <class Request>
    static void AddShips(Request& request, const Ships& ships) {
        for (const uint64_t ship : ships) {
            request.add_team()->set_idx(static_cast<uint32_t>(request.team_size() - 1));
            request.mutable_team()->rbegin()->set_ship_id(ship);
        }
        request.set_total_power(50'000);
    }
    RetCode Defend(Place place, const Ships& ships) {
        SetFleetBattleDefenceReqMsg request;
        request.set_route_cfg_id(place.tower);
        request.set_slot(place.slot);
        AddShips(request, ships);
        return Ask<SetFleetBattleDefenceAckMsg>(request).ret();
    }
    RetCode SetReserve(const Ships& ships) {
        SetFleetBattleReserveDefenceReqMsg request;
        AddShips(request, ships);
        return Ask<SetFleetBattleReserveDefenceAckMsg>(request).ret();
    }
    RetCode Lock(Place place, bool isLock) {
        LockFleetBattleRouteSlotReqMsg request;
        request.set_route_cfg_id(place.tower);
        request.set_slot(place.slot);
        request.set_is_lock(isLock);
        return Ask<LockFleetBattleRouteSlotAckMsg>(request).ret();
    }
    RetCode Attack(Place place, const Ships& ships) {
        FleetBattleAtkStartReqMsg request;
        request.set_route_cfg_id(place.tower);
        request.set_slot(place.slot);
        AddShips(request, ships);
        return Ask<FleetBattleAtkStartAckMsg>(request).ret();
    }
    RetCode Finish(bool wins) {
        FleetBattleAtkFinishReqMsg request;
        request.set_win(wins);
        return Ask<FleetBattleAtkFinishAckMsg>(request).ret();
    }
    RetCode ClaimPoints(int points) {
        FleetBattleTakePointRewardReqMsg request;
        request.set_need_points(static_cast<uint32_t>(points));
        return Ask<FleetBattleTakePointRewardAckMsg>(request).ret();
    }
    RetCode ClaimTask(uint32_t task) {
        FleetBattleTakeTaskRewardReqMsg request;
        request.set_task_id(task);
        return Ask<FleetBattleTakeTaskRewardAckMsg>(request).ret();
    }

    // Returns the first slot of this tower that was not beaten yet.
    Place FindTarget(uint32_t tower) {
        const auto battle = Battle();
        for (const auto& beaten : battle.op_fleet_route_be_atked_infos().routes_be_atked_infos())
            if (beaten.route_cfg_id() == tower)
                for (uint32_t slot = 0; slot < 10; ++slot)
                    if (!std::ranges::count(beaten.infos(), slot, &sandbox::BeatenSlot::slot)) return {tower, slot};
        return {tower, 0};
    }
    SiegeMember Own() {
        const auto battle = Battle();
        const auto own = std::ranges::find(battle.members().members(), Player().Id(), &SiegeMember::player_id);
        return own == battle.members().members().end() ? SiegeMember() : *own;
    }
    int Cups() { return sandbox::FleetOf(Player())->info.fleet_battle_cup(); }
};

TEST_F(SiegeSandboxTest, ADefenceNeedsOwnShipsAndEachShipDefendsOnce) {
    ASSERT_EQ(Times().stage(), FbstPrepare);
    const Place taken = FindPlace(true), first = FindPlace(false);
    EXPECT_EQ(Defend(taken, {4}), RcFbbuildingSlot);
    EXPECT_EQ(Defend(taken, {}), RcFbbuildingSlot);
    EXPECT_EQ(Defend({99, 0}, {4}), RcFbrouteId);
    EXPECT_EQ(Defend({kNet, 4}, {4}), RcFbbuildingOverMaxSlot);
    EXPECT_NE(Defend(first, {999}), RcOk);
    EXPECT_EQ(Defend(first, {4, 4}), RcFbplayerShipAlreadyUsed);
    EXPECT_EQ(Defend(first, {4, 6}), RcOk);
    EXPECT_EQ(Defend(first, {4, 7}), RcOk);  // replaces the team
    EXPECT_EQ(SetReserve({4}), RcFbplayerShipAlreadyUsed);
    EXPECT_EQ(SetReserve({11}), RcOk);

    const Place second = FindPlace(false);
    EXPECT_EQ(Defend(second, {7}), RcFbplayerShipAlreadyUsed);
    EXPECT_EQ(Defend(second, {11}), RcFbplayerShipAlreadyUsed);
    EXPECT_EQ(Defend(second, {6}), RcOk);
    EXPECT_EQ(Defend(FindPlace(false), {12}), RcOk);
    EXPECT_EQ(Defend(FindPlace(false), {13}), RcFbplayerMaxDefenceTeam);
    EXPECT_EQ(Defend(second, {}), RcOk);

    RestartAndLogIn();
    const auto saved = Defences();
    EXPECT_EQ(saved.my_reserve_defence_info().team(0).ship().id(), 11u);
    std::vector<uint32_t> ships;
    for (const auto& tower : saved.route_defence_infos())
        for (const auto& slot : tower.building_defence().infos())
            if (slot.player_id() == Player().Id())
                for (const auto& entry : slot.team()) ships.push_back(entry.ship().id());
    std::ranges::sort(ships);
    EXPECT_EQ(ships, (std::vector<uint32_t>{4, 7, 12}));
}

TEST_F(SiegeSandboxTest, ALockedSlotIsReservedForThreeMinutes) {
    const auto joinFleetOfCastellan = [](sandbox::Player& player) {
        sandbox::Enter(player.world, *sandbox::FindFleet(player.world, 9), player.Id(), FleetPos3);
    };
    const Place place = FindPlace(false);
    EXPECT_EQ(Lock(place, true), RcOk);
    LogIn("hermit");
    Do(joinFleetOfCastellan);
    EXPECT_EQ(Lock(place, true), RcFbbuildingSlot);
    EXPECT_EQ(Defend(place, {2}), RcFbbuildingSlot);
    sandbox->PassTime(std::chrono::seconds(179));
    EXPECT_EQ(Lock(place, true), RcFbbuildingSlot);
    sandbox->PassTime(std::chrono::seconds(1));
    EXPECT_EQ(Lock(place, true), RcOk);
    EXPECT_EQ(Lock(place, false), RcOk);
    LogIn("castellan");
    EXPECT_EQ(Lock(place, true), RcOk);

    const Place mates = FindPlace(true);  // a comrade's team can be replaced, but not removed
    EXPECT_EQ(Lock(mates, true), RcOk);
    EXPECT_EQ(Defend(mates, {}), RcFbbuildingSlot);
    EXPECT_EQ(Defend(mates, {4}), RcOk);
}

TEST_F(SiegeSandboxTest, EachStageOfASiegeOnlyAllowsItsActions) {
    const int cups = Cups(), season = Times().id();
    ASSERT_EQ(Defend(FindPlace(false), {4, 6}), RcOk);
    ASSERT_EQ(SetReserve({11}), RcOk);
    EXPECT_EQ(Match().ret(), RcFbstage);

    // Match: the reserve team has taken a place too, and nothing can be changed any more.
    PassTo(FbstMatch);
    EXPECT_EQ(Await<FleetBattleTimeInfoNtfMsg>().time_info().stage(), FbstMatch);
    EXPECT_EQ(Defend({kNet, 0}, {12}), RcFbstage);
    const auto match = Match();
    const int opponent = match.op_fleet_info().fleet().id();
    EXPECT_EQ(match.fleet_info().fleet().id(), 9);
    EXPECT_NE(opponent, 0);
    EXPECT_GE(match.op_fleet_info().members_size(), SystemConfig::FleetSiegeEnterPlayerNum);
    Do([](sandbox::Player& player) {
        const auto& siege = player.world.Record<sandbox::Sieges>().fleets.at(9);
        EXPECT_EQ(sandbox::TeamsOf(siege, player.Id()), 2);
    });
    EXPECT_EQ(Attack({kNet, 0}, {4}), RcFbstage);

    // Battle: one defeat, then a victory. Ships that have won cannot fight again, and only one attack can be repeated.
    PassTo(FbstBattle);
    EXPECT_EQ(Attack({kFort, 0}, {4}), RcFbpreRoute);
    const Place target = FindTarget(kOtherNet);
    EXPECT_EQ(Finish(true), RcBattleType);
    EXPECT_EQ(Attack(target, {4, 6}), RcOk);
    EXPECT_EQ(Finish(false), RcOk);
    EXPECT_EQ(Attack(target, {4, 6}), RcOk);
    EXPECT_EQ(Finish(true), RcOk);
    EXPECT_EQ(Finish(true), RcBattleType);
    EXPECT_EQ(Attack(target, {7}), RcFbbuildingSlot);
    EXPECT_EQ(Own().battle_cnt(), 1);
    EXPECT_EQ(Own().rebattle_cnt(), 1);
    const Place next = FindTarget(kOtherNet);
    EXPECT_EQ(Attack(next, {6, 7}), RcFbplayerShipAlreadyUsed);
    EXPECT_EQ(Attack(next, {7}), RcOk);
    EXPECT_EQ(Finish(false), RcOk);
    EXPECT_EQ(Attack(next, {7}), RcFbplayerMaxReAtkCnt);

    // Other members take the nets, which opens the towers behind them. So do the opponents. This also counts for the
    // player's tasks.
    EXPECT_EQ(Attack({kTower, 5}, {7}), RcFbpreRoute);
    sandbox->PassTime(std::chrono::hours(36));
    EXPECT_GT(Battle().route_record_infos().records_size(), 5);
    EXPECT_GT(Take<UpdateFBBattleStageRouteBeAtkedInfoNtfMsg>().size(), 10u);
    auto told = Take<UpdateFBBattleStageFleetMemberInfoNtfMsg>();
    std::erase_if(told, [&](const auto& notice) { return notice.member().player_id() != Player().Id(); });
    ASSERT_FALSE(told.empty());
    EXPECT_EQ(told.back().member().SerializeAsString(), Own().SerializeAsString());
    EXPECT_EQ(Attack(FindTarget(kTower), {7}), RcOk);
    EXPECT_EQ(Finish(true), RcOk);
    EXPECT_EQ(Attack(FindTarget(kTower), {12}), RcFbplayerMaxAtkCnt);

    // Finish: participants get each reward once.
    PassTo(FbstFinish);
    EXPECT_EQ(Finish(true), RcFbstage);
    const auto results = Results();
    EXPECT_FALSE(results.fleet_info().win() && results.op_fleet_info().win());
    ASSERT_GE(results.fleet_info().fleet_points(), 100);
    const int64_t silver = Count(kSilver);
    EXPECT_EQ(ClaimPoints(150), RcReward);
    EXPECT_EQ(ClaimPoints(100), RcOk);
    EXPECT_GT(Count(kSilver), silver);
    EXPECT_EQ(ClaimPoints(100), RcReward);
    EXPECT_EQ(Results().my_info().taked_point_rewards_size(), 1);
    int finished = 0;
    for (const SiegeMember own = Own(); const CommonTaskDetail& task : own.tasks()) {
        EXPECT_EQ(ClaimTask(task.task_base().task_id()), task.is_finished() ? RcOk : RcReward);
        EXPECT_EQ(ClaimTask(task.task_base().task_id()), RcReward);
        finished += task.is_finished();
    }
    EXPECT_EQ(Own().tasks_size(), 9);
    EXPECT_GT(finished, 0);

    // The next season has another opponent and new defences.
    EXPECT_EQ(Cups(), cups + (results.fleet_info().win() ? 35 : results.op_fleet_info().win() ? -20 : 0));
    PassTo(FbstEnd);
    EXPECT_EQ(ClaimPoints(200), RcFbstage);
    PassTo(FbstEnd + 1);
    EXPECT_EQ(Times().id(), season + 1);
    EXPECT_EQ(Defences().my_reserve_defence_info().team_size(), 0);
    PassTo(FbstMatch);
    EXPECT_NE(Match().op_fleet_info().fleet().id(), opponent);
    PassTo(FbstFinish);
    EXPECT_EQ(ClaimPoints(100), RcReward);  // without taking part this time
}

TEST_F(SiegeSandboxTest, AnInterruptedAttackOnlyCountsIfTheBattleWasSeen) {
    Defences();
    PassTo(FbstBattle);
    const Place target = FindTarget(kNet);
    for (const bool hasSeen : {false, true}) {
        EXPECT_EQ(Attack(target, {4}), RcOk);
        if (hasSeen) SeeBattle();
        RestartAndLogIn();
        EXPECT_EQ(Own().battle_cnt(), hasSeen ? 1 : 0);
        EXPECT_EQ(Own().battle_route_slots_size(), hasSeen ? 1 : 0);
        EXPECT_EQ(Finish(true), RcBattleType);
    }
}

TEST_F(SiegeSandboxTest, AnAttackBegunInTimeStillCounts) {
    Defences();
    PassTo(FbstBattle);
    sandbox->PassTime(std::chrono::seconds(sandbox::SiegeNow().BeginOf(FbstFinish) - sandbox::NowInSeconds() - 10));
    const Place target = FindTarget(kTower);
    const int cups = Cups();
    ASSERT_EQ(Attack(target, {4}), RcOk);
    PassTo(FbstFinish);
    EXPECT_EQ(Attack(target, {6}), RcFbstage);
    EXPECT_EQ(Cups(), cups);
    EXPECT_EQ(Finish(true), RcOk);
    EXPECT_EQ(Own().player_win_cnt(), 1);
    EXPECT_NE(Cups(), cups);
    EXPECT_EQ(Finish(true), RcFbstage);
}

TEST_F(SiegeSandboxTest, AFleetWithOneMemberHasNoSiegeUnlessAlreadyMatched) {
    LogIn("hermit");
    EXPECT_EQ(Times().stage(), FbstEnd);
    Do([](sandbox::Player& player) {
        sandbox::Player& mate = *player.world.FindPlayer("collector");
        sandbox::Enter(player.world, *sandbox::FleetOf(player), mate.Id(), FleetPos3);
    });
    EXPECT_EQ(Times().stage(), FbstPrepare);

    LogIn("castellan");  // this fleet is matched before the others leave it
    PassTo(FbstMatch);
    EXPECT_EQ(Match().ret(), RcOk);
    Do([](sandbox::Player& player) {
        std::erase_if(sandbox::FleetOf(player)->members,
                      [&](const auto& member) { return member.player_id() != player.Id(); });
    });
    EXPECT_EQ(Times().stage(), FbstMatch);
}

TEST_F(SiegeSandboxTest, APlayerWhoChangesFleetIsNotMatchedOnceMore) {
    PassTo(FbstMatch);
    const int opponent = Match().op_fleet_info().fleet().id();
    Do([&](sandbox::Player& player) {
        const int other = opponent == 12 ? 13 : 12;  // not requested by any player yet
        sandbox::Enter(player.world, *sandbox::FindFleet(player.world, other), player.Id(), FleetPos3);
    });
    EXPECT_EQ(Match().ret(), RcFbplayerNotMatched);
}

TEST_F(SiegeSandboxTest, UnmatchedPlayersGetTheReason) {
    LogIn("marshal");
    PassTo(FbstMatch);
    EXPECT_EQ(Match().ret(), RcOk);
    LogIn("castellan");
    Do([](sandbox::Player& player) {
        sandbox::Enter(player.world, *sandbox::FleetOf(*player.world.FindPlayer("marshal")), player.Id(), FleetPos3);
    });
    EXPECT_EQ(Match().ret(), RcFbplayerNotMatched);
    Do([](sandbox::Player& player) { sandbox::Leave(player.world, *sandbox::FleetOf(player), player.Id()); });
    EXPECT_EQ(Defences().ret(), RcFbfleetNotJoin);
    LogIn("hermit");  // the only member of a fleet
    EXPECT_EQ(Defences().ret(), RcOk);
    EXPECT_EQ(Match().ret(), RcFbfleetNotMatched);
}
