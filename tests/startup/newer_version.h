// The game as it was built, and on a data host its next version, which has one thing more in its first scene.
#pragma once

#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>

#include "engine/files.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"

struct NewerVersion : testing::Test {
    NewerVersion() {
        namespace fs = std::filesystem;
        fs::copy(fs::read_symlink("/proc/self/exe").parent_path() / "content", folder.path / "readonly",
                 fs::copy_options::recursive);
        fs::copy("content/assets", folder.path / "source", fs::copy_options::recursive);
        const auto login = folder.path / "source/Scenes/Login.scene";
        WriteFile(login, *ReadFile(login) + "\nobject \"News\" { }\n");
        const std::string path = folder.path, sql = "Assets/InnerResources/Sql/Local.bytes",
                          ui = "Assets/InnerResources/UI";
        const std::string command = fmt::format(
            "tools/pack_content {0}/newer {0}/source=Assets/InnerResources {0}/readonly/{1}={1} "
            "{0}/readonly/{2}={2} --version 2 --host {0}/host --app-version 1",
            path, sql, ui);
        EXPECT_EQ(std::system(command.c_str()), 0);
        server.set_logger([this](const httplib::Request& request, const httplib::Response&) {
            if (!request.path.ends_with(".version")) ++downloads;
        });
        server.set_mount_point("/", folder.path / "host");
        server.Start();
        folder.Use();
    }

    TestFolder folder;
    TestServer server;
    std::atomic<int> downloads = 0;
};
