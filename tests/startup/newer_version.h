// A built game, and its next version on a data host, with one more object in the first scene.
#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>

#include "engine/files.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"
#include "framework/assets/checksum.h"
#include "framework/storage/gzip.h"

// Prepares everything in the constructor, so a derived fixture can already change the files on the
// host. The game itself isn't started here.
struct NewerVersion : testing::Test {
    NewerVersion() {
        namespace fs = std::filesystem;
        // The packed content lies beside the test program. It is copied because the tests change
        // files in it.
        fs::copy(fs::read_symlink("/proc/self/exe").parent_path() / "content", folder.path / "readonly",
                 fs::copy_options::recursive);
        const std::string path = folder.path;
        // Unpacking the bundles in the test folder restores the Assets tree, from which the next
        // version is packed after the scene has changed.
        Run(fmt::format("cd {} && for bundle in readonly/Bundles/*.bundle; do cmake -E tar xf $bundle; done", path));
        const auto login = folder.path / "Assets/InnerResources/Scenes/Login.scene";
        WriteFile(login, *ReadFile(login) + "\nobject \"News\" { }\n");
        // The path of the tool is relative, so the tests must run from the folder that contains
        // tools.
        Run(fmt::format("tools/pack_content {0}/newer {0}/Assets=Assets --version 2 --host {0}/host --app-version 1",
                        path));
        // Requests for version files aren't counted, since even a start without an update may ask
        // for them. The server calls this from its own threads, hence the atomic counter.
        server.set_logger([this](const httplib::Request& request, const httplib::Response&) {
            if (!request.path.ends_with(".version")) ++downloads;
        });
        server.set_mount_point("/", folder.path / "host");
        server.Start();
        folder.Use();
    }

    // Damages a packed manifest on the data host, and adjusts its version file.
    static void ReleaseWithout(const std::string& manifest, const std::string& asset,
                               const std::filesystem::path& file) {
        std::string text = GZipDecompress(*ReadFile(file));
        // Renames the asset without changing the length of the text: /Local.bytes becomes
        // /_ocal.bytes. The manifest must contain the name, otherwise replace throws.
        text.replace(text.find("/" + asset), 2, "/_");
        WriteFile(file, GZipCompress(text));
        // The checksum covers the unpacked text. It must match, or the client would reject the
        // manifest as damaged and not get as far as missing the asset.
        WriteFile(file.parent_path() / (manifest + ".version"),
                  fmt::format(R"({{"version": 2, "crc": {}}})", ComputeCRC32OfBytes(text)));
    }
    // The account server's answer to a version check.
    std::string VersionAnswer() const {
        return fmt::format(R"({{"code": 2000, "msg": "", "data": {{
            "static_res_url": {{"static_url": "{}/"}},
            "channel_conf": {{"app_min_version": "1", "data_version": "2", "res_version": "2", "script_version": "2"}}}}}})",
                           server.url);
    }
    // A failed command is reported with its text, but doesn't end the test.
    static void Run(const std::string& command) { EXPECT_EQ(std::system(command.c_str()), 0) << command; }

    TestFolder folder;
    TestServer server;
    std::atomic<int> downloads = 0;
};
