// The packed content without the rest of the game, on a new device.
#pragma once

#include <gtest/gtest.h>

#include "engine/asset_types.h"
#include "engine/frame.h"
#include "engine/test_folder.h"
#include "framework/assets/version_update.h"

struct PackedAssetsTest : testing::Test {
    PackedAssetsTest() { Start(); }

    void Start() const {  // can be repeated, on the same device
        DestroySingletons();
        folder.Use();
        Folders::Instance().readOnly = Folders().readOnly;
        AddAssetTypes();
        InitializeVersions();
    }

    static void Pass(double seconds = 0.3) {
        for (long frame = std::lrint(seconds * 50); frame > 0; --frame) Frame::Instance().Step(0.02);
    }

    TestFolder folder;
};
