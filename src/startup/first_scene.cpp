#include "startup/first_scene.h"

#include "battle/battle_table.h"
#include "battle/presentation/presentation_table.h"
#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/audio/audio_table.h"
#include "engine/folders.h"
#include "engine/motion/motion_table.h"
#include "engine/physics/physics_table.h"
#include "engine/render/render_table.h"
#include "engine/scene/prefab.h"
#include "engine/scene/scenes.h"
#include "framework/assets/game_setting.h"
#include "framework/framework_table.h"
#include "platform/outside_setting.h"
#include "scenes/scene_table.h"
#include "startup/launcher.h"
#include "startup/sdk_initializer.h"
#include "startup/startup.h"
#include "ui/ui_tables.h"

namespace {

void AddAssetTypes() {
    AddTextAssetLoaders();
    Assets::Instance().AddLoader(".bytes", LoadBytesAsset);
    AddAudioComponents();
    AddRenderComponents();
    AddMotionComponents();
    AddPhysicsComponents();
    AddBattleRecords();
    AddBattlePresentationComponents();
    AddFrameworkComponents();
    AddSceneComponents();
    AddUITypes();

    auto& types = TextTypes::Instance();
    types.AddComponent<BDLauncher>("BDLauncher");
    types.AddComponent<SDKInitializer>("SDKInitializer");
    types.AddComponent<Startup>("Startup");
    types.AddRecord<OutsideSetting>("OutsideSetting");
    types.AddRecord<GameSettingAsset>("GameSettingAsset");
}

}  // namespace

void OpenResources() {
    AddAssetTypes();
    Assets::Instance().Open(std::make_shared<FolderSource>(Folders::Instance().readOnly / "Resources/", "Resources/"));
}

void LoadFirstScene() {
    OpenResources();
    Scenes::Instance().LoadAsync("Resources/Startup.scene", LoadSceneMode::Single);
}
