/*
 * Builds predefined players from CSV files whose rows name their player in the column "player".
 * The constructor reads the list of players and each file that has a function in
 * handlers.storedRows, and checks the names. Add then creates one player and hands the matching
 * rows to those functions, file by file. If a function fails, the error is thrown on with the file
 * and line of its row.
 */
#include "sandbox/stored_players.h"

#include <sstream>

#include "engine/files.h"
#include "engine/folders.h"
#include "sandbox/handlers.h"

namespace sandbox {

namespace {

constexpr char kListOfPlayers[] = "players";

// Cells with a comma are quoted, and quotes within them are doubled.
std::vector<std::string> SplitCells(const std::string& line) {
    // Starting with one cell, each comma outside quotes opens another: a,,b gives three cells, the
    // second of them empty.
    std::vector<std::string> cells(1);
    bool isQuoted = false;
    for (size_t i = 0; i < line.size(); ++i) {
        // Must be tested before the single quote. The cell "say ""hi""" becomes say "hi", because
        // i++ skips the second quote of each pair.
        if (isQuoted && line.compare(i, 2, "\"\"") == 0) cells.back() += line[i++];
        else if (line[i] == '"') isQuoted = !isQuoted;
        else if (line[i] == ',' && !isQuoted) cells.emplace_back();
        else if (line[i] != '\r') cells.back() += line[i];
    }
    return cells;
}

void AddStoredRow(Player& player, const StoredRow& row, void (*add)(Player&, const StoredRow&)) {
    try {
        // With 3 in the column "times" the row is added three times, with 0 not at all. An empty
        // cell or a missing column means once.
        for (int times = row.cells.contains("times") ? row.Number("times", 1) : 1; times > 0; --times) add(player, row);
    } catch (const Refusal& refusal) {
        throw std::runtime_error(row.place + ": " + refusal.why);
    } catch (const std::exception& error) {
        throw std::runtime_error(row.place + ": " + error.what());
    }
}

}  // namespace

std::filesystem::path StoredFolder() { return Folders().readOnly.parent_path() / "sandbox"; }

std::vector<StoredRow> ReadStoredRows(const std::string& name) {
    return ReadRowsOfFile(StoredFolder() / (name + ".csv"));
}

std::vector<StoredRow> ReadRowsOfFile(const std::filesystem::path& file) {
    const std::string name = file.lexically_relative(StoredFolder());
    const auto text = ReadFile(file);
    if (!text) throw std::runtime_error("cannot read " + file.string());
    std::istringstream lines(*text);
    std::vector<std::string> columns;
    std::vector<StoredRow> rows;
    // Counts comments and empty lines too, so that the number in an error is the line in the file.
    int number = 1;
    for (std::string line; std::getline(lines, line); ++number) {
        if (line.empty() || line[0] == '#') continue;
        std::vector<std::string> cells = SplitCells(line);
        // The first line that is neither empty nor a comment names the columns.
        if (columns.empty()) {
            columns = std::move(cells);
            continue;
        }
        StoredRow& row = rows.emplace_back(StoredRow{.place = fmt::format("content/sandbox/{}:{}", name, number)});
        if (cells.size() > columns.size()) throw std::runtime_error(row.place + ": more cells than columns");
        cells.resize(columns.size());
        for (size_t i = 0; i < columns.size(); ++i) row.cells[columns[i]] = std::move(cells[i]);
    }
    return rows;
}

const std::string& StoredRow::Text(const std::string& column) const {
    const auto found = cells.find(column);
    // A missing column is an error, but an empty cell is not.
    if (found == cells.end()) throw std::runtime_error("there is no column " + column);
    return found->second;
}

int StoredRow::Number(const std::string& column, int ifEmpty) const {
    return Text(column).empty() ? ifEmpty : Decode<int>(Text(column));
}

std::vector<int> StoredRow::Numbers(const std::string& column) const {
    std::vector<int> numbers;
    std::istringstream list(Text(column));
    // 5;7;9 gives three numbers, and an empty cell gives an empty list, because getline then fails
    // at once.
    for (std::string number; std::getline(list, number, ';');) numbers.push_back(Decode<int>(number));
    return numbers;
}

std::vector<std::string> StoredPlayers::Accounts() {
    std::vector<std::string> accounts;
    for (const StoredRow& row : ReadStoredRows(kListOfPlayers)) accounts.push_back(row.Text("player"));
    return accounts;
}

StoredPlayers::StoredPlayers(const Handlers& handlers) {
    // Read whether or not a function takes these rows, because Add looks up the name and id here.
    mRowsByFile[kListOfPlayers] = ReadStoredRows(kListOfPlayers);
    for (const auto& [file, add] : handlers.storedRows) mRowsByFile[file] = ReadStoredRows(file);
    const std::vector<std::string> accounts = Accounts();
    // A count of 0 means an unknown player, 2 a name listed twice. Both are logged and loading
    // goes on.
    for (const auto& [file, rows] : mRowsByFile)
        for (const StoredRow& row : rows)
            if (std::ranges::count(accounts, row.Text("player")) != 1)
                LogError("{}: players.csv has to name {} once.", row.place, row.Text("player"));
}

void StoredPlayers::Add(World& world, const std::string& account) const {
    const auto belongsToAccount = [&](const StoredRow& row) { return row.Text("player") == account; };
    // The account has to be one of those in players.csv, so that a row is found.
    const StoredRow& first = *std::ranges::find_if(mRowsByFile.at(kListOfPlayers), belongsToAccount);
    const auto id = static_cast<uint64_t>(first.Number("id"));
    // While the rows are added, the dice start from the player's id. What a player gets by chance
    // thus does not depend on when they are created, and the world's own sequence goes on
    // unchanged afterwards.
    const Dice worldsDice = std::exchange(world.Dice(), {id});
    Player& player = world.AddPlayer(account, first.Text("name"), id);
    // Sorts a copy, which leaves the handlers as they are. The sort is stable, so the remaining
    // files keep their order.
    auto inOrder = world.handlers.storedRows;
    // Add the row of players.csv first, then the ships, because other files refer to them.
    std::ranges::stable_sort(inOrder, {}, [](const auto& entry) {
        return entry.first == kListOfPlayers ? 0 : entry.first == "ships" ? 1 : 2;
    });
    // A file added to storedRows after the constructor ran has no rows here, and at() throws.
    for (const auto& [file, add] : inOrder)
        for (const StoredRow& row : mRowsByFile.at(file))
            if (belongsToAccount(row)) AddStoredRow(player, row, add);
    world.Dice() = worldsDice;
}

}  // namespace sandbox
