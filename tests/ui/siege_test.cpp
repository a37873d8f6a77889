// Cases of the siege's windows that the scripts do not test. It is Wednesday, and the castellan's fleet prepares.
#include "ui/siege/tower_window.h"

#include "config/loc.h"
#include "config/system_config.h"
#include "game_fixture.h"
#include "services/siege/fleet_siege_context.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/attributes_window.h"
#include "ui/siege/fleet_siege_window.h"
#include "ui/siege/set_extra_team_window.h"
#include "ui/siege/siege_state.h"

namespace {

using ButtonState = SiegeTowerSlot::ButtonState;

struct SiegeWindowsTest : GameTest {
    static constexpr int kFirst = 1;  // tower

    SiegeWindowsTest() {
        EnterGame("castellan");
        RunUntil([] { return Siege().Data() != nullptr; });
        const auto loading = Siege().RequestDataByStage(StageOfSiege());
        RunUntil([&] { return loading.IsDone(); });
    }

    static FleetSiegeService& Siege() { return Service<FleetSiegeService>(); }

    // --- Simulated data from the server
    void TurnTo(protocol::FleetBattleStageType stage) {
        protocol::FleetBattleTimeInfo times;
        times.set_rotation_id(1);
        times.set_stage(stage);
        Siege().Data()->Battle = std::make_shared<FleetSiegeData::BattleData>(times);
    }
    void DefendedBy(bool isOpponent, uint64_t player, int ownTeams) {
        google::protobuf::RepeatedPtrField<protocol::FleetRouteDefenceInfo> towers;
        const auto defend = [&](int tower, uint32_t slot, uint64_t id) {
            protocol::FleetRouteDefenceInfo& info = *towers.Add();
            info.set_route_cfg_id(static_cast<uint32_t>(tower));
            auto& defence = *info.mutable_building_defence()->add_infos();
            defence.set_slot(slot);
            defence.set_player_id(id);
        };
        if (player != 0) defend(kFirst, 0, player);
        for (int i = 0; i < ownTeams; ++i) defend(kFirst + 1 + i, 0, OwnPlayerId());
        auto& data = *Siege().Data();
        (isOpponent ? data.OpponentTowerDefInfoList : data.AllyTowerDefInfoList).emplace(towers);
    }
    // Sets how often the player has attacked the first place, and the total of attacks and of repeated attacks.
    void Attacked(int times, int attacks, int reAttacks) {
        auto& own = Siege().Data()->AllyFleetMemberPoint.emplace();
        auto& member = *own.proto.add_members();
        member.set_player_id(OwnPlayerId());
        member.set_battle_cnt(attacks);
        member.set_rebattle_cnt(reAttacks);
        for (int i = 0; i < times; ++i) member.add_battle_route_slots()->set_route(kFirst);
    }
    void Beaten(bool isOpponent, bool isBeaten) {
        protocol::FleetBattleBattleStageRouteBeAtkedInfos towers;
        if (isBeaten) {
            towers.add_routes_be_atked_infos()->set_route_cfg_id(kFirst);
            towers.mutable_routes_be_atked_infos(0)->add_infos()->set_slot(0);
        }
        auto& data = *Siege().Data();
        (isOpponent ? data.OpponentTowerBeAtkInfoList : data.AllyTowerBeAtkInfoList).emplace(towers);
    }
};

// The function of a place's button, and whether the player can still pay for it.
TEST_F(SiegeWindowsTest, TheButtonOfATowerPlaceShowsThePossibleAction) {
    using enum ButtonState;
    const uint64_t me = OwnPlayerId(), mate = me + 1;
    const int teams = SystemConfig::FleetSiegePlayerMaxDeploy;
    const int attacks = SystemConfig::FleetSiegePlayerMaxAttack, again = SystemConfig::FleetSiegePlayerMaxReAttack;
    const struct {
        protocol::FleetBattleStageType stage;
        bool isOpponent;
        uint64_t defender;              // 0 for nobody
        int teams;                      // the player's teams at other towers
        int times, attacks, reAttacks;  // of the player: on this place, and in total
        bool isBeaten;
        ButtonState button;
        bool canPay;
    } cases[] = {
        {protocol::FbstPrepare, false, 0, teams - 1, 0, 0, 0, false, Set, true},
        {protocol::FbstPrepare, false, 0, teams, 0, 0, 0, false, Set, false},
        {protocol::FbstPrepare, false, me, teams - 1, 0, 0, 0, false, Edit, true},
        {protocol::FbstPrepare, false, mate, 0, 0, 0, 0, false, None, true},
        {protocol::FbstPrepare, false, mate, teams, 0, 0, 0, false, None, false},
        {protocol::FbstBattle, false, me, 0, 0, 0, 0, false, Active, true},
        {protocol::FbstBattle, false, me, 0, 0, 0, 0, true, Fall, false},
        {protocol::FbstMatch, true, mate, 0, 0, 0, 0, false, Attack, true},
        {protocol::FbstBattle, true, 0, 0, 0, attacks - 1, 0, false, Attack, true},
        {protocol::FbstBattle, true, mate, 0, 0, attacks, 0, false, Attack, false},
        {protocol::FbstBattle, true, mate, 0, 1, attacks, again - 1, false, ReAttack, true},
        {protocol::FbstBattle, true, mate, 0, 1, 1, again, false, ReAttack, false},
        {protocol::FbstBattle, true, mate, 0, 1, 1, 0, true, Fall, false},
        {protocol::FbstFinish, true, mate, 0, 1, 1, 0, false, Active, true},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(fmt::format("case {}", &one - cases));
        TurnTo(one.stage);
        DefendedBy(one.isOpponent, one.defender, one.teams);
        Attacked(one.times, one.attacks, one.reAttacks);
        Beaten(one.isOpponent, one.isBeaten);
        const SiegeTowerSlot slot = GetSlotList(kFirst, one.isOpponent).front();
        EXPECT_EQ(slot.buttonState, one.button);
        EXPECT_EQ(slot.buttonStateEnought, one.canPay);
        EXPECT_EQ(slot.defenceTeam.has_value(), one.defender != 0);
        EXPECT_EQ(slot.battleState, !one.isBeaten    ? SiegeBattleState::None
                                    : one.isOpponent ? SiegeBattleState::Win
                                                     : SiegeBattleState::Fail);
    }
}

// These ships can have the same ids as the player's own, but must not get their crews.
TEST_F(SiegeWindowsTest, ShipsOfOtherPlayersHaveTheirOwnCrews) {
    DefendedBy(true, OwnPlayerId() + 1, 0);
    auto& tower = *Siege().Data()->OpponentTowerDefInfoList->GetTowerData(kFirst);
    auto& defence = *tower.mutable_building_defence()->mutable_infos(0);
    protocol::FleetBattleTeam& entry = *defence.add_team();
    entry.mutable_ship()->set_id(1);
    entry.mutable_ship()->set_cfg_id(103);
    for (const int crews : {0, 1}) {
        const ShipItemList ships = GetSlotList(kFirst, true).front().defenceTeam->shipList;
        ASSERT_TRUE(ships[0] && ships[0]->Crews());
        EXPECT_EQ(std::ssize(*ships[0]->Crews()), crews);
        entry.add_crews()->set_cfg_id(11022);
    }
    // A newer server may send ships and crews that these tables don't contain.
    entry.add_crews()->set_cfg_id(99999);
    protocol::FleetBattleTeam& unknown = *defence.add_team();
    unknown.set_idx(1);
    unknown.mutable_ship()->set_cfg_id(99999);
    const ShipItemList ships = GetSlotList(kFirst, true).front().defenceTeam->shipList;
    EXPECT_EQ(ships[0]->Crews()->size(), 2u);
    EXPECT_EQ(ships[1], nullptr);
}

TEST_F(SiegeWindowsTest, TheLatestBattleAtATowerComesFirst) {
    protocol::FleetBattleBattleStageFleetRouteRecordInfos records;
    for (const uint32_t time : {5, 9, 9}) {
        auto& record = *records.add_records();
        record.set_route_cfg_id(kFirst);
        record.set_record_ts(time);
        record.set_total_power(static_cast<uint32_t>(records.records_size()));
        record.set_op_fleet_member(OwnPlayerId());
        record.set_defence_win(time == 5);
    }
    Siege().Data()->AllyTowerRecord.emplace(records);
    Siege().Data()->OpponentTowerRecord.emplace(records);
    for (const bool isOpponent : {false, true}) {
        const auto battles = GetReportList(kFirst, isOpponent);
        ASSERT_EQ(battles.size(), 3u);
        EXPECT_EQ(battles[0].defenceTeamPower, 3);
        EXPECT_EQ(battles[1].defenceTeamPower, 2);
        EXPECT_EQ(battles[2].defenceTeamPower, 1);
        EXPECT_EQ(battles[2].battleState, isOpponent ? SiegeBattleState::Fail : SiegeBattleState::Win);
        EXPECT_EQ(battles[0].battleState, isOpponent ? SiegeBattleState::Win : SiegeBattleState::Fail);
        EXPECT_FALSE(battles[0].defenceTeam);  // the place was undefended
        EXPECT_EQ(battles[0].attackTeam->player.role_info().name(), "Wilma Stowe");
    }
}

// A free place is reserved for three minutes.
TEST_F(SiegeWindowsTest, AReservedPlaceIsReleasedAfterThreeMinutes) {
    Show<UIFleetSiegeDefenceTowerWindow>(UIFleetSiegeDefenceTowerWindowParam{.isOpponent = false, .towerCid = kFirst});
    Do(R"(tap LOC_SIEGE_SET
        see Component_FleetSiege_SetTeam
        wait 185
        see no Component_FleetSiege_SetTeam
        see Component_FleetSiege_DefenceTower)");
}

TEST_F(SiegeWindowsTest, TheNextShipTakesTheFirstPlaceThatIsFree) {
    protocol::ShipInfo usedUp;
    usedUp.set_id(9999);
    usedUp.set_cfg_id(101);
    ShipItemList before(SystemConfig::PvpFormationMaxMemberNum), chosen;
    before[0] = ShipItemData::FromServer(usedUp);
    Show<FleetSiegeSetExtraTeamWindow>(
        FleetSiegeSetExtraTeamWindowParam{before, Guard(this, [&](ShipItemList team) { chosen = std::move(team); })});
    Do("tap shipList/1 \n tap shipList/3 \n tap formation/1 \n tap shipList/2 \n tap saveButton");
    ASSERT_EQ(std::ssize(chosen), SystemConfig::PvpFormationMaxMemberNum);
    EXPECT_TRUE(chosen[0] && chosen[1] && !chosen[2]);
}

TEST_F(SiegeWindowsTest, ActiveTowerAttributesAreListedFirst) {
    for (const bool isDebuff : {false, true}) {
        const auto list = GetAttrList(isDebuff);
        const std::string nowhere = Loc("LOC_SIEGE_BUFF_NOT_ACTIVATED");
        const auto isNowhere = [&](const FleetSiegeAttrInfo& info) { return info.tower == nowhere; };
        EXPECT_FALSE(list.empty());
        EXPECT_TRUE(std::ranges::is_partitioned(list, std::not_fn(isNowhere)));
    }
}

struct SiegeMapTest : ClientTest {};

TEST_F(SiegeMapTest, OpeningTheMapReplacesOldSiegeData) {
    Do("player castellan \n call steps/port");
    protocol::FleetBattleTimeInfo lastSeason;
    lastSeason.set_stage(protocol::FbstFinish);
    FleetSiegeContext::Create().BattleData = std::make_shared<FleetSiegeData::BattleData>(lastSeason);
    UIFleetSiegeWindow::Show();
    Do("see Component_FleetSiege_Main/LOC_FLEET_SIEGE_STAGE_1 \n wait 1 \n expect no Component_MessageBox");
}

}  // namespace
