/*
 * Sets up asset types and the UI toolkit before opening the resource folder, and loads the startup
 * scene only after that, since it lies in this folder.
 */
#include "startup/first_scene.h"

#include "engine/asset_types.h"
#include "engine/assets/assets.h"
#include "engine/folders.h"
#include "engine/scene/scenes.h"
#include "ui/set_up_toolkit.h"

void OpenResources() {
    AddAssetTypes();
    SetUpToolkit();
    Assets::Instance().Open(std::make_shared<FolderSource>(Folders::Instance().readOnly / "Resources/", "Resources/"));
}

void LoadFirstScene() {
    OpenResources();
    Scenes::Instance().LoadAsync("Resources/Startup.scene", LoadSceneMode::Single);
}
