// Chooses the music, sound effects and volumes for each part of the game.
#pragma once

#include <set>

#include "framework/assets/asset_load_kit.h"
#include "services/settings/settings_records.h"

class AudioClip;
namespace protocol {
enum BattleModeType : int;
}

class AudioManager : public Singleton<AudioManager>, public Tracked {
public:
    static constexpr float DEFAULT_CROSSFADE_TIME = 1;

    // --- Volumes, from 0 to 1
    // Takes the volumes from `block`, and stores later changes in it.
    void LoadAudioSetting(std::shared_ptr<AudioSettingSaveData>& block);
    void SaveAudioSetting(SystemConfigSaveData& record) const;
    void Initialize();  // applies the volumes from LoadAudioSetting
    void ChangeMusicVolume(float volume);
    void ChangeSfxVolume(float volume);
    void TempLowBgmVolume(float volume);
    void RestoreBgmVolume();  // call it once for each TempLowBgmVolume; only the last call restores the volume

    // --- Sounds of the UI, from the package "SFX". Missing sounds are null and play nothing.
    void InitUISound();  // call it when the package "SFX" is loaded
    std::shared_ptr<AudioClip> GetAudioClip(const std::string& name);
    void PlayUIOneShotSound(const std::string& name, float volumeScale = 1);

    // --- Places
    void OnShowLogin();
    void OnLoginExit() { Leave(mLogin); }
    void OnShowSelectShip();
    void OnSelectShipComplete() { Leave(mSelectShip); }
    void OnShowLobby();
    void OnLobbyExit() { Leave(mLobby); }
    void PlayFleetSiegeBGM();
    void StopFleetSiegeBGM() { Leave(mSiege); }

    void PlayCloudInOut();
    void OnPlayerLevelUp();

    // --- A battle. Its loader must exist until BattleDispose.
    void BattleInitialize(AssetLoadKit& loader, protocol::BattleModeType mode);
    void OnShipEntry();
    void PlaySpecialBattleBgm(const std::string& name);
    void TryLoadCustomBattleSFX(const std::string& path);
    void OnBattleEnd();
    void PlayBattleResult(bool isVictory);
    void BattleDispose();

    // Also calls back if loading fails.
    static void LoadBGM(AssetLoadKit& loader, const std::string& playlist, const std::string& path, bool loop,
                        Callback<void()> onLoaded = {});

private:
    struct Place {
        const char* playlist;
        AssetLoadKit loader = {};
    };

    static void PlayLooping(Place& place, const char* folder, const char* song);
    static void Leave(Place& place);
    void LoadLastingSfx(AssetLoadKit& loader, const char* group, Ref<SceneObject>& object);
    void LoadBattleSfx(const std::string& group);
    std::shared_ptr<AudioClip> ClipAt(const std::string& url);

    Place mLogin{"LoginBGM"}, mSelectShip{"SelectShipBGM"}, mLobby{"LobbyBGM"}, mSiege{"SiegeBGM"};
    AssetLoadKit mCommonLoader;
    Ref<SceneObject> mCommonSfxObject, mSiegeSfxObject;

    AssetLoadKit* mBattleLoader = nullptr;
    std::set<std::string> mCustomBattleSfxList;
    std::vector<Ref<SceneObject>> mBattleSfxObjects;

    std::unordered_map<std::string, std::shared_ptr<AudioClip>> mUIAudioClipCache;  // by URL
    std::shared_ptr<AudioSettingSaveData> mAudioSetting = std::make_shared<AudioSettingSaveData>();
    float mTempStoreBgmVolume = 1;  // volume before the first TempLowBgmVolume
    int mBgmLowerings = 0;
};

// Mutes the music while the object exists.
struct MusicSilence {
    MusicSilence() { AudioManager::Instance().TempLowBgmVolume(0); }
    MusicSilence(const MusicSilence&) = delete;
    ~MusicSilence() { AudioManager::Instance().RestoreBgmVolume(); }
};
