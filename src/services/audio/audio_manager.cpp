/*
 * Loads songs and effects for the login, ship selection, lobby, siege and battle, and directs the
 * shared music player. A song is loaded asynchronously into a named playlist, and a callback then
 * starts it, so nothing plays before its asset has arrived. The login, lobby and similar places
 * each own a loader and a playlist, which Leave clears together. A battle borrows its loader
 * between BattleInitialize and BattleDispose, and mBattleLoader being null means that no battle is
 * on. Volume changes are limited to 0 to 1, stored in mAudioSetting and applied by Initialize.
 */
#include "services/audio/audio_manager.h"

#include <filesystem>

#include "battle/rules/battle_manager.h"
#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"
#include "engine/ui/packages.h"
#include "engine/ui/stage.h"
#include "framework/assets/asset_paths.h"
#include "framework/assets/audio_clip_wrapper.h"
#include "protocol/battle/battle_team.pb.h"
#include "services/battle/battle_info_manager.h"

namespace {

constexpr const char* kBattlePlaylist = "BattleBGM";
constexpr const char *kVictorySong = "Victory", *kDefeatSong = "Defeat";

std::string SongPath(const char* folder, const std::string& song) { return folder + song + ".asset"; }
std::string BattleSongPath(const std::string& song) {
    return SongPath(GlobalDefine::AUDIO_BATTLE_BGM_PREFAB_PATH, song);
}
std::string UISoundUrl(const std::string& name) { return "ui://SFX/" + name; }

const char* BattleSongOf(protocol::BattleModeType mode) {
    switch (mode) {
        case protocol::BattleModePvpRaid:
        case protocol::BattleModeFleetBattle: return "Raid";
        case protocol::BattleModeSpecialAction:
        case protocol::BattleModeFleetBoss: return "FleetBoss";
        case protocol::BattleModeCampaign: return "Campaign";
        default: return "NationWar";
    }
}

// The test is written so that NaN gives 0 as well, because every comparison with NaN is false.
float VolumeWithinRange(float volume) { return volume > 0 ? std::min(volume, 1.0f) : 0; }

void EmptyPlaylist(const char* name) {
    if (Playlist* playlist = Music::Instance().FindPlaylist(name)) playlist->songs.clear();
}

void SetBattleCrossFade(float seconds) {
    if (Playlist* playlist = Music::Instance().FindPlaylist(kBattlePlaylist)) playlist->crossFadeTime = seconds;
}

}  // namespace

// --- Volumes

void AudioManager::LoadAudioSetting(std::shared_ptr<AudioSettingSaveData>& block) {
    // Corrects the block itself before sharing it: a stored 1.7 becomes 1, and -0.2 becomes 0.
    Present(block) = {VolumeWithinRange(Present(block).MusicVolume), VolumeWithinRange(Present(block).SfxVolume)};
    mAudioSetting = block;
}

void AudioManager::SaveAudioSetting(SystemConfigSaveData& record) const {
    // Copies the values and not the pointer, so the record doesn't start to share this manager's
    // block.
    Present(record.AudioSetting) = *mAudioSetting;
}

void AudioManager::Initialize() {
    ui::Stage::Instance().soundVolume = mAudioSetting->SfxVolume;
    Mixer::Instance().musicVolume = mAudioSetting->MusicVolume;
    Mixer::Instance().effectsVolume = mAudioSetting->SfxVolume;
}

void AudioManager::ChangeMusicVolume(float volume) {
    mAudioSetting->MusicVolume = VolumeWithinRange(volume);
    Initialize();
}

void AudioManager::ChangeSfxVolume(float volume) {
    mAudioSetting->SfxVolume = VolumeWithinRange(volume);
    Initialize();
}

void AudioManager::TempLowBgmVolume(float volume) {
    Music& music = Music::Instance();
    // Only the first of several nested lowerings stores the volume; a later one would store the
    // lowered value. For example, from 0.8 a level-up goes to 0.2 and a MusicSilence to 0. The
    // first restore then changes nothing, and the second fades back to 0.8.
    if (mBgmLowerings++ == 0) mTempStoreBgmVolume = music.WantedVolume();
    // A nested call can make the music quieter but not louder than it is already meant to be.
    if (music.WantedVolume() > volume) music.FadeToVolume(std::max(volume, 0.0f), 0.5f);
}

void AudioManager::RestoreBgmVolume() {
    // A call without a matching lowering is ignored, so the counter can't become negative.
    if (mBgmLowerings > 0 && --mBgmLowerings == 0) Music::Instance().FadeToVolume(mTempStoreBgmVolume, 1);
}

// --- Sounds of the UI

