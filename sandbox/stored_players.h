// The players whom the servers know from the start, as the files of content/sandbox describe them.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace sandbox {

class Handlers;
class World;

// A line of one of these files. A column that the file does not have is an error.
class StoredRow {
public:
    const std::string& Text(const std::string& column) const;
    int Number(const std::string& column, int ifEmpty = 0) const;
    std::vector<int> Numbers(const std::string& column) const;  // 1;2;3

    std::string place;  // file and line
    std::map<std::string, std::string> cells;
};

std::filesystem::path StoredFolder();  // where the build has put content/sandbox
std::vector<StoredRow> ReadRowsOfFile(const std::filesystem::path& file);
std::vector<StoredRow> ReadStoredRows(const std::string& name);  // of content/sandbox/<name>.csv

class StoredPlayers {
public:
    static std::vector<std::string> Accounts();

    explicit StoredPlayers(const Handlers& handlers);
    void Add(World& world, const std::string& account) const;  // always the same, whatever the world's seed is

private:
    std::map<std::string, std::vector<StoredRow>> mRowsByFile;
};

}  // namespace sandbox
