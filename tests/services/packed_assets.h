// The packed content without the rest of the game, on a device that is new.
#pragma once

#include <gtest/gtest.h>

#include "engine/audio/audio_table.h"
#include "engine/frame.h"
#include "engine/scene/prefab.h"
#include "engine/test_folder.h"
#include "framework/assets/version_update.h"
#include "framework/framework_table.h"

struct PackedAssetsTest : testing::Test {
    PackedAssetsTest() { Start(); }

    void Start() const {  // also anew, on the same device
        DestroySingletons();
        folder.Use();
        Folders::Instance().readOnly = Folders().readOnly;
        AddTextAssetLoaders();
        AddAudioComponents();
        AddFrameworkComponents();
        InitializeVersions();
    }

    static void Pass(double seconds = 0.3) {
        for (long frame = std::lrint(seconds * 50); frame > 0; --frame) Frame::Instance().Step(0.02);
    }

    TestFolder folder;
};
