/*
 * Saves preferences, ends the run by destroying the singletons and reads them again in a new one.
 * After DestroySingletons the folder has to be chosen again with Use, because that choice is lost
 * with them. The second test puts damaged or blocked files in the way.
 */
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
    EXPECT_EQ(second.GetString("volume", "none"), "none");  // another type
    EXPECT_FALSE(second.HasKey("gone"));
}

TEST(Preferences, SurviveADamagedFileAndAFolderThatCannotBeWritten) {
    ExpectError("cannot create directories");
    const TestFolder folder;
    WriteFile(folder.path / "writable/preferences.json", "{\"volume\": 3");
    EXPECT_EQ(Preferences::Instance().GetInt("volume", 7), 7);
    Preferences::Instance().Save();
    DestroySingletons();
    // The unreadable file is kept under another name with its contents unchanged, so saving does
    // not destroy it.
    EXPECT_EQ(ReadFile(folder.path / "writable/preferences.json.damaged-1"), "{\"volume\": 3");
    std::filesystem::remove(folder.path / "writable/preferences.json");
    // A folder that is not empty now occupies the name of the file; saving must still succeed.
    std::filesystem::create_directories(folder.path / "writable/preferences.json/a folder");

    folder.Use();
    Preferences::Instance().SetInt("volume", 4);
    Preferences::Instance().Save();
    DestroySingletons();
    folder.Use();
    EXPECT_EQ(Preferences::Instance().GetInt("volume"), 4);
    DestroySingletons();

    folder.Use();
    const auto saved = ReadFile(folder.path / "writable/preferences.json");
    // No folder can be created below a regular file, so this Save has to fail.
    Folders::Instance().writable = folder.path / "writable/preferences.json/below-a-file";
    Preferences::Instance().SetInt("volume", 1);
    Preferences::Instance().Save();  // only logs an error
    // Waits for pending writes; otherwise the comparison could come too early.
    FileWriter::Instance().Finish();
    EXPECT_EQ(ReadFile(folder.path / "writable/preferences.json"), saved);
}
