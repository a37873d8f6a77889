#include "client/log_file.h"

#include <gmock/gmock.h>

#include "engine/files.h"
#include "engine/test_folder.h"

TEST(LogFile, GoesOnInTheNextRunAndKeepsOnlyTheLatestLines) {
    const TestFolder folder;
    const auto file = folder.path / "logs/client.log";
    for (const char* line : {"one\n", "two\n", "three\n", "four\n", "five\n"}) LogFile(file, 12).Write(line);
    EXPECT_EQ(ReadFile(file), "five\n");
    EXPECT_EQ(ReadFile(file.string() + ".old"), "three\nfour\n");
    EXPECT_THAT(WithTimeAndLevel(LogLevel::Error, "aground"),
                testing::MatchesRegex("[0-9]{2}:[0-9]{2}:[0-9]{2}\\.[0-9]{3} ERROR aground\n"));
}
