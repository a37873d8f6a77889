/*
 * Plays the music and result sounds of a mini-game battle.
 */
#pragma once

#include <string>

#include "base/tracked.h"

class AssetLoadKit;

class MiniGameAudioManager : public Tracked {
public:
    static constexpr float DEFAULT_CROSSFADE_TIME = 1;

    void Initialize(AssetLoadKit& battleLoader);
    void Dispose();  // resumes the port's music
    void OnBattleEnd(bool isVictory);
    void OnGameRestart();
    static void PlaySFX(const std::string& sfxName);

private:
    static void LoadBasicSfx(AssetLoadKit& loader);

    // True from Initialize to Dispose; a song that loads later must not start.
    bool mIsPlaying = false;
};
