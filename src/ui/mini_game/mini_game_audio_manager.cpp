/*
 * Switches the music to the mini-games' playlist for a battle, plays the sound of its result and
 * hands the music back to the lobby. Initialize silences the playlist until its song is loaded;
 * the load then calls OnGameRestart, which starts it. Dispose ends this and makes later restarts
 * ineffective.
 */
#include "ui/mini_game/mini_game_audio_manager.h"

#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"
#include "framework/assets/asset_paths.h"
#include "services/audio/audio_manager.h"

namespace {

constexpr const char* kPlaylistOfMiniGames = "MiniGameBGM";
constexpr const char* kSoundsOfMiniGames = "MiniGameShooterSFX";
constexpr const char* kVictorySound = "MiniGame_Victory";
constexpr const char* kDefeatSound = "MiniGame_Fail";

}  // namespace

void MiniGameAudioManager::Initialize(AssetLoadKit& battleLoader) {
    Music& music = Music::Instance();
    music.CreatePlaylist(kPlaylistOfMiniGames).crossFadeTime = DEFAULT_CROSSFADE_TIME;
    music.ChangePlaylist(kPlaylistOfMiniGames);
    music.Stop();
    music.isShuffle = false;
    music.isAutoAdvance = true;
    // Set before LoadBGM, because its callback starts the music only while this is true.
    mIsPlaying = true;
    AudioManager::LoadBGM(battleLoader, kPlaylistOfMiniGames,
                          std::string(GlobalDefine::AUDIO_MINIGAME_BGM_PREFAB_PATH) + "MiniGame_BattleBGM.asset", true,
                          Guard(this, &MiniGameAudioManager::OnGameRestart));
    LoadBasicSfx(battleLoader);
}

void MiniGameAudioManager::LoadBasicSfx(AssetLoadKit& loader) {
    // The victory sound stands for the whole group, so a loaded group is not loaded again.
    if (!Sounds::Instance().Has(kVictorySound))
        loader.LoadGameObject(std::string(GlobalDefine::AUDIO_SFX_PREFAB_PATH) + kSoundsOfMiniGames, {});
}

void MiniGameAudioManager::OnBattleEnd(bool isVictory) {
    Music::Instance().Stop();
    PlaySFX(isVictory ? kVictorySound : kDefeatSound);
}

void MiniGameAudioManager::PlaySFX(const std::string& sfxName) { Sounds::Instance().Play(sfxName); }

void MiniGameAudioManager::OnGameRestart() {
    if (mIsPlaying) Music::Instance().RestartPlaylist();
}

void MiniGameAudioManager::Dispose() {
    // The exchange makes a second Dispose, or one without Initialize, do nothing.
    if (!std::exchange(mIsPlaying, false)) return;
    AudioManager::Instance().OnShowLobby();
    Music::Instance().CreatePlaylist(kPlaylistOfMiniGames).songs.clear();
}
