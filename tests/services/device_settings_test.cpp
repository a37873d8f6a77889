// The device's settings file and the quality tiers.
#include "base/log_watch.h"
#include "engine/application.h"
#include "engine/files.h"
#include "engine/render/camera.h"
#include "framework/quality/post_process_quality_control.h"
#include "framework/quality/quality_setting_interface.h"
#include "services/audio/audio_manager.h"
#include "services/packed_assets.h"
#include "services/settings/quality_setting_manager.h"
#include "services/settings/system_config_manager.h"

namespace {

// A test may call Launch several times, and the settings file then carries state from one run to
// the next, as on a real device.
struct DeviceSettings : PackedAssetsTest {
    std::filesystem::path File() const { return folder.path / "writable/local_system_config.bin"; }

    // Simulates a device whose automatic tier is Low.
    SystemConfigManager& Launch(const std::optional<std::string>& saved = std::nullopt, double seconds = 0.3) {
        Start();
        // Without a text the file stays as the last run left it. An empty string is something
        // else: it writes an empty file.
        if (saved) WriteFile(File(), *saved);
        // This comes before Init so that automatic quality already finds the Low tier, which the
        // expected 0.85 and 30 below depend on.
        Tiers().tierOfUnlistedDevice = QualityTypeEnum::Low;
        SystemConfigManager::Instance().Init();
        Pass(seconds);
        return SystemConfigManager::Instance();
    }
    static QualitySettingManager& Tiers() { return QualitySettingManager::Instance(); }
    static RenderQuality& Quality() { return RenderSettings::Instance().quality; }
};

TEST_F(DeviceSettings, AMissingEmptyOrDamagedFileGivesTheDefaultsAndIsReplaced) {
    // The comparison is by exact text, so the order of the fields, the form 1.0 and the null
    // sections are all part of what is tested.
    const std::string defaults =
        R"({"AudioSetting":{"MusicVolume":1.0,"SfxVolume":1.0},"FrameSetting":{"IsAutoFrame":true,"FrameType":0},)"
        R"("QualitySetting":{"IsAutoQuality":true,"AutoQualityVersion":0,"QualityType":0,"ShadowQualityType":0},)"
        R"("NotificationSetting":null,"AppRateSetting":null})";
    Launch();
    EXPECT_EQ(ReadFile(File()), defaults);
    // A null section or an unknown key is no damage. The section gets its defaults and the key is
    // gone from the rewritten file.
    Launch(R"({"AudioSetting": null, "Unknown": 3})");
    EXPECT_EQ(ReadFile(File()), defaults);
    // The lowest 32-bit integer is still a readable version, so the file is accepted and its false
    // for IsAutoFrame survives.
    const char* highVersion =
        R"({"FrameSetting": {"IsAutoFrame": false}, "QualitySetting": {"AutoQualityVersion": -2147483648}})";
    EXPECT_FALSE(Launch(highVersion).FrameSetting().IsAutoFrame);

    ExpectError("SystemConfigSaveData load failed! ");
    // In turn: no text, text that is cut off, an array instead of an object, a word where a number
    // belongs, and a number too large for its field. Each overwrites the good file of the round
    // before, so finding the defaults again shows that it was replaced.
    for (const char* damaged :
         {"", R"({"AudioSetting": {"Music)", "[1]", R"({"QualitySetting": {"QualityType": "Ultra"}})",
          R"({"QualitySetting": {"QualityType": 1e99}})"}) {
        Launch(damaged);
        EXPECT_EQ(ReadFile(File()), defaults) << damaged;
        EXPECT_EQ(Quality().renderScale, 0.85f);
        EXPECT_EQ(FrameRate::Instance().target, 30);
    }
    EXPECT_EQ(TimesLogged("load failed"), 5);
}

// Volumes are clamped to 0 to 1, so 9 becomes 1 and -1 becomes 0. An illegal frame type is not
// moved to the nearest legal one but switches automatic frame rate back on, although the file says
// false.
TEST_F(DeviceSettings, ValuesThatCannotBeAreBroughtWithinTheirRange) {
    ExpectError("FrameType 7 is illegal!");
    SystemConfigManager& settings = Launch(R"({"AudioSetting": {"MusicVolume": 9, "SfxVolume": -1},
        "FrameSetting": {"IsAutoFrame": false, "FrameType": 7}, "QualitySetting": {"QualityType": 9}})");
    EXPECT_EQ(settings.AudioSetting()->MusicVolume, 1);
    EXPECT_EQ(settings.AudioSetting()->SfxVolume, 0);
    EXPECT_TRUE(settings.FrameSetting().IsAutoFrame);
    EXPECT_EQ(FrameRate::Instance().target, 30);
    EXPECT_EQ(Tiers().CurrentQualityType(), QualityTypeEnum::Low);
}

