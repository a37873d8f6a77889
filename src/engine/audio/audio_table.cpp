/*
 * Registers the audio components under the names that text assets use for them, and a loader that
 * turns the bytes of an .ogg file into an AudioClip.
 */
#include "engine/audio/audio_table.h"

#include "engine/audio/audio_source.h"
#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"
#include "engine/scene/prefab.h"

void AddAudioComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddComponent<AudioSource>("AudioSource");
    types.AddComponent<MusicSetup>("MusicSetup");
    types.AddComponent<SoundGroup>("SoundGroup");
    Assets::Instance().AddLoader(
        ".ogg", [](const std::string& bytes, const std::string&) { return std::make_shared<AudioClip>(bytes); });
}
