// Tests the sound by mixing it into memory.
#include <gtest/gtest.h>

#include "engine/audio/audio_output.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/music.h"
#include "engine/audio/sound_group.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/render/camera.h"
#include "engine/test_folder.h"

namespace {

// GoogleTest builds this fixture anew for each test, so each test begins with its own recording
// output, and the counts of samples and seconds in a test start from there.
struct AudioTest : testing::Test {
    AudioTest() { Mixer::Instance().SetOutput(AudioOutput::Recording()); }

    // Creates a clip with 0.8 of the maximum amplitude. The effects are those of sox.
    std::shared_ptr<AudioClip> Tone(const std::string& name, double seconds, const std::string& effects = "") {
        const std::filesystem::path file = folder.path / (name + ".ogg");
        EXPECT_EQ(
            std::system(fmt::format("sox -r 44100 -n {} synth {} sine 441 vol 0.8 {}", file.string(), seconds, effects)
                            .c_str()),
            0);
        // The file is read into memory before the clip is made, so the clip does not depend on the
        // folder's file afterwards.
        auto clip = std::make_shared<AudioClip>(*ReadFile(file));
        clip->name = name;
        return clip;
    }
    SoundGroup& AddGroup(const std::string& name, double seconds) {
        auto& group = SceneObject::Create(name).AddComponent<SoundGroup>();
        group.clip = Tone(name, seconds);
        return group;
    }

    static void Pass(double seconds) {
        // Each step is 0.02 s, so 0.06 s gives 3 frames. Rounding matters: a product such as
        // 28.999 would lose a frame if it were cut off.
        for (long frame = std::lrint(seconds * 50); frame > 0; --frame) Frame::Instance().Step(0.02);
    }
    // Returns the left and right peaks, from 0 to 1, after waiting for changes to take effect.
    static Vector2 Listen(double seconds = 0.1) {
        Pass(0.06);
        // This must stay a reference, because the recording grows during the next Pass and the
        // loop below reads the part that was added.
        const std::vector<int16_t>& samples = Mixer::Instance().Output()->Recorded();
        const size_t first = samples.size();
        Pass(seconds);
        Vector2 peak(0);
        // Samples of the two channels alternate, left first, so the parity of the index picks the
        // side. The default 0.1 s holds about 44 waves of the 441 Hz tone, enough to meet its
        // peak.
        for (size_t i = first; i < samples.size(); ++i)
            peak[i % 2] = std::max(peak[i % 2], std::abs(samples[i]) / 32767.0f);
        return peak;
    }

