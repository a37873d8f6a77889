// The windows of the game as the player has them: packed content, the stage, and the managers that drive them. A test
// opens windows, taps on them and steps frames; Shot saves what is seen as build/test/shots/<name>.png.
//
// UI_LANGUAGE=CHS build/test/ui_tests saves the pictures in Chinese, as <name>_chs.png. Checks of English words fail
// then.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "config/force_init_tables.h"
#include "config/localization_manager.h"
#include "config/record.h"
#include "config/system_config.h"
#include "engine/assets/assets.h"
#include "engine/draw/graphics_device.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/motion/motion_table.h"
#include "engine/render/camera.h"
#include "engine/render/render_table.h"
#include "engine/render/scene_renderer.h"
#include "engine/scene/prefab.h"
#include "engine/test_folder.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "engine/ui/theme.h"
#include "framework/assets/game_setting.h"
#include "framework/assets/version_update.h"
#include "framework/time_manager.h"
#include "ui/framework/ui_ab_package.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/framework/ui_window_manager.h"
#include "ui/ui_tables.h"

// Each test builds the game's state in the constructor and takes it down in the destructor, so
// that the next test starts afresh. The order in the constructor matters: loaders and types are
// registered before the content that needs them, and windows are added after the database and the
// language are set. The managers are updated from the frame event, so a requested window is looked
// for only after Step has run some frames.
struct UIGame : testing::Test {
    // Taken from a new Folders, not from the singleton, so a test that changes the singleton's
    // path leaves this one as it was.
    static inline const std::filesystem::path kPacked = Folders().readOnly;

    UIGame() {
        // The members, TestFolder among them, are constructed before this body runs, so this
        // assignment has the last word on the path.
        Folders::Instance().readOnly = kPacked;
        AddTextAssetLoaders();
        AddRenderComponents();
        AddMotionComponents();
        TextTypes::Instance().AddRecord<GameSettingAsset>("GameSettingAsset");
        Assets::Instance().Open(std::make_shared<FolderSource>(kPacked / "Resources/", "Resources/"));
        AddUITypes();
        InitializeVersions();
        ui::Stage::Instance().SetScreenSize(1920, 1080);
        ui::Theme::Instance().Load(
            ReadFile(Folders::Instance().readOnly / "Assets/InnerResources/UI/theme.xml").value());
        OpenConfigDatabase(kPacked / "Assets/InnerResources/Sql/Local.bytes");
        SystemConfig::Initialize();
        ForceInitTables(true);
        if (const char* language = std::getenv("UI_LANGUAGE"))
            LocalizationManager::Instance().CurrentLanguage = EnumValue<E_LANGUAGE>(language).value();
        AddWindows(UIWindowManager::Instance());
        UIWindowManager::Instance().Init();
        // Time goes first, so both managers work with the time of this frame and not of the last
        // one.
        Frame::Instance().OnUpdate.Add(&listener, [] {
            TimeManager::Instance().Update();
            UIWindowManager::Instance().Update();
            UIViewManager::Instance().Update();
        });
    }
    // This body runs before the members are destroyed, so folder and listener still exist while
    // the singletons go.
    ~UIGame() override { DestroySingletons(); }

    void Step(double seconds = 0.5) {
        // A started frame is run in full: 0.04 seconds make two frames, 0.03 make two as well, and
        // zero makes none.
        for (double left = seconds; left > 0; left -= 0.02) Frame::Instance().Step(0.02);
    }

    template <class Window>
    Window* Show(std::any data = {}) {
        UIWindowManager::Instance().ShowWindow<Window>(std::move(data));
        Step();
        // Null if the window was not made within the half second, which tests use to check for a
        // failed opening.
        return UIWindowManager::Instance().GetWindow<Window>();
    }

    // A finger on the middle of the object.
    void Tap(const ui::Object& object) {
        ui::Stage& stage = ui::Stage::Instance();
        // Found once, before the press, so the finger lifts where it came down even if the object
        // moves meanwhile. An object of 200 by 100 is touched at its own (100, 50).
        const Vector2 place = object.LocalToStage(object.Size() * 0.5f);
        stage.TouchBegin(0, place);
        Step(0.04);
        stage.TouchEnd(0, place);
        Step(0.04);
    }

    // A screen without a window, behind all windows, to put components on.
    ui::Component& Board() {
        if (mBoard) return *mBoard;
        UIABPackage::Instance().AddPackage("Common", {});
        Step(0.1);
        mBoard = ui::Make<ui::Component>();
        mBoard->SetSize(ui::Stage::Instance().Root().Size());
        auto* sea = ui::Make<ui::Graph>();
        sea->SetShape(ui::Shape::Rect, {0.08f, 0.16f, 0.25f, 1});
        sea->SetSize(mBoard->Size());
        mBoard->AddChild(sea);
        ui::Stage::Instance().Root().AddChildAt(mBoard, 0);
        return *mBoard;
    }

    void Shot(const std::string& name) {
        const auto device = GraphicsDevice::WithoutDisplay(1920, 1080);
        device->BeginFrame({0.25f, 0.42f, 0.58f, 1});
        // Without a camera the clear colour stays behind the windows.
        if (!Camera::All().empty()) SceneRenderer(*device).Draw();
        device->Draw(ui::Stage::Instance().Draw());
        device->EndFrame();
        const auto shots = Folders::Instance().readOnly.parent_path() / "shots";
        std::filesystem::create_directories(shots);
        const std::string language = LocalizationManager::Instance().CurrentLanguageStrLower();
        device->ReadFrame()->SavePng((shots / (name + (language == "en" ? "" : "_" + language) + ".png")).string());
    }

    TestFolder folder;
    Tracked listener;

private:
    // Turns empty when the component is destroyed, and Board then makes a new one.
    Ref<ui::Component> mBoard;
};
