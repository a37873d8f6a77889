// Commands that wait until a song or sound is played:
//
//     hear the song Campaign          hear the song Boss fade in          hear gun_l_01
#include "client/script/command.h"
#include "client/script/waiting.h"
#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"

namespace {

bool IsSongPlaying(const std::string& name) { return Music::Instance().CurrentSong() == name; }

}  // namespace

GATHERED(ScriptCommands& commands) {
    commands.AddSetting("hear the song NAME", [](const Arguments& say) {
        WaitUntil([&] { return IsSongPlaying(say[0]); }, "it is not played");
    });
    commands.AddSetting("hear the song NAME fade in", [](const Arguments& say) {
        WaitUntil([&] { return IsSongPlaying(say[0]) && Music::Instance().IsCrossFading(); }, "it fades over no other");
    });
    commands.AddSetting("hear SOUND", [](const Arguments& say) {
        WaitUntil([&] { return Sounds::Instance().IsPlaying(say[0]); }, "it is not heard");
    });
}
