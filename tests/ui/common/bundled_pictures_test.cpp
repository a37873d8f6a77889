#include "ui/common/bundled_pictures.h"

#include "base/log_watch.h"
#include "base/step_until.h"
#include "engine/test_server.h"
#include "framework/assets/versions.h"
#include "game_fixture.h"

using BundledPictures = GameTest;

TEST_F(BundledPictures, AreLoadedFromTheGameOrTheImageServer) {
    ExpectError("There is no picture news/regatta.png");
    TestServer server;
    const auto png = std::make_shared<Image>(30, 20)->ToPng();
    server.Get("/news/regatta.png",
               [&](const httplib::Request&, httplib::Response& response) { response.set_content(png, "image/png"); });
    server.Start();
    const auto widthOf = [&](const std::string& url) {
        std::optional<int> width;
        LoadBundledPicture(url,
                           Unguarded([&](const std::shared_ptr<Image>& image) { width = image ? image->Width() : 0; }));
        EXPECT_TRUE(StepUntil([&] { return width.has_value(); }, [] { Step(0.02); }));
        return width.value();
    };
    Versions::Instance().ImagesURL.clear();
    EXPECT_EQ(widthOf("news/regatta.png"), 0);
    Versions::Instance().ImagesURL = server.url + "/";
    EXPECT_EQ(widthOf("news/regatta.png"), 30);
    EXPECT_EQ(widthOf("news/missing.png"), 0);
    EXPECT_GT(widthOf("Assets/InnerResources/Textures/SceneLoading/loading_0"), 30);
}
