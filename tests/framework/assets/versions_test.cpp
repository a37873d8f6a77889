/*
 * Checks how assets are resolved through the manifests to bundles, and bundles to local paths or
 * addresses. The fixture installs two small manifests whose entries overlap on purpose: a shared
 * asset, a clash of short names, a dependency cycle and an unknown id. The tests query the shared
 * Versions instance, then change its settings step by step, so the order of the checks within a
 * test matters.
 */
#include "framework/assets/versions.h"

#include <gtest/gtest.h>

#include "base/log_watch.h"
#include "engine/test_folder.h"

namespace {

struct VersionsTest : testing::Test {
    // Logging and the short-name rule are set before the manifests are installed, because the
    // clash over "gun" is found and logged while they are added.
    VersionsTest() {
        versions.Loggable = true;
        versions.customLoadPath = [](const std::string& path) { return path.substr(path.rfind('/') + 1); };
        // Bundles 2 and 3 need each other, 2 also needs 1, and no bundle has the id 9.
        versions.Override(Manifest::Parse("Data", R"({"version": 3, "bundles": [
            {"id": 1, "name": "one", "assets": ["A/ship"], "nameWithAppendHash": "one1", "dependencies": [2, 9]},
            {"id": 2, "name": "two", "assets": ["A/gun"], "nameWithAppendHash": "two1", "dependencies": [3, 1]},
            {"id": 3, "name": "three", "assets": ["B/gun"], "nameWithAppendHash": "three1", "dependencies": [2]}]})"));
        // Id 1 is used again here: ids count within one manifest.
        versions.Override(Manifest::Parse(
            "Res",
            R"({"version": 4, "bundles": [{"id": 1, "name": "other", "assets": ["A/ship"], "nameWithAppendHash": "other1"}]})"));
    }

    // Leaves a space after each name, so the expected texts end with one.
    static std::string Names(const std::vector<BundleInfo>& bundles) {
        std::string names;
        for (const auto& bundle : bundles) names += bundle->nameWithAppendHash + " ";
        return names;
    }

    TestFolder folder;
    Versions& versions = Versions::Instance();
};

}  // namespace

TEST_F(VersionsTest, FindsAllBundlesThatAnAssetNeeds) {
    EXPECT_EQ(Names(versions.GetBundles("A/ship")),
              "one1 two1 three1 ");  // with a cycle and an unknown dependency; the first manifest wins
    EXPECT_EQ(Names(versions.GetBundles("nothing")), "");
    EXPECT_EQ(versions.ManifestsVersion(), "3.4");
    // A/gun and B/gun both shorten to "gun"; the first one keeps the name.
    EXPECT_EQ(versions.GetActualPath("gun"), "A/gun");
    EXPECT_TRUE(WasLogged("gun already exist A/gun"));

    const std::vector<const Manifest*> all = versions.CompletedManifests();
    // An empty list of assets selects all bundles. Unlike GetBundles, this search takes matches
    // from each given manifest, so other1 appears too.
    EXPECT_EQ(Names(versions.GetBundlesWithAssets(all, {})), "one1 two1 three1 other1 ");
    EXPECT_EQ(Names(versions.GetBundlesWithAssets(all, {"A/ship", "A/gun"})), "one1 two1 three1 other1 ");
    // Bundles named here ship with the build and needn't be fetched. The walk still passes through
    // two1, or three1 would not be found.
    versions.Initialize({.assets = {{"two1"}, {"other1"}}});
    EXPECT_EQ(Names(versions.GetBundlesWithAssets(all, {"A/ship"})), "one1 three1 ");
    versions.OfflineMode = true;
    EXPECT_EQ(Names(versions.GetBundlesWithAssets(all, {})), "");
}

TEST_F(VersionsTest, BundlesAreFoundLocallyOrByUrl) {
    versions.Initialize({.assets = {{"one1"}}});
    versions.DownloadURL = "https://data/";
    EXPECT_EQ(versions.GetBundlePathOrURL(*versions.GetBundle("A/ship")).pathOrURL,
              folder.path / "readonly/Bundles/one1");
    // The address is made of DownloadURL, the platform's name and the file's name.
    EXPECT_EQ(versions.GetBundlePathOrURL(*versions.GetBundle("A/gun")).pathOrURL, "https://data/Linux/two1");
    versions.CustomDownloadURL = [](const std::string& file) {
        // An empty result means the default address, as the check for four1 shows.
        return file == "three1" ? "https://other/" + file : "";
    };
    EXPECT_EQ(versions.GetBundlePathOrURL(*versions.GetBundle("B/gun")).pathOrURL, "https://other/three1");
    EXPECT_EQ(versions.GetDownloadURL("four1"), "https://data/Linux/four1");
}

TEST_F(VersionsTest, OverridingAManifestUpdatesTheInstalledOne) {
    const Manifest* installed = versions.GetManifest("Res");
    versions.Override(Manifest::Parse("Res", R"({"version": 5})"));
    // The installed object is updated in place, so pointers to it remain valid and see the new
    // version.
    EXPECT_EQ(versions.GetManifest("Res"), installed);
    EXPECT_EQ(installed->version, 5);
    EXPECT_TRUE(WasLogged("[AssetsLoadingService] Versions.Override Data Add!"));
    EXPECT_TRUE(WasLogged("[AssetsLoadingService] Versions.Override Res Exists!"));
}
