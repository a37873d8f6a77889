// Finds rows by the value of one column, in the order of the table:
//     static RowIndex<crews_info_raw> crewsBySet(&crews_info_raw::set_type);
//     for (crews_info_raw* crew : crewsBySet[5]) …
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

template <class Row>
class RowIndex {
public:
    explicit RowIndex(int32_t Row::*column) : mColumn(column) {}

    const std::vector<Row*>& operator[](int32_t value) {
        if (mIndexed != &Row::GetDataList()) Build();  // on first use and after another database was opened
        static const std::vector<Row*> none;
        const auto found = mRows.find(value);
        return found == mRows.end() ? none : found->second;
    }

private:
    void Build() {
        mRows.clear();
        for (Row* row : Row::GetDataList()) mRows[row->*mColumn].push_back(row);
        mIndexed = &Row::GetDataList();
    }

    int32_t Row::*const mColumn;
    const std::vector<Row*>* mIndexed = nullptr;
    std::unordered_map<int32_t, std::vector<Row*>> mRows;
};
