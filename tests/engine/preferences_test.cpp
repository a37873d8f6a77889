#include "engine/preferences.h"

#include <gtest/gtest.h>

#include <fstream>

#include "base/log_watch.h"
#include "engine/file_writer.h"
#include "engine/files.h"
#include "engine/test_folder.h"

TEST(Preferences, ReadWhatTheLastRunSaved) {
    const TestFolder folder;
    auto& first = Preferences::Instance();
    EXPECT_EQ(first.GetInt("volume", 7), 7);
    first.SetInt("volume", 3);
    first.SetString("name", "Ö");
    first.SetString("gone", "x");
    first.DeleteKey("gone");
    first.Save();
    DestroySingletons();

    folder.Use();
    const auto& second = Preferences::Instance();
    EXPECT_EQ(second.GetInt("volume"), 3);
    EXPECT_EQ(second.GetString("name"), "Ö");
    EXPECT_EQ(second.GetString("volume", "none"), "none");  // another kind of value
    EXPECT_FALSE(second.HasKey("gone"));
}

TEST(Preferences, SurviveADamagedFileAndAFolderThatCannotBeWritten) {
    ExpectError("cannot create directories");
    const TestFolder folder;
    WriteFile(folder.path / "writable/preferences.json", "{\"volume\": 3");
    EXPECT_EQ(Preferences::Instance().GetInt("volume", 7), 7);
    DestroySingletons();

    folder.Use();
    Folders::Instance().writable = folder.path / "writable/preferences.json/below-a-file";
    Preferences::Instance().SetInt("volume", 1);
    Preferences::Instance().Save();  // only logs
    FileWriter::Instance().Finish();
    EXPECT_EQ(ReadFile(folder.path / "writable/preferences.json"), "{\"volume\": 3");
}