TEST_F(DeviceSettings, WhatThePlayerChoseIsThereInTheNextRun) {
    SystemConfigManager& first = Launch();
    AudioManager::Instance().ChangeMusicVolume(0.25f);
    first.ChangeFrame(FrameTypeEnum::FPS60);
    Tiers().ChangeQualitySetting(QualityTypeEnum::Extreme, false);
    // The same question is answered with true after the next launch, when the tier comes from the
    // file.
    EXPECT_FALSE(Tiers().ShouldUsePostProcess(QualityTypeEnum::Count));
    first.SaveSystemConfigToSaveData();

    // This saves before the tiers have loaded.
    EXPECT_EQ(Launch(std::nullopt, 0).AppRateSetting().TenDrawsTime, -1);
    // The launch before this one ended after 0 seconds, so these values also show that its early
    // save did not overwrite the player's tier and frame rate.
    SystemConfigManager& next = Launch();
    EXPECT_EQ(next.AudioSetting()->MusicVolume, 0.25f);
    EXPECT_EQ(FrameRate::Instance().target, 60);
    EXPECT_EQ(Quality().shadowCascades, 4);
    EXPECT_TRUE(Tiers().ShouldUsePostProcess(QualityTypeEnum::Count));

    ExpectError("SystemConfigSaveData save failed! ");
    const auto before = ReadFile(File());
    LeaveNoRoomFor(File());
    // The volume has to change first. Otherwise a successful save could write the same text and
    // the comparison would prove nothing.
    AudioManager::Instance().ChangeSfxVolume(0);
    next.SaveSystemConfigToSaveData();
    EXPECT_EQ(ReadFile(File()), before);
}

// The lower bounds 12000, 15000 and 18000 belong to the higher tier. Even 99999 gives Ultra, not
// Extreme.
TEST_F(DeviceSettings, TheProcessorsScoreChoosesATier) {
    for (const auto& [score, tier] : {std::pair(11999, "Low"),
                                      {12000, "Medium"},
                                      {14999, "Medium"},
                                      {15000, "High"},
                                      {17999, "High"},
                                      {18000, "Ultra"},
                                      {99999, "Ultra"}})
        EXPECT_EQ(EnumName(QualitySettingManager::TierOfProcessor(score)), tier) << score;
}

TEST_F(DeviceSettings, ATierSwitchesEffectsAndShadows) {
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Battle);  // too early to do anything
    Launch();
    SceneObject& effects = SceneObject::Create("Effects");
    effects.AddComponent<EffectVolume>();
    effects.AddComponent<PostProcessQualityControl>();
    EXPECT_FALSE(EffectVolume::InForce());

    int changes = 0;
    const Tracked listener;
    QualitySettingInterface::AddOnQualityChangedListener(&listener, [&] { ++changes; });
    // The first call changes the tier, the second asks for the tier already set and is ignored,
    // and the third is forced and notifies anyway, hence two changes.
    for (const bool force : {false, false, true}) Tiers().ChangeQualitySetting(QualityTypeEnum::Extreme, force);
    EXPECT_EQ(changes, 2);
    ASSERT_TRUE(EffectVolume::InForce());
    EXPECT_TRUE(EffectVolume::InForce()->bloom.active);

    QualitySettingInterface::SwitchShadowScenario(static_cast<ShadowQualityScenario>(7));  // like ShipExhibition
    EXPECT_EQ(Quality().shadowDistance, 80);
    // The flag is cleared before the switch that reads it. Battle then leaves the distance at 80
    // but still sets its own 3 cascades.
    QualitySettingInterface::CurrentQualityConfig()->BattleShadowQualityConfig.SetShadowDistance = false;
    QualitySettingInterface::SwitchShadowScenario(ShadowQualityScenario::Battle);
    EXPECT_EQ(Quality().shadowDistance, 80);
    EXPECT_EQ(Quality().shadowCascades, 3);
}

// The distance is the height divided by the sine of the angle at which the view's upper edge meets
// the ground, 30 degrees above the pitch. Pitch 60 gives 20 / sin 30 = 40 and pitch 40 gives 20 /
// sin 10 = 115.2. Pitch 31 would give over 1100 and is capped at 200, as are views whose upper
// edge never meets the ground.
TEST_F(DeviceSettings, ShadowsReachAsFarAsTheViewButNotToTheHorizon) {
    Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
    camera.Owner().SetPosition({0, 20, 0});
    for (const auto& [pitch, distance] :
         {std::pair(60, 40.0), {40, 115.2}, {31, 200}, {30, 200}, {10, 200}, {-40, 200}}) {
        camera.Owner().SetEulerAngles({pitch, 0, 0});
        QualitySettingInterface::SetShadowDistance(&camera);
        EXPECT_NEAR(QualitySettingInterface::GetCurrentShadowDistance(), distance, 0.05) << pitch;
    }
}

}  // namespace
