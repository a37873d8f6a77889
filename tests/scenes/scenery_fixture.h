// A small scene defined by texts, with all components and assets of the game.
#pragma once

#include "base/log_watch.h"
#include "engine/box_collider.h"
#include "engine/drawn_scene.h"
#include "engine/round_colliders.h"

struct SceneryTest : DrawnScene {
    SceneryTest() {
        Assets::Instance().Open(std::make_shared<FolderSource>("content/assets/", "Assets/InnerResources/"));
        Assets::Instance().Open(std::make_shared<FolderSource>("content/resources/", "Resources/"));
    }

    // Looks along z. At a distance of ten, one unit is eight pixels wide.
    SceneObject& MakeCamera() {
        return Make(
            R"(object "Eye" { position = (0, 0, -10), tag = "MainCamera", Camera { clear = SolidColor, fieldOfView = 43.6 } })");
    }

    static void Step(double seconds = 0.1, int frames = 1) { TextScene::Step(seconds, frames); }
    const Image& Draw() {  // draws the next frame
        Step();
        return DrawnScene::Draw();
    }
    Pixel DrawnAt(int x) { return Draw().At(kSize / 2 + x * 8, kSize / 2); }
};
