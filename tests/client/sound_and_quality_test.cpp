// Sound and quality, tested with the whole client.
#include "engine/audio/audio_output.h"
#include "engine/audio/music.h"
#include "engine/render/camera.h"
#include "engine/render/render_settings.h"
#include "game_fixture.h"
#include "platform/system_information.h"
#include "protocol/operator_data/language_and_device_config.pb.h"
#include "sandbox/data_host.h"
#include "sandbox/sandbox.h"
#include "scenes/lobby_camera_controller.h"
#include "services/audio/audio_manager.h"
#include "services/settings/quality_setting_manager.h"
#include "services/settings/system_config_manager.h"

using SoundAndQuality = ClientTest;

TEST_F(SoundAndQuality, ButtonsClickAndThePortHasItsMusic) {
    Mixer::Instance().SetOutput(AudioOutput::Recording());
    const std::vector<int16_t>& heard = Mixer::Instance().Output()->Recorded();
    const auto peakWhile = [&](const std::string& script) {
        const size_t first = heard.size();
        Do(script);
        return *std::max_element(heard.begin() + static_cast<ptrdiff_t>(first), heard.end());
    };
    Do("see LoginStart \n wait 1");
    EXPECT_EQ(Music::Instance().CurrentSong(), "LoginBgm");
    AudioManager::Instance().ChangeMusicVolume(0);
    Do("wait 0.5");
    EXPECT_LT(peakWhile("wait 0.5"), 10);
    EXPECT_GT(peakWhile("tap LoginStart \n wait 0.2"), 1500);

    AudioManager::Instance().ChangeMusicVolume(1);
    Do("scene Port \n wait 2");
    EXPECT_EQ(Music::Instance().CurrentSong(), "lobby_01");
    EXPECT_GT(peakWhile("wait 2"), 3000);
    for (const char* name :
         {"open_menu03", "show_ship_card01", "show_ship_card02", "reward", "ship_upgrade", "forge_crafting_pop01",
          "forge_crafting_pop02", "forge_crafting_open", "crew_upgrade", "crew_success", "crew_failed"})
        EXPECT_TRUE(AudioManager::Instance().GetAudioClip(name)) << name;
}

TEST_F(SoundAndQuality, ThePublishedDeviceListSetsTheQualityTierAtLogin) {
    protocol::DeviceConfItems list;
    protocol::DeviceConfItem& device = *list.add_items();
    device.set_ram(static_cast<uint32_t>(SystemInformation::Instance().MemSize()));
    device.set_performance(4);
    sandbox.dataHost.Publish("device_conf_ver", "device_conf_list_{}.data", "3000000000", list);
    QualitySettingManager& tiers = QualitySettingManager::Instance();

    Do("see LoginStart");
    EXPECT_EQ(RenderSettings::Instance().quality.renderScale, 0.85f);
    Do("tap LoginStart \n scene Port");
    EXPECT_EQ(RenderSettings::Instance().quality.shadowCascades, 4);
    const Camera& camera = *LobbyCameraController::Instance()->MainCamera();
    EXPECT_TRUE(camera.postProcessing);

    // The player's own choice is kept until the list changes.
    tiers.ChangeQualitySetting(QualityTypeEnum::Medium, false);
    EXPECT_FALSE(camera.postProcessing);
    SystemConfigManager::Instance().OnPlayerLogin();
    EXPECT_EQ(tiers.CurrentQualityType(), QualityTypeEnum::Medium);
}
