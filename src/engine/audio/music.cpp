/*
 * Plays a playlist's songs on the mixer's music bus and fades them. Begin adds each song to mHeard
 * with a silent voice; Step then moves the shares, stops songs that have faded out, starts the
 * next song if one is due and sets the volumes. mVoice is the current song, while mHeard also
 * holds those fading out. The mixer calls Step before it updates the output, so new songs are
 * heard with the right volume from the start.
 */
#include "engine/audio/music.h"

#include "base/gathered.h"
#include "engine/random.h"
#include "engine/scene/prefab.h"

Music::Music() { Mixer::Instance().OnStep.Add(this, &Music::Step); }

Playlist* Music::FindPlaylist(const std::string& name) {
    const auto found = mPlaylists.find(name);
    return found == mPlaylists.end() ? nullptr : &found->second;
}

Playlist& Music::CreatePlaylist(const std::string& name) {
    Playlist& playlist = mPlaylists[name];
    playlist.name = name;
    return playlist;
}

void Music::ChangePlaylist(const std::string& name) {
    Playlist* playlist = FindPlaylist(name);
    if (!playlist) LogWarning("There is no playlist {}", name);
    // Auto-advance waits until a song of the new playlist begins. This also keeps mAdvances false
    // while mPlaylist is null, which Step relies on.
    if (playlist != mPlaylist) mAdvances = false;
    mPlaylist = playlist;
}

void Music::Play(const std::string& songName) {
    for (size_t i = 0; mPlaylist && i < mPlaylist->songs.size(); ++i)
        if (mPlaylist->songs[i].clip->name == songName) return Begin(i);
    LogWarning("The song {} is not in the playlist", songName);
}

void Music::PlayRandomSong() {
    const int count = mPlaylist ? static_cast<int>(mPlaylist->songs.size()) : 0;
    // With one song, don't use the random generator, which would change the game's next random numbers.
    if (count > 0) Begin(count == 1 ? 0 : static_cast<size_t>(Random::Instance().Range(0, count)));
}

void Music::RestartPlaylist() {
    if (mPlaylist && !mPlaylist->songs.empty()) Begin(0);
}

// Fades out quickly, because an immediate stop would click.
void Music::Stop() {
    constexpr float kSeconds = 0.15f;
    mAdvances = false;
    // Without a current song, the next Begin doesn't cross-fade but silences what is left and
    // starts at full share.
    mVoice = nullptr;
    for (Fading& heard : mHeard) heard.speed = -1 / kSeconds;
}

void Music::Silence() {
    // Empties mHeard before stopping the voices, because Stop raises OnFinished, whose listeners
    // may call this class again.
    for (const Fading& heard : std::exchange(mHeard, {}))
        if (heard.voice) heard.voice->Stop();
}

bool Music::IsPlaying(const std::string& playlist) const {
    return mVoice && mAdvances && mPlaylist && mPlaylist->name == playlist;
}

std::string Music::CurrentSong() const { return mVoice ? mVoice->clip->name : ""; }

void Music::Begin(size_t index) {
    const Song song = mPlaylist->songs[index];
    const bool fades = mVoice && mPlaylist->crossFadeTime > 0;
    // With a cross-fade of 2 seconds, the new song's share rises by 0.5 per second from 0 and the
    // others fall as fast. Without one, the share is 1 at once and stays there.
    const float speed = fades ? 1 / mPlaylist->crossFadeTime : 0;
    if (!fades) Silence();
    for (Fading& heard : mHeard) heard.speed = -speed;
    mVoice = &Mixer::Instance().Play(song.clip, AudioBus::Music, 0);
    // The only song of an advancing playlist loops by itself, so IsEnding stays false for it.
    mVoice->loop = song.loop || (isAutoAdvance && mPlaylist->songs.size() == 1);
    mVoice->pitch = song.pitch;
    mHeard.push_back({mVoice, song.volume, fades ? 0.0f : 1.0f, speed});
    mIndex = index;
    mAdvances = true;
}

void Music::FadeToVolume(float volume, float seconds) {
    mWantedVolume = volume;
    // From 0.2 to 1 in 4 seconds, the speed is 0.2 per second.
    if (seconds > 0) mVolumeSpeed = std::abs(volume - mVolume) / seconds;
    else mVolume = volume;
}

// True if the next song must begin: none is playing, or the cross-fade is due.
bool Music::IsEnding() const {
    if (!mVoice) return true;
    const double length = mVoice->clip->Length();
    // Voice time runs at the song's pitch, so a fade of 2 real seconds at pitch 1.5 takes 3
    // seconds of the clip. Short songs play at least to their middle: one of 3 seconds with a fade
    // of 2 is due at 1.5, not at 1.
    return !mVoice->loop && mVoice->time >= std::max(length - mPlaylist->crossFadeTime * mVoice->pitch, length / 2);
}

void Music::Step(float seconds) {
    // The limits keep the volume from passing the wanted one in a long frame.
    mVolume += std::clamp(mWantedVolume - mVolume, -mVolumeSpeed * seconds, mVolumeSpeed * seconds);
    for (Fading& heard : mHeard) {
        heard.share = std::clamp(heard.share + heard.speed * seconds, 0.0f, 1.0f);
        if (heard.voice && heard.speed < 0 && heard.share == 0) heard.voice->Stop();
    }
    if (isAutoAdvance && mAdvances && !mPlaylist->songs.empty() && IsEnding()) {
        if (isShuffle) PlayRandomSong();
        else Begin((mIndex + 1) % mPlaylist->songs.size());
    }
    // Removes songs stopped above as well as those that ended by themselves. The next line needs
    // this, because it uses each voice without a check.
    std::erase_if(mHeard, [](const Fading& heard) { return !heard.voice; });
    for (const Fading& heard : mHeard) heard.voice->volume = heard.volume * heard.share * mVolume;
}

void MusicSetup::InitOnAwake() {
    Owner().KeepOnLoad();
    // A playlist that already exists keeps its songs.
    for (const std::string& name : playlists) Music::Instance().CreatePlaylist(name);
}

GATHERED(TextTypes& types) { types.AddComponent<MusicSetup>("MusicSetup"); }