    TestFolder folder;
};

TEST_F(AudioTest, ASoundPlaysDuringAPauseAndReportsItsEnd) {
    SoundGroup& group = AddGroup("bell", 1);
    // Scaled time stands still from here on, while the steps still carry real time, by which
    // sounds advance.
    Clock::Instance().timeScale = 0;
    EXPECT_EQ(Listen(), Vector2(0));
    int ends = 0;
    // The listener is declared after the counter and so is destroyed before it, which keeps the
    // captured reference valid as long as the listener exists.
    const Tracked listener;
    Sounds::Instance().Play("bell")->OnFinished.Add(&listener, [&] { ++ends; });
    const Vector2 full = Listen();
    EXPECT_GT(full.x, 0.3f);
    EXPECT_NEAR(full.x, full.y, 0.01);

    Mixer::Instance().effectsVolume = 0.5f;
    Mixer::Instance().musicVolume = 0;
    EXPECT_NEAR(Listen().x, full.x / 2, 0.02);
    // The two calls of Listen since the start took 0.16 s each, so this reaches 0.92 s of the 1 s
    // clip. The next wait passes its end at 1.12 s.
    Pass(0.6);
    EXPECT_EQ(ends, 0);
    Pass(0.2);
    EXPECT_EQ(ends, 1);
    EXPECT_LT(Listen().x, 0.001f);

    group.Owner().DestroyNow();
    EXPECT_EQ(Sounds::Instance().Play("bell"), nullptr);
    EXPECT_THROW(AudioClip("no sound"), std::runtime_error);
}

TEST_F(AudioTest, ASoundComesFromItsSideOfTheCameraAndIsSofterFromAfar) {
    AddGroup("gun", 3);
    SceneObject& camera = SceneObject::Create("Camera");
    camera.tag = "MainCamera";
    camera.AddComponent<Camera>();
    camera.SetEulerAngles({0, 90, 0});  // looks along x, with z on its left
    SceneObject& gun = SceneObject::Create("Gun");
    gun.SetPosition({0, 0, 50});
    Sounds::Instance().PlayAt("gun", gun);
    const Vector2 left = Listen();
    EXPECT_GT(left.x, 3 * left.y);

    gun.SetPosition({0, 0, -240});
    const Vector2 right = Listen();
    EXPECT_NEAR(right.y, left.x / 4, 0.02);
    EXPECT_GT(right.y, 3 * right.x);
    // A sound whose object is gone plays on from the last known place, with the same level on the
    // right.
    gun.DestroyNow();
    EXPECT_NEAR(Listen().y, right.y, 0.01);
}

TEST_F(AudioTest, ManySoundsAtOnceDoNotClip) {
    AddGroup("gun", 1).voices = 20;
    for (int twice = 0; twice < 2; ++twice) Sounds::Instance().Play("gun");
    EXPECT_EQ(Mixer::Instance().Playing().size(), 1u);  // equal sounds at the same moment would only be louder
    // The 25 starts lie within 0.96 s, so no 1 s clip has ended yet. Only the limit of 20 voices
    // can hold the number down.
    for (int i = 0; i < 24; ++i) Pass(0.04), Sounds::Instance().Play("gun");
    EXPECT_EQ(Mixer::Instance().Playing().size(), 20u);
    Pass(0.24);
    const auto [least, most] = std::ranges::minmax(Mixer::Instance().Output()->Recorded());
    EXPECT_GT(most, 10000);
    EXPECT_LT(std::max<int>(most, -least), 32000);

    // The steps add up to 24 * 0.04 + 0.24 = 1.2 s. The shell compares text, so the duration has
    // to be printed with exactly these six decimals.
    const std::filesystem::path file = folder.path / "heard.wav";
    WriteFile(file, Mixer::Instance().Output()->RecordedAsWav());
    EXPECT_EQ(std::system(fmt::format("test $(soxi -D {0})/$(soxi -c {0}) = 1.200000/2", file.string()).c_str()), 0);
}

TEST_F(AudioTest, AStoppedSoundEndsWithoutAClick) {
    for (const double length : {2, 10}) {  // decoded at once, and during playback
        Voice& voice = Mixer::Instance().Play(Tone("cut", length), AudioBus::Direct);
        Pass(0.52);  // up to a peak of the wave
        voice.Stop();
        Pass(0.04);
        EXPECT_LT(Listen().x, 0.001f);
    }
    const std::vector<int16_t>& samples = Mixer::Instance().Output()->Recorded();
    int steepest = 0;
    // Neighbours of one channel are two samples apart. The tone's steepest step is 0.8 * 2 * pi *
    // 441 / 44100 = 0.05, while a cut near the peak would be a far larger jump.
    for (size_t i = 2; i < samples.size(); ++i) steepest = std::max(steepest, std::abs(samples[i] - samples[i - 2]));
    EXPECT_LT(steepest, 0.07 * 32767);  // the tone itself has 0.05
}

TEST_F(AudioTest, ASourceCanStartAnywherePauseAndLoop) {
    for (const int silence : {2, 10}) {  // a clip decoded at once, and one decoded during playback
        auto& source = SceneObject::Create("Voice").AddComponent<AudioSource>();
        source.clip = Tone("late", 1, fmt::format("pad {}", silence));
        source.loop = true;
        // The clip is silent first and then sounds for 1 s, so this starts in the middle of the
        // tone.
        source.Play(silence + 0.5);
        EXPECT_GT(Listen().x, 0.3f);
        source.SetPaused(true);
        EXPECT_LT(Listen(1).x, 0.001f);
        source.SetPaused(false);
        EXPECT_GT(Listen().x, 0.3f);
        // Without the pause, the tone has run for 0.5 + 0.16 + 0.16 + 0.4 = 1.22 s, so the loop is
        // now 0.22 s into the leading silence. The listening below ends 0.32 s before the tone
        // returns.
        Pass(0.4);
        EXPECT_LT(Listen(silence - 0.6).x, 0.01f);
        Pass(0.5);
        EXPECT_GT(Listen().x, 0.3f);
        source.Owner().SetActive(false);
        EXPECT_LT(Listen().x, 0.001f);
    }
}

TEST_F(AudioTest, SongsFadeIntoEachOtherAndFollowOneAnother) {
    Music& music = Music::Instance();
    // Each song sounds in one channel only, so the two peaks show how loud each song is even while
    // both play.
    music.CreatePlaylist("List").songs = {{Tone("left", 4, "remix 1 0")}, {Tone("right", 4, "remix 0 1")}};
    music.ChangePlaylist("List");
    music.isAutoAdvance = true;
    music.RestartPlaylist();
    const Vector2 first = Listen(2.7);
    EXPECT_NEAR(first.x, 0.71, 0.06);
    EXPECT_LT(first.y, 0.01f);

    Pass(0.7);  // to the middle of the last second
    const Vector2 between = Listen(0.02);
    EXPECT_NEAR(between.x, first.x / 2, 0.06);
    EXPECT_NEAR(between.y, first.x / 2, 0.06);
    // This passes 4 s, where the first song ends, so only the voice of its successor is left.
    Pass(0.6);
    EXPECT_EQ(Mixer::Instance().Playing().size(), 1u);

    music.FadeToVolume(0.2f, 0.5f);
    Pass(0.5);
    EXPECT_NEAR(Listen().y, first.x / 5, 0.02);
    music.Play("unknown");
    EXPECT_EQ(music.CurrentSong(), "right");
    music.Stop();
    // The second song would still sound here, as it began at about 3 s and lasts 4 s, so the
    // silence comes from Stop.
    Pass(1);
    EXPECT_EQ(music.CurrentSong(), "");
    EXPECT_LT(Listen().y, 0.001f);
}

}  // namespace
