/*
 * Ties the names used in content to the C++ types of the framework. Records and components go to
 * TextTypes, while signal emitters go to SignalTypes. The call has to come before content that
 * uses these names is read.
 */
#include "framework/framework_table.h"

#include "engine/scene/prefab.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/assets/audio_clip_wrapper.h"
#include "framework/authoring/mesh_font_generator_setting.h"
#include "framework/device/orientation_adjust.h"
#include "framework/fonts_config.h"
#include "framework/product_setting.h"
#include "framework/quality/post_process_quality_control.h"
#include "framework/quality/quality_config.h"
#include "framework/scene/destroy_on_start.h"
#include "framework/scene/lod_settings.h"
#include "framework/scene/rendering_config.h"
#include "framework/scene/scene_game_object_active.h"
#include "framework/scene/static_batch_helper.h"
#include "framework/scene/timeline_signals.h"

// The compiler checks the class in the angle brackets but not the text beside it. When a class is
// renamed, the text has to stay as it is unless the content that holds the old name changes too.
void AddFrameworkComponents() {
    TextTypes& types = TextTypes::Instance();
    types.AddRecord<AudioClipWrapper>("AudioClipWrapper");
    types.AddRecord<FontAsset>("FontAsset");
    types.AddRecord<LodSettings>("LodSettings");
    types.AddRecord<MeshFontGeneratorSetting>("MeshFontGeneratorSetting");
    types.AddRecord<ProductSetting>("ProductSetting");
    types.AddRecord<QualityConfigListAsset>("QualityConfigListAsset");
    types.AddRecord<QualitySettingConfigAsset>("QualitySettingConfigAsset");
    types.AddRecord<UIFontsConfigAssets>("UIFontsConfigAssets");

    // Emitters have a registry of their own, but the receivers are components and are added to
    // TextTypes below. Each emitter here has a receiver with the same ending, such as
    // SignalEmitterWithInt and SignalReceiverWithInt, so a new kind of signal needs an entry in
    // both lists.
    SignalTypes& signals = SignalTypes::Instance();
    signals.Add<SignalEmitterForGunShoot>("SignalEmitterForGunShoot");
    signals.Add<SignalEmitterForReceivedShip>("SignalEmitterForReceivedShip");
    signals.Add<SignalEmitterForRotateGun>("SignalEmitterForRotateGun");
    signals.Add<SignalEmitterWithFloat>("SignalEmitterWithFloat");
    signals.Add<SignalEmitterWithInt>("SignalEmitterWithInt");
    signals.Add<SignalEmitterWithString>("SignalEmitterWithString");

    // These are added with AddComponent because they sit on scene objects, unlike the records
    // above, which are added with AddRecord.
    types.AddComponent<AssetLoaderSingleton>("AssetLoaderSingleton");
    types.AddComponent<DestroyOnStart>("DestroyOnStart");
    types.AddComponent<OrientationAdjust>("OrientationAdjust");
    types.AddComponent<PostProcessQualityControl>("PostProcessQualityControl");
    types.AddComponent<LightmapConfig>("LightmapConfig");
    types.AddComponent<RenderingConfig>("RenderingConfig");
    types.AddComponent<SceneGameObjectActive>("SceneGameObjectActive");
    types.AddComponent<SceneGameObjectDisable>("SceneGameObjectDisable");
    types.AddComponent<SignalReceiverForGunShoot>("SignalReceiverForGunShoot");
    types.AddComponent<SignalReceiverForReceivedShip>("SignalReceiverForReceivedShip");
    types.AddComponent<SignalReceiverForRotateGun>("SignalReceiverForRotateGun");
    types.AddComponent<SignalReceiverWithFloat>("SignalReceiverWithFloat");
    types.AddComponent<SignalReceiverWithInt>("SignalReceiverWithInt");
    types.AddComponent<SignalReceiverWithString>("SignalReceiverWithString");
    types.AddComponent<StaticBatchHelper>("StaticBatchHelper");
}
