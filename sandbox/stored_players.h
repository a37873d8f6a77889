// The predefined players, who exist from the start. Their data is in content/sandbox.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace sandbox {

class Handlers;
class World;

// A line of a .csv file. Reading a column that the file lacks is an error.
class StoredRow {
public:
    const std::string& Text(const std::string& column) const;
    int Number(const std::string& column, int ifEmpty = 0) const;
    std::vector<int> Numbers(const std::string& column) const;  // the cell's format is 1;2;3

    std::string place;  // file and line, for error messages
    std::map<std::string, std::string> cells;
};

std::filesystem::path StoredFolder();  // the build's copy of content/sandbox
std::vector<StoredRow> ReadRowsOfFile(const std::filesystem::path& file);
std::vector<StoredRow> ReadStoredRows(const std::string& name);  // reads content/sandbox/<name>.csv

class StoredPlayers {
public:
    static std::vector<std::string> Accounts();

    explicit StoredPlayers(const Handlers& handlers);
    void Add(World& world, const std::string& account) const;

private:
    std::map<std::string, std::vector<StoredRow>> mRowsByFile;
};

}  // namespace sandbox
