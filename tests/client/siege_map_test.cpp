// The siege map, tested with the whole client.
#include "engine/audio/music.h"
#include "game_fixture.h"

using SiegeMapTest = ClientTest;

TEST_F(SiegeMapTest, LeavingTheSiegeMapRestoresThePortMusic) {
    const auto song = [] { return Music::Instance().CurrentSong(); };
    Do(R"(player castellan
        scene Port
        wait 1
        tap Day7Reward_Main/Button_Close if there
        tap CheckInReward_Main/Button_Close if there
        tap FleetSiege_Open_Transition/buttonGo
        see Component_FleetSiege_Main
        wait 1)");
    EXPECT_EQ(song(), "SiegeBgm");
    Do("tap backButton \n wait 1");
    EXPECT_EQ(song(), "lobby_01");
    Do(R"(tap Button_Campaign
        tap List_Item/"Fleet siege"
        see Component_FleetSiege_Main
        pass 1 day
        tap Component_MessageBox/LOC_CONFIRM
        wait 1)");
    EXPECT_EQ(song(), "lobby_01");
}
