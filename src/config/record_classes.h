// Every table that has a record class, for what goes through all of them without knowing their types.
#pragma once

#include "config/record.h"

struct RecordClass {
    const ConfigTable* table;
    size_t (*load)();  // unless it is loaded; tells the number of rows
};

std::vector<RecordClass> AllRecordClasses();  // made by tools/make_records
