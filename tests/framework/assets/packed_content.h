// Test content packed like a build: built-in files, and newer ones on a data host.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>

#include "base/step_until.h"
#include "engine/asset_types.h"
#include "engine/files.h"
#include "engine/frame.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "framework/assets/bundled_asset.h"
#include "framework/assets/download.h"
#include "framework/assets/version_update.h"
#include "framework/assets/versions.h"

// A test writes source files, packs them and launches, in this order. Pack can be called again
// with a higher version to put newer content on the host, which StartHost serves.
struct PackedContent : testing::Test {
    // Keeps tests with failing downloads short, as they go through many retries.
    PackedContent() { Download::retryDelay = std::chrono::milliseconds(1); }

    void Write(const std::string& path, const std::string& text) const {
        WriteFile(folder.path / "source" / path, text);
    }

    void Pack(int version, const std::string& output) const {
        const auto path = folder.path.string();
        // Files below source are packed under Assets/InnerResources, so Write("Texts/A.txt") is
        // later loaded as "Assets/InnerResources/Texts/A.txt".
        const auto command = fmt::format(
            "tools/pack_content {}/{} {}/source=Assets/InnerResources --version {} --host {}/host --app-version 7",
            path, output, path, version, path);
        ASSERT_EQ(std::system(command.c_str()), 0);
    }

    void StartHost() {
        server.set_mount_point("/", folder.path / "host");
        server.Start();
        folder.Use();
    }

    // Starts the game up to the installed manifests.
    void Launch() {
        // Clears what an earlier launch left, so a test can launch again. The loader for .txt
        // files has to be added after this, or it would be lost.
        DestroySingletons();
        folder.Use();
        AddAssetTypes();
        Assets::Instance().AddLoader(".txt", LoadBytesAsset);
        InitializeVersions();
        Versions::Instance().DownloadURL = server.url + "/";
        // Matches the --app-version that Pack passes to the tool.
        Versions::Instance().CurrentAppVersion = 7;
    }

    template <class T>
    void Finish(const std::shared_ptr<T>& operation) {
        // Runs frames of a millisecond until the operation is done. It says nothing about success,
        // which callers check themselves.
        EXPECT_TRUE(StepUntil([&] { return operation->IsDone(); }, [] { Frame::Instance().Step(0.001); }));
    }

    static std::string TextOf(const std::string& path) {
        const auto loaded = BundledAsset::Load("Assets/InnerResources/" + path);
        // A failed load and an asset of another type both give an empty text, the same as an empty
        // file.
        const auto* text = loaded ? loaded->Get<BytesAsset>() : nullptr;
        return text ? text->bytes : "";
    }

    // Declared before the server, so the server is destroyed first and its folder exists as long
    // as it does.
    TestFolder folder;
    TestServer server;
};
