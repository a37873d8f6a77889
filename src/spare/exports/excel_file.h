// Workbooks (.xlsx) as tables of records. The first rows of a sheet tell about its columns: their names, types, whether
// they hold lists, default values and comments.
#pragma once

#include <filesystem>

#include "spare/exports/spreadsheet.h"

// Throws when there is no such file, or it is damaged.
std::vector<ExcelDataSheet> ReadExcelFile(const std::filesystem::path& file);

// Replaces the file.
void WriteExcelFile(const std::filesystem::path& file, const std::vector<ExcelDataSheet>& sheets);
