// The music of each part of the game, with the songs and effects of the build.
#include "services/audio/audio_manager.h"

#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"
#include "framework/assets/asset_paths.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/packed_assets.h"

namespace {

struct AudioManagerTest : PackedAssetsTest {
    AudioManagerTest() {
        kit.LoadGameObject(GlobalDefine::AUDIO_MANAGER_PATH, {});
        Pass();
    }

    static std::string SongAfter(double seconds = 0.3) {
        Pass(seconds);
        return Music::Instance().CurrentSong();
    }

    AssetLoadKit kit;
    AudioManager& audio = AudioManager::Instance();
};

TEST_F(AudioManagerTest, EachPlaceHasItsSongAndItsEffects) {
    audio.OnShowLogin();
    audio.OnShowLogin();
    EXPECT_EQ(SongAfter(60), "LoginBgm");
    EXPECT_EQ(Music::Instance().FindPlaylist("LoginBGM")->songs.size(), 1u);
    audio.OnLoginExit();
    audio.OnShowSelectShip();
    EXPECT_EQ(SongAfter(), "Trailer02");
    audio.OnSelectShipComplete();
    audio.OnShowLobby();
    EXPECT_EQ(SongAfter(130), "lobby_01");  // for the third time

    audio.PlayFleetSiegeBGM();
    EXPECT_EQ(SongAfter(), "SiegeBgm");
    audio.StopFleetSiegeBGM();
    audio.OnShowLobby();
    EXPECT_EQ(SongAfter(), "lobby_01");
    for (const char* name : {"PlayerLevelUp", "CloudInOut", "ClickSwitch", "FleetSiege_Tower1", "FleetSiege_Tower3"})
        EXPECT_TRUE(Sounds::Instance().Play(name)) << name;

    audio.PlayFleetSiegeBGM();  // left before its song was loaded
    audio.StopFleetSiegeBGM();
    EXPECT_EQ(SongAfter(), "lobby_01");
}

TEST_F(AudioManagerTest, ABattleIsQuietUntilTheShipsEnterAndEndsWithItsResult) {
    using namespace protocol;
    for (const auto& [mode, song] : {std::pair(BattleModePvpRaid, "Raid"),
                                     {BattleModeFleetBattle, "Raid"},
                                     {BattleModeSpecialAction, "FleetBoss"},
                                     {BattleModeCampaign, "Campaign"},
                                     {BattleModeDoomTower, "NationWar"}}) {
        AssetLoadKit battle;
        audio.OnLobbyExit();
        audio.BattleInitialize(battle, mode);
        for (int i = 0; i < 2; ++i) audio.TryLoadCustomBattleSFX("MiniGameShooterSFX.prefab");
        EXPECT_EQ(SongAfter(), "");
        EXPECT_TRUE(Sounds::Instance().Has("gun_l_01") && Sounds::Instance().Has("MiniGame_Shoot"));
        audio.OnShipEntry();
        EXPECT_EQ(SongAfter(40), song);
        audio.PlaySpecialBattleBgm("FleetBoss");
        EXPECT_EQ(SongAfter(), "FleetBoss");

        const bool wins = mode == BattleModeCampaign;
        audio.PlayBattleResult(wins);
        EXPECT_EQ(SongAfter(), wins ? "Victory" : "Defeat");
        EXPECT_EQ(Mixer::Instance().Playing().size(), 1u);
        EXPECT_EQ(SongAfter(12), "");
        audio.BattleDispose();
        EXPECT_EQ(SongAfter(), "lobby_01");
        EXPECT_FALSE(Sounds::Instance().Has("gun_l_01") || Sounds::Instance().Has("MiniGame_Shoot"));
    }
}

TEST_F(AudioManagerTest, TheMusicIsLoweredDuringLevelUpsAndStories) {
    const auto volumeAfter = [](double seconds) { return Pass(seconds), Music::Instance().Volume(); };
    audio.OnPlayerLevelUp();  // its sound is not loaded yet
    EXPECT_EQ(volumeAfter(0.5), 1);

    audio.OnShowLogin();
    Pass();
    audio.OnPlayerLevelUp();
    EXPECT_NEAR(volumeAfter(0.6), 0.2, 1e-4);
    audio.OnPlayerLevelUp();  // again, while the volume is low
    EXPECT_NEAR(volumeAfter(7), 1, 1e-4);

    audio.OnPlayerLevelUp();
    {
        const MusicSilence story;
        EXPECT_NEAR(volumeAfter(7), 0, 1e-4);  // even after the sound of the level-up
    }
    EXPECT_NEAR(volumeAfter(2), 1, 1e-4);

    Music::Instance().FadeToVolume(0.1f, 0);
    audio.TempLowBgmVolume(0.2f);
    audio.RestoreBgmVolume();
    EXPECT_NEAR(volumeAfter(2), 0.1, 1e-4);
}

}  // namespace
