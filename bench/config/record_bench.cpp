// Measures loading tables, compared with a plain loop over the same cells.
#include "config/battle_npc_raw.h"
#include "config/record_classes.h"

#include <benchmark/benchmark.h>
#include <fmt/core.h>
#include <malloc.h>
#include <sqlite3.h>

#include <cstring>
#include <filesystem>

namespace {

// Fills temporary SQLite files with generated rows and times reading them in two ways: with a bare
// loop of SQLite calls, and with the loading code of the record classes. MakeDatabase writes a
// file through Run before the timed loop starts, and the benchmarks open it by its path. The bare
// loop reads the cells by column type and keeps nothing, so the difference in time is the cost of
// building records. Two more benchmarks compare look-ups by id with a plain hash map. Run throws
// on an SQL error, so a rejected statement cannot silently leave a table empty.
void Run(sqlite3* database, const std::string& statement) {
    if (sqlite3_exec(database, statement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK)
        throw std::runtime_error(sqlite3_errmsg(database));
}

// Creates all tables, with this many rows of typical cells.
std::string MakeDatabase(const std::string& name, int rows, const std::vector<const ConfigTable*>& tables) {
    // Indexed by ConfigColumn's type, so the order here must follow the order of those types.
    // These are SQL expressions over the row number i: for i = 100 the first gives 3 and the third
    // 25.0. From i = 3 on, the second no longer fits into 32 signed bits.
    static const char* const kCells[] = {"i % 97",
                                         "i * 1000000007",
                                         "i * 0.25",
                                         "i % 2",
                                         "'LOC_KEY_' || i",
                                         "'[' || i || ',2,3]'",
                                         "'[0.5,' || i || ']'",
                                         "'[\"Line\",\"Wedge\"]'"};
    const std::string path = std::filesystem::temp_directory_path() / name;
    // Several benchmarks share a file name, and "create table" fails if the table exists already.
    std::filesystem::remove(path);
    const auto created = CreateConfigDatabase(path);
    sqlite3* const database = created.get();
    Run(database, "pragma synchronous = off; begin");
    for (const ConfigTable* table : tables) {
        std::string names, cells;
        for (const ConfigColumn& column : table->columns) {
            names += fmt::format("{}\"{}\"", names.empty() ? "" : ",", column.name);
            // The first column gets the bare row number whatever its type, so its values are
            // unique and run from 1 to the number of rows.
            cells += cells.empty() ? "i" : fmt::format(",{}", kCells[column.type]);
        }
        Run(database, fmt::format("create table {} ({})", table->name, names));
        // The recursive query counts up to the limit: with 400 rows, the last step starts from i =
        // 399 and adds 400. The first row does not depend on the limit, so even 0 rows would give
        // one.
        Run(database, fmt::format("insert into {} with recursive n(i) as (select 1 union all select i + 1 from n where "
                                  "i < {}) select {} from n",
                                  table->name, rows, cells));
    }
    Run(database, "commit");
    return path;
}

void ReadCells(sqlite3* database, const ConfigTable& table) {
    sqlite3_stmt* statement = nullptr;
    // "select *" returns the columns in the order of their creation, which MakeDatabase took from
    // the same list, so index i means the same column in both.
    sqlite3_prepare_v2(database, ("select * from " + table.name).c_str(), -1, &statement, nullptr);
    while (sqlite3_step(statement) == SQLITE_ROW)
        for (size_t i = 0; i < table.columns.size(); ++i) {
            const int at = static_cast<int>(i);
            // DoNotOptimize keeps the compiler from dropping reads whose results are not used.
            switch (table.columns[i].type) {
                case ConfigColumn::Int:
                case ConfigColumn::Bool: benchmark::DoNotOptimize(sqlite3_column_int(statement, at)); break;
                case ConfigColumn::Long: benchmark::DoNotOptimize(sqlite3_column_int64(statement, at)); break;
                case ConfigColumn::Float: benchmark::DoNotOptimize(sqlite3_column_double(statement, at)); break;
                default: benchmark::DoNotOptimize(sqlite3_column_text(statement, at));
            }
        }
    // sqlite3_close refuses to close a connection that still has an unfinalized statement.
    sqlite3_finalize(statement);
}

std::vector<const ConfigTable*> AllTables() {
    std::vector<const ConfigTable*> tables;
    for (const RecordClass& record : AllRecordClasses()) tables.push_back(record.table);
    return tables;
}

void BareLoopOverEveryTable(benchmark::State& state) {
    const auto tables = AllTables();
    const std::string path = MakeDatabase("every_table.bytes", 400, tables);
    for (auto _ : state) {
        // Opening is part of the measurement, because LoadEveryTable opens its database in each
        // iteration too.
        sqlite3* database = nullptr;
        sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READONLY, nullptr);
        for (const ConfigTable* table : tables) ReadCells(database, *table);
        sqlite3_close(database);
    }
}
BENCHMARK(BareLoopOverEveryTable)->Unit(benchmark::kMillisecond);

void LoadEveryTable(benchmark::State& state) {
    const std::string path = MakeDatabase("every_table.bytes", 400, AllTables());
    for (auto _ : state) {
        OpenConfigDatabase(path);
        for (const RecordClass& record : AllRecordClasses()) record.load();
    }
}
BENCHMARK(LoadEveryTable)->Unit(benchmark::kMillisecond)->Iterations(10);

void LoadOneTableOf100000Rows(benchmark::State& state) {
    const std::string path = MakeDatabase("one_table.bytes", 100'000, {&battle_npc_raw::kTable});
    for (auto _ : state) {
        OpenConfigDatabase(path);
        battle_npc_raw::GetDataList();
    }
}
BENCHMARK(LoadOneTableOf100000Rows)->Unit(benchmark::kMillisecond)->Iterations(5);

void GetData(benchmark::State& state) {
    OpenConfigDatabase(MakeDatabase("one_table.bytes", 100'000, {&battle_npc_raw::kTable}));
    battle_npc_raw::GetDataList();  // excludes the loading from the measurement
    int id = 0;
    // 7919 shares no factor with 100,000, so the ids jump about and pass through all 100,000
    // values before one repeats: 7919, 15838, and after 95028 comes 2947.
    for (auto _ : state) benchmark::DoNotOptimize(battle_npc_raw::GetData(id = (id + 7919) % 100'000));
}
BENCHMARK(GetData);

void HashLookUp(benchmark::State& state) {
    std::unordered_map<int32_t, void*> rows;
    // The keys cover all ids that the loop below can produce, so find never returns the end. The
    // ids come in the same order as in GetData, which makes the two times comparable.
    for (int i = 0; i < 100'000; ++i) rows.emplace(i, nullptr);
    int id = 0;
    for (auto _ : state) benchmark::DoNotOptimize(rows.find(id = (id + 7919) % 100'000)->second);
}
BENCHMARK(HashLookUp);

// The rows take about 18 MB, while the plain loop keeps nothing. On a virtual machine, getting these pages from the
// system can take longer than the loading itself; this benchmark excludes that. It must be the last one, because it
// changes the allocator permanently.
void LoadEveryTableIntoUsedMemory(benchmark::State& state) {
    constexpr size_t kBytes = 256 << 20;
    // Without this, malloc would map a block of this size separately, and free would hand it
    // straight back to the system.
    mallopt(M_MMAP_MAX, 0);
    // Turns trimming off, so that free keeps the memory in the heap for the loading that follows.
    mallopt(M_TRIM_THRESHOLD, -1);
    void* const memory = std::malloc(kBytes);
    // Only writing to the pages makes the system provide them. DoNotOptimize keeps the compiler
    // from removing a memset whose result is never read.
    benchmark::DoNotOptimize(std::memset(memory, 1, kBytes));
    std::free(memory);
    LoadEveryTable(state);
}
BENCHMARK(LoadEveryTableIntoUsedMemory)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