void AudioManager::InitUISound() {
    mUIAudioClipCache.clear();  // sounds requested before the package "SFX" was loaded are cached as missing
    ui::Stage& stage = ui::Stage::Instance();
    stage.defaultClickSound = UISoundUrl("click");
    stage.soundPlayer = Guard(this, [this](const std::string& url, float volume) {
        if (const auto clip = ClipAt(url)) Mixer::Instance().Play(clip, AudioBus::Direct, volume);
    });
}

std::shared_ptr<AudioClip> AudioManager::GetAudioClip(const std::string& name) { return ClipAt(UISoundUrl(name)); }

std::shared_ptr<AudioClip> AudioManager::ClipAt(const std::string& url) {
    // A new URL gets a null entry at once. If no sound is found for it, the null stays, and later
    // calls don't search the packages again.
    const auto [entry, isNew] = mUIAudioClipCache.try_emplace(url);
    std::shared_ptr<AudioClip>& clip = entry->second;
    const ui::PackageItem* item = isNew ? ui::Packages::Instance().Find(url) : nullptr;
    if (item && item->kind == ui::PackageItem::Sound)
        RunAndLogErrors([&] {
            // If GetSound throws, the assignment doesn't happen and the cached clip stays null.
            clip = std::make_shared<AudioClip>(item->package->GetSound(*item));
            clip->name = item->name;
        });
    return clip;
}

void AudioManager::PlayUIOneShotSound(const std::string& name, float volumeScale) {
    ui::Stage::Instance().PlaySound(UISoundUrl(name), volumeScale);
}

// --- Places

void AudioManager::LoadBGM(AssetLoadKit& loader, const std::string& playlist, const std::string& path, bool loop,
                           Callback<void()> onLoaded) {
    const auto onSong = [playlist, loop, onLoaded](AudioClipWrapper* wrapper) {
        // Looks the playlist up by name when the song arrives, so no pointer to it has to stay
        // valid during the load. A clip that is already in the list isn't added twice, as when the
        // lobby is shown again.
        Playlist* list = Music::Instance().FindPlaylist(playlist);
        if (list && wrapper && wrapper->AudioClip &&
            std::ranges::count(list->songs, wrapper->AudioClip, &Song::clip) == 0)
            list->songs.push_back({wrapper->AudioClip, loop});
        onLoaded();
    };
    loader.LoadAsync<AudioClipWrapper>(path, Unguarded(onSong));
}

// The callback keeps `song` and the playlist's name as plain pointers, so both must outlive the
// load. String literals do.
void AudioManager::PlayLooping(Place& place, const char* folder, const char* song) {
    LoadBGM(place.loader, place.playlist, SongPath(folder, song), true, Unguarded([playlist = place.playlist, song] {
                Music::Instance().ChangePlaylist(playlist);
                Music::Instance().Play(song);
            }));
}

// Stops the music of a place, such as the port, and cancels songs that are still loading.
void AudioManager::Leave(Place& place) {
    place.loader.Dispose();
    EmptyPlaylist(place.playlist);
}

// `object` is kept by reference until the prefab is loaded, so pass a member of this manager and
// not a local variable.
void AudioManager::LoadLastingSfx(AssetLoadKit& loader, const char* group, Ref<SceneObject>& object) {
    if (object) return;
    loader.LoadPrefab(std::string(GlobalDefine::AUDIO_SFX_PREFAB_PATH) + group, Guard(this, [&object](Prefab* prefab) {
                          // Checked again because two calls can both pass the first test while the
                          // prefab is loading. Without this, the second would create another copy.
                          if (!prefab || object) return;
                          object = &SceneObject::Instantiate(*prefab->root);
                          object->KeepOnLoad();
                      }));
}

void AudioManager::OnShowLogin() {
    PlayLooping(mLogin, GlobalDefine::AUDIO_LOGIN_BGM_PREFAB_PATH, "LoginBgm");
    LoadLastingSfx(mCommonLoader, "CommonSFX", mCommonSfxObject);
}

void AudioManager::OnShowSelectShip() {
    PlayLooping(mSelectShip, GlobalDefine::AUDIO_LOGIN_BGM_PREFAB_PATH, "Trailer02");
}

void AudioManager::OnShowLobby() {
    const std::string path = SongPath(GlobalDefine::AUDIO_LOBBY_BGM_PREFAB_PATH, "lobby_01");
    LoadBGM(mLobby.loader, mLobby.playlist, path, false, Unguarded([playlist = mLobby.playlist] {
                Music& music = Music::Instance();
                // Keeps the current song going if the lobby's music is already playing, instead of
                // jumping to a random one.
                if (music.IsPlaying(playlist)) return;
                music.ChangePlaylist(playlist);
                music.isShuffle = music.isAutoAdvance = true;
                music.PlayRandomSong();
            }));
}

