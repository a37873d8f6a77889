// Configuration databases for tests: the game's packed database, or one with only the rows that a test needs.
#pragma once

#include "config/record.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

inline std::string TextOfFile(const std::filesystem::path& path) {
    std::ostringstream text;
    text << std::ifstream(path).rdbuf();
    return text.str();
}

// Creates a database file with these statements.
inline std::string MakeDatabaseFile(const std::string& statements) {
    const auto path = std::filesystem::temp_directory_path() / ("test_" + std::to_string(getpid()) + ".bytes");
    std::filesystem::remove(path);
    const auto database = CreateConfigDatabase(path);
    const std::string all = "pragma journal_mode = off; pragma synchronous = off; begin;" + statements + ";commit";
    EXPECT_EQ(sqlite3_exec(database.get(), all.c_str(), nullptr, nullptr, nullptr), SQLITE_OK)
        << sqlite3_errmsg(database.get());
    return path;
}

// Creates all tables, which are empty except for the given rows: "insert into item_raw (id, type) values (1, 2)".
inline void OpenTestDatabase(const std::string& statements) {
    std::string tables;
    for (const auto& file : std::filesystem::directory_iterator("src/config"))
        if (file.path().extension() == ".sql") tables += TextOfFile(file.path());
    OpenConfigDatabase(MakeDatabaseFile(tables + statements));
}

// Opens the database that the build packed from content/config.
inline void OpenGameDatabase() {
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    OpenConfigDatabase(build / "content/Assets/InnerResources/Sql/Local.bytes");
}

template <class Row>
std::vector<int> Ids(const std::vector<Row*>& rows) {
    std::vector<int> ids;
    for (const Row* row : rows) ids.push_back(row->id);
    return ids;
}
