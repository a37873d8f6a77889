/*
 * Checks how packed files reach a place where they can be read. A raw asset comes from the
 * installed bundles or from the data host, and is then read from its saved bundle. The last test
 * copies single files out of an archive or a folder.
 */
#include "spare/tools/raw_asset.h"

#include <zip.h>

#include "framework/assets/packed_content.h"
#include "spare/tools/packaged_file.h"

// Packs the old text as the installed version 1 and the new text as version 2. The text must
// change between the two calls of Pack, and the game starts with version 1.
struct RawAssets : PackedContent {
    RawAssets() {
        Write("Texts/News.txt", "old");
        Pack(1, "readonly");
        Write("Texts/News.txt", "new");
        Pack(2, "newer");
        StartHost();
        Launch();
    }

    // Returns the text from the loaded bundle.
    std::string Load() {
        const auto asset = RawAsset::LoadAsync("Assets/InnerResources/Texts/News.txt");
        Finish(asset);
        if (!asset->IsOk()) return asset->error;
        EXPECT_EQ(asset->savePath.parent_path(), folder.path / "writable/Bundles");
        // A bundle without the entry gives an empty text, which fails the comparison in the
        // calling test.
        return BundleFile(asset->savePath).Read(asset->name).value_or("");
    }
};

TEST_F(RawAssets, AnUpdateReplacesTheCachedFile) {
    EXPECT_EQ(Load(), "old");
    const auto update = std::make_shared<UpdateVersions>(std::vector<std::string>{"Res"});
    update->Start();
    Finish(update);
    // The finished update has only fetched the new version; this call puts it into effect, so that
    // the next load finds the new bundle.
    update->Override();
    EXPECT_EQ(Load(), "new");
    server.stop();
    EXPECT_EQ(Load(), "new");  // already downloaded

    const auto unknown = RawAsset::LoadAsync("Assets/Nothing.txt");
    Finish(unknown);
    EXPECT_EQ(unknown->error, "File not found.");
}

TEST_F(RawAssets, CanBePartOfALargerFile) {
    const auto info = Versions::Instance().GetBundle("Assets/InnerResources/Texts/News.txt");
    const auto bundles = folder.path / "readonly/Bundles";
    // The text in front is 6 bytes long, hence the offset of 6 in the settings below. Bytes behind
    // the bundle must not disturb its reading either.
    WriteFile(bundles / "data.bin", "before" + *ReadFile(bundles / info->nameWithAppendHash) + "behind");
    WriteFile(folder.path / "readonly/Resources/PlayerSettings.json",
              R"({"binaryMode": true, "manifests": ["Res"], "assets": [{"name": ")" + info->nameWithAppendHash +
                  R"(", "offset": 6}]})");
    // A second launch is needed to take in the settings written just now.
    Launch();
    EXPECT_EQ(TextOf("Texts/News.txt"), "old");
    EXPECT_EQ(Load(), "old");
}

TEST(PackagedFile, IsCopiedOnceAlsoFromAnArchive) {
    const TestFolder folder;
    const std::string archive = folder.path / "game.APK";
    zip_t* zip = zip_open(archive.c_str(), ZIP_CREATE, nullptr);
    zip_file_add(zip, "assets/Local.bytes", zip_source_buffer(zip, "packed", 6, 0), 0);
    // libzip writes the archive when it is closed, so this must come before the first copy.
    zip_close(zip);

    const auto copy = [&](const std::string& from, const std::string& to) {
        CopyFileReadOnlyTo(from, folder.path / to);
        return ReadFile(folder.path / to).value_or("nothing");
    };
    // Both notations of a path inside an archive work, with or without the prefix and the slash,
    // and the upper-case extension is accepted.
    EXPECT_EQ(copy("jar:file://" + archive + "!/assets/Local.bytes", "Sql/one"), "packed");
    EXPECT_EQ(copy(archive + "!assets/Local.bytes", "Sql/two"), "packed");
    EXPECT_EQ(copy(archive + "!assets/Other.bytes", "Sql/three"), "nothing");
    EXPECT_EQ(copy(folder.path / "Sql/one", "four"), "packed");
    WriteFile(folder.path / "four", "changed");
    // An existing target is left as it is, so a changed copy survives a second call.
    EXPECT_EQ(copy(folder.path / "Sql/one", "four"), "changed");
    EXPECT_THROW(copy(folder.path / "missing", "five"), std::runtime_error);
    EXPECT_THROW(copy(folder.path / "missing.zip!one", "five"), std::runtime_error);
}