void AudioManager::PlayFleetSiegeBGM() {
    // The playlist must exist before the song arrives, because LoadBGM drops songs whose playlist
    // it can't find.
    Music::Instance().CreatePlaylist(mSiege.playlist);
    PlayLooping(mSiege, GlobalDefine::AUDIO_SIEGE_BGM_PREFAB_PATH, "SiegeBgm");
    LoadLastingSfx(mSiege.loader, "SiegeSFX", mSiegeSfxObject);
}

void AudioManager::PlayCloudInOut() { Sounds::Instance().Play("CloudInOut"); }

void AudioManager::OnPlayerLevelUp() {
    TempLowBgmVolume(0.2f);
    // The music stays low until the voice ends. If no voice starts, it is restored at once, since
    // otherwise this lowering would never be paired.
    if (Voice* voice = Sounds::Instance().Play("PlayerLevelUp"))
        voice->OnFinished.Append(this, &AudioManager::RestoreBgmVolume);
    else RestoreBgmVolume();
}

// --- A battle

void AudioManager::BattleInitialize(AssetLoadKit& loader, protocol::BattleModeType mode) {
    // Must come before LoadBattleSfx, which uses the pointer without a test.
    mBattleLoader = &loader;
    SetBattleCrossFade(DEFAULT_CROSSFADE_TIME);
    Music& music = Music::Instance();
    music.ChangePlaylist(kBattlePlaylist);
    music.Stop();
    music.isShuffle = false;
    // The battle can be over when its main song arrives. The callback therefore tests
    // mBattleLoader, which BattleDispose sets to null, before it requests the result songs.
    LoadBGM(loader, kBattlePlaylist, BattleSongPath(BattleSongOf(mode)), true, Guard(this, [this] {
                // Load these short songs last, because the battle's music starts with the first song that is loaded.
                for (const char* song : {kVictorySong, kDefeatSong})
                    if (mBattleLoader) LoadBGM(*mBattleLoader, kBattlePlaylist, BattleSongPath(song), false);
            }));
    mCustomBattleSfxList.clear();
    LoadBattleSfx("BattleSFX");
    if (BattleManager* battle = BattleManager::sInstance) {
        battle->EventController().OnEntryCutsceneStartListener.Add(this, &AudioManager::OnShipEntry);
        battle->EventController().OnPveReviveAndContinueListener.Add(this, &AudioManager::OnShipEntry);
    }
}

// Also runs when a player revives and continues, and so undoes what PlayBattleResult did to the
// cross-fade and the automatic advance.
void AudioManager::OnShipEntry() {
    SetBattleCrossFade(DEFAULT_CROSSFADE_TIME);
    Music::Instance().isAutoAdvance = true;
    Music::Instance().RestartPlaylist();
}

void AudioManager::PlaySpecialBattleBgm(const std::string& name) {
    if (!mBattleLoader) return;
    LoadBGM(*mBattleLoader, kBattlePlaylist, BattleSongPath(name), true,
            Unguarded([name] { Music::Instance().Play(name); }));
}

void AudioManager::TryLoadCustomBattleSFX(const std::string& path) {
    // insert reports true only for a path that is new in this battle, so each group is loaded
    // once. The extension is cut off first: "boss/roar.prefab" becomes "boss/roar".
    if (mBattleLoader && mCustomBattleSfxList.insert(path).second)
        LoadBattleSfx(std::filesystem::path(path).replace_extension());
}

void AudioManager::LoadBattleSfx(const std::string& group) {
    mBattleLoader->LoadGameObject(GlobalDefine::AUDIO_SFX_PREFAB_PATH + group, Guard(this, [this](SceneObject* object) {
                                      if (!object) return;
                                      object->KeepOnLoad();
                                      // Remembered because KeepOnLoad objects outlast the scene,
                                      // and BattleDispose has to destroy them itself.
                                      mBattleSfxObjects.emplace_back(object);
                                  }));
}

void AudioManager::OnBattleEnd() {
    const auto& info = BattleInfoManager::Instance().LatestBattleInfo;
    // Without battle info, or in a tutorial, the current music simply goes on.
    if (info && !info->IsTutorialMode()) PlayBattleResult(info->BattleResult->IsPlayerVictory);
}

void AudioManager::PlayBattleResult(bool isVictory) {
    // With no cross-fade the result song cuts in directly, and with automatic advance off no
    // battle song follows it.
    SetBattleCrossFade(0);
    Music::Instance().isAutoAdvance = false;
    Music::Instance().Play(isVictory ? kVictorySong : kDefeatSong);
}

void AudioManager::BattleDispose() {
    OnShowLobby();
    EmptyPlaylist(kBattlePlaylist);
    mCustomBattleSfxList.clear();
    for (SceneObject* object : std::exchange(mBattleSfxObjects, {}))
        if (object) object->Destroy();
    // From here on PlaySpecialBattleBgm and TryLoadCustomBattleSFX do nothing until the next
    // BattleInitialize.
    mBattleLoader = nullptr;
}
