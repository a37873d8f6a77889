// Reads and writes workbooks (.xlsx) as tables of records. The first rows of a sheet describe its columns: name, type,
// kind of list, default value and comment.
#pragma once

#include <filesystem>

#include "spare/exports/spreadsheet.h"

std::vector<ExcelDataSheet> ReadExcelFile(const std::filesystem::path& file);

void WriteExcelFile(const std::filesystem::path& file, const std::vector<ExcelDataSheet>& sheets);
