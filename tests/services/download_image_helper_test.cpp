/*
 * Checks how pictures are downloaded, kept and requested by language, against a local web server.
 * Load starts a request and steps frames until the callback reports a width, while the server
 * notes each path it is asked for. A path that is absent from these notes therefore shows that a
 * kept copy was used. The width tells which picture arrived: 3 for the plain PNG, 5 for the one
 * inside a zip bundle.
 */
#include "services/operator_data/download_image_helper.h"

#include <gtest/gtest.h>
#include <zip.h>

#include "base/log_watch.h"
#include "base/step_until.h"
#include "config/localization_manager.h"
#include "engine/files.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"

namespace {

std::string Png(int width) { return Image(width, 1, Pixel(255, 0, 0)).ToPng(); }

class DownloadImageHelperTest : public testing::Test {
protected:
    DownloadImageHelperTest() {
        // The path excludes the query, so img_lang never appears in the notes, only its effect on
        // the path.
        server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
            asked += request.path + " ";
            if (request.path == "/flag.png") response.set_content(Png(3), "image/png");
            else if (request.path.ends_with("_linux")) response.set_content(Bundle(), "application/zip");
            else if (request.path == "/broken.png") response.set_content("nonsense", "image/png");
            else response.status = 404;
        });
        server.Start();
    }

    static std::string Bundle() {
        const std::string name = std::tmpnam(nullptr), picture = Png(5);
        zip* archive = zip_open(name.c_str(), ZIP_CREATE, nullptr);
        // The archive does not copy the picture, because the last argument of zip_source_buffer is
        // 0. The string must live until zip_close, which does the writing.
        zip_file_add(archive, "any.png", zip_source_buffer(archive, picture.data(), picture.size(), 0), 0);
        zip_close(archive);
        const std::string bytes = ReadFile(name).value();
        std::filesystem::remove(name);
        return bytes;
    }

    // Returns the image's width, or 0 if there is none.
    int Load(const std::string& path) {
        // -1 means that no answer has come yet, which keeps it apart from 0 for an answer without
        // an image.
        int width = -1;
        DownloadImageHelper::Instance().LoadFromCacheOrDownload(
            server.url + path,
            Unguarded([&](const std::shared_ptr<Image>& image) { width = image ? image->Width() : 0; }));
        StepUntil([&] { return width >= 0; }, [] { Frame::Instance().Step(0.01); });
        return width;
    }

    const TestFolder folder;
    std::string asked;
    // Declared last and so destroyed first, while the string that its handler appends to still
    // exists.
    TestServer server;
};

TEST_F(DownloadImageHelperTest, AValidPictureIsRequestedOnce) {
    ExpectError("neither a PNG");
    ExpectError("/broken.png");
    EXPECT_EQ(Load("/flag.png"), 3);
    EXPECT_EQ(Load("/flag.png"), 3);
    // This forgets only the pictures in memory. The copy on disk remains and serves the third load
    // without a request.
    DownloadImageHelper::Instance().ClearCache();
    EXPECT_EQ(Load("/flag.png"), 3);
    EXPECT_EQ(asked, "/flag.png ");
    EXPECT_EQ(Load("/missing.png"), 0);
    EXPECT_EQ(Load("/broken.png"), 0);
    // A reply that is no picture is not kept, so asking again leads to a second request.
    EXPECT_EQ(Load("/broken.png"), 0);
    EXPECT_EQ(asked, "/flag.png /missing.png /broken.png /broken.png ");
}

TEST_F(DownloadImageHelperTest, ADamagedCopyIsDownloadedAgain) {
    ExpectError("a PNG picture that cannot be read");
    ExpectError("neither a PNG");
    Load("/flag.png");
    // Taking the first entry works because the one load so far has left a single file here.
    const auto copy = *std::filesystem::directory_iterator(Folders::Instance().writable);
    const std::string sound = *ReadFile(copy), half = sound.substr(0, sound.size() / 2);
    std::string changed = sound;
    // One flipped bit leaves the length and the header intact, so the damage shows only when the
    // picture is decoded.
    changed[sound.size() - 20] ^= 1;  // in the pixels
    for (const std::string& damaged : {std::string(), half, changed}) {
        WriteFile(copy, damaged);
        // Without this the picture would come from memory and the damaged file would not be read.
        DownloadImageHelper::Instance().ClearCache();
        EXPECT_EQ(Load("/flag.png"), 3);
        EXPECT_EQ(*ReadFile(copy), sound);
    }
}

TEST_F(DownloadImageHelperTest, PicturesAreRequestedInThePlayersLanguage) {
    LocalizationManager::Instance().CurrentLanguage = E_LANGUAGE::DE;
    EXPECT_EQ(Load("/a_png?img_lang=English,German"), 5);
    EXPECT_EQ(Load("/b_png?img_lang=english"), 5);
    EXPECT_EQ(Load("/c_v1_png"), 5);
    // German is added only where img_lang lists it, as for a but not for b. A path that already
    // has v1, as c does, does not get it twice.
    EXPECT_EQ(asked, "/a_v1_german_png_linux /b_v1_png_linux /c_v1_png_linux ");
}

}  // namespace
