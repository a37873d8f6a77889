// Plays the songs of a playlist, with cross-fades.
#pragma once

#include <map>
#include <string>

#include "engine/audio/mixer.h"
#include "engine/scene/mono_singleton.h"

struct Song {
    std::shared_ptr<AudioClip> clip;  // its name is the song's name
    bool loop = false;
    float volume = 1, pitch = 1;
};

struct Playlist {
    std::string name;
    float crossFadeTime = 1;  // in seconds
    std::vector<Song> songs;  // a song removed while it plays continues to its end
};

class Music : public Singleton<Music>, public Tracked {
public:
    Music();

    // --- Playlists exist until the program ends.
    Playlist* FindPlaylist(const std::string& name);
    Playlist& CreatePlaylist(const std::string& name);  // returns the existing playlist with this name, if any
    void ChangePlaylist(const std::string& name);       // the current song continues until another is requested

    // --- Songs of the current playlist. Unknown songs change nothing.
    void Play(const std::string& songName);
    void PlayRandomSong();
    void RestartPlaylist();
    void Stop();
    std::string CurrentSong() const;
    bool IsPlaying(const std::string& playlist) const;
    bool IsCrossFading() const { return mHeard.size() > 1; }

    bool isAutoAdvance = false;  // plays another song when one ends, or repeats the only one
    bool isShuffle = false;

    // --- Volume, multiplied by the mixer's music volume
    float Volume() const { return mVolume; }
    float WantedVolume() const { return mWantedVolume; }  // volume at the end of the current fade
    void FadeToVolume(float volume, float seconds);

private:
    struct Fading {
        Ref<Voice> voice;
        float volume;
        float share;  // factor from 0 to 1 for the song's volume in a cross-fade
        float speed;  // change of `share` per second; negative for ending songs
    };

    void Begin(size_t index);
    void Silence();
    void Step(float seconds);
    bool IsEnding() const;

    std::map<std::string, Playlist> mPlaylists;
    Playlist* mPlaylist = nullptr;
    size_t mIndex = 0;
    Ref<Voice> mVoice;
    bool mAdvances = false;  // true if a song of mPlaylist was started and not stopped
    std::vector<Fading> mHeard;
    float mVolume = 1, mWantedVolume = 1, mVolumeSpeed = 0;
};

// Creates the game's playlists.
class MusicSetup : public MonoSingleton<MusicSetup> {
public:
    std::vector<std::string> playlists;
    FIELDS(playlists)

private:
    void InitOnAwake() override;
};
