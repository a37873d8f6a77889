// The one player of music: it plays a song of its current playlist, and fades from each song into the next.
#pragma once

#include <map>
#include <string>

#include "engine/audio/mixer.h"
#include "engine/scene/mono_singleton.h"

struct Song {
    std::shared_ptr<AudioClip> clip;  // whose name is the song's
    bool loop = false;
    float volume = 1, pitch = 1;
};

struct Playlist {
    std::string name;
    float crossFadeTime = 1;  // seconds, into its songs
    std::vector<Song> songs;  // a song that is taken out plays on to its end
};

class Music : public Singleton<Music>, public Tracked {
public:
    Music();

    // --- Playlists stay until the program ends.
    Playlist* FindPlaylist(const std::string& name);    // null when there is none
    Playlist& CreatePlaylist(const std::string& name);  // or gives the one of that name
    void ChangePlaylist(const std::string& name);       // what is playing goes on until another song is asked for

    // --- Songs of the current playlist. Where it has no such song, nothing changes.
    void Play(const std::string& songName);
    void PlayRandomSong();
    void RestartPlaylist();  // from its first song
    void Stop();
    std::string CurrentSong() const;  // empty when there is none
    bool IsPlaying(const std::string& playlist) const;
    bool IsCrossFading() const { return mHeard.size() > 1; }

    bool isAutoAdvance = false;  // another song follows one that ends; the only one of a list goes round
    bool isShuffle = false;      // a random one, not the next

    // --- Below the mixer's music volume
    float Volume() const { return mVolume; }
    float WantedVolume() const { return mWantedVolume; }  // at the end of the fade
    void FadeToVolume(float volume, float seconds);

private:
    struct Fading {
        Ref<Voice> voice;
        float volume;  // of the song
        float share;   // 0 to 1
        float speed;   // of the share, a second; below 0 for songs that go
    };

    void Begin(size_t index);
    void Silence();
    void Step(float seconds);
    bool IsEnding() const;

    std::map<std::string, Playlist> mPlaylists;
    Playlist* mPlaylist = nullptr;
    size_t mIndex = 0;
    Ref<Voice> mVoice;       // of the current song
    bool mAdvances = false;  // a song of this playlist was begun, and not stopped
    std::vector<Fading> mHeard;
    float mVolume = 1, mWantedVolume = 1, mVolumeSpeed = 0;
};

// Names the playlists that the game has. Its object stays when scenes change.
class MusicSetup : public MonoSingleton<MusicSetup> {
public:
    std::vector<std::string> playlists;
    FIELDS(playlists)

private:
    void InitOnAwake() override;
};
