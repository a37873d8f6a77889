// The siege's windows, which so far nothing but its map will open. The castellan's fleet prepares: it is Wednesday.
#include "ui/siege/tower_window.h"

#include "config/loc.h"
#include "config/system_config.h"
#include "game_fixture.h"
#include "services/siege/fleet_siege_service.h"
#include "ui/siege/attributes_window.h"
#include "ui/siege/set_extra_team_window.h"
#include "ui/siege/siege_state.h"

namespace {

using ButtonState = SiegeTowerSlot::ButtonState;

struct SiegeWindowsTest : GameTest {
    static constexpr int kTowers = 6;

    SiegeWindowsTest() {
        EnterGame("castellan");
        Load();
    }

    static FleetSiegeService& Siege() { return Service<FleetSiegeService>(); }
    static void Load() {
        const auto loading = Siege().RequestDataByStage(StageOfSiege());
        RunUntil([&] { return loading.IsDone(); });
    }

    // Opens the first tower that has such a place, and gives the path to its row.
    std::string OpenPlace(bool isOpponent, ButtonState state) {
        for (int tower = 1; tower <= kTowers; ++tower)
            for (const SiegeTowerSlot& slot : GetSlotList(tower, isOpponent))
                if (slot.buttonState == state) {
                    towerCid = tower;
                    Show<UIFleetSiegeDefenceTowerWindow>(UIFleetSiegeDefenceTowerWindowParam{isOpponent, tower});
                    return fmt::format("slotList/{}", slot.index + 1);
                }
        ADD_FAILURE() << "no tower has such a place";
        return "";
    }

    int towerCid = 0;
};

TEST_F(SiegeWindowsTest, ADefenceIsSetAndDismissed) {
    const int before = GetResourceNum(FleetSiegeResource::Defence).num;
    const std::string row = OpenPlace(false, ButtonState::Set);
    Do("tap " + row + R"(/button
        see Component_FleetSiege_SetTeam/countDown
        tap saveButton
        see LOC_TEAM_NOT_CHANGED
        tap )" +
       row + R"(/button
        tap shipList/1
        tap shipList/2
        shot siege_set_team
        tap sortBtn
        shot siege_sort
        tap LOC_SHIP_ORDER_LEVEL
        expect sortBtn reads LOC_SHIP_ORDER_LEVEL
        tap saveButton
        see LOC_SET_DEFENCE_TEAM_SUCCESS)");
    EXPECT_EQ(GetResourceNum(FleetSiegeResource::Defence).num, before - 1);
    for (int slot = 0; slot < 4; ++slot)  // others may come there again
        EXPECT_FALSE(Siege().Data()->TowerLockedData->IsLockedByMe(OwnPlayerId(), towerCid, slot));
    Do("expect " + row + R"(/button reads LOC_SIEGE_EDIT
        shot siege_tower
        tap LOC_SIEGE_PAGE_REPORT
        see LOC_SIEGE_NO_REPORT
        tap LOC_SIEGE_PAGE_ARMY
        tap )" +
       row + R"(/button
        tap formation/1
        tap formation/2
        tap saveButton
        see LOC_SET_DEFENCE_TEAM_SUCCESS
        expect )" +
       row + "/button reads LOC_SIEGE_SET");
    EXPECT_EQ(GetResourceNum(FleetSiegeResource::Defence).num, before);
}

// He has three minutes for a free place.
TEST_F(SiegeWindowsTest, AFreePlaceIsGivenBackInTime) {
    const std::string row = OpenPlace(false, ButtonState::Set);
    Do("tap " + row + R"(/button
        see Component_FleetSiege_SetTeam
        wait 185
        see no Component_FleetSiege_SetTeam
        see Component_FleetSiege_DefenceTower)");
}

TEST_F(SiegeWindowsTest, TheReserveIsChosenWhileTheFleetsPrepare) {
    ShipItemList chosen;
    const auto open = [&] {
        Show<FleetSiegeSetExtraTeamWindow>(
            FleetSiegeSetExtraTeamWindowParam{ShipItemList(SystemConfig::PvpFormationMaxMemberNum),
                                              Guard(this, [&](ShipItemList team) { chosen = std::move(team); })});
    };
    open();
    Do("tap shipList/1 \n tap shipList/3 \n tap formation/1 \n tap shipList/2 \n shot siege_reserve \n tap saveButton");
    ASSERT_EQ(std::ssize(chosen), SystemConfig::PvpFormationMaxMemberNum);
    EXPECT_TRUE(chosen[0] && chosen[1] && !chosen[2]);  // the next ship takes the first place that is free

    ExpectError("Backstage data load failed");  // new activities: this client knows no data host
    Do("pass 1 day");
    open();
    Do("tap shipList/1 \n see LOC_SIEGE_RESERVE_TEAM_NO_EDIT \n tap saveButton \n see saveButton");
}

TEST_F(SiegeWindowsTest, AnAttackBeginsAtATowerOfTheOpponent) {
    ExpectError("Backstage data load failed");
    Do("pass 1 day");
    Load();
    ASSERT_EQ(StageOfSiege(), protocol::FbstBattle);
    const std::string row = OpenPlace(true, ButtonState::Attack);
    Do("shot siege_opponent \n tap " + row + R"(/button
        tap Btn_Battle
        see LOC_TEAM_IS_EMPTY
        tap Ship_List/1
        tap Ship_List/2
        shot siege_attack
        tap resBarList/2
        see LOC_SIEGE_ITEM_ATTACK
        shot siege_tip)");
}

TEST_F(SiegeWindowsTest, EachAttributeIsListedWithTheTowersThatHaveIt) {
    for (const bool isDebuff : {false, true}) {
        const auto list = GetAttrList(isDebuff);
        const std::string nowhere = Loc("LOC_SIEGE_BUFF_NOT_ACTIVATED");
        const auto isNowhere = [&](const FleetSiegeAttrInfo& info) { return info.tower == nowhere; };
        EXPECT_FALSE(list.empty());
        EXPECT_TRUE(std::ranges::is_partitioned(list, std::not_fn(isNowhere)));
    }
    Show<UIFleetSiegeAttributesWindow>();
    Do("see LOC_SIEGE_AURAS \n shot siege_auras \n tap LOC_SIEGE_LIMITATIONS \n shot siege_limitations");
}

}  // namespace
