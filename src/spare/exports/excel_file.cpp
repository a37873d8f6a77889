/*
 * Reads and writes xlsx workbooks, which are zip archives of XML files, as lists of
 * ExcelDataSheet. Both directions pass through Cells, a plain grid of texts: ReadExcelFile follows
 * the workbook's list to its sheets, which ReadCells and ToSheet turn into headers and records,
 * while ToCells and ToXml go the opposite way. The first five rows of a sheet describe its
 * columns, and the records follow. Frame supplies the files that tie the sheets together, so its
 * numbering must match that of WriteExcelFile.
 */
#include "spare/exports/excel_file.h"

#include <zip.h>

#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <sstream>

#include "engine/assets/bundle_file.h"

namespace {

// The rows of a sheet in order, counted from 0, so kFirstRecord is 5 and also the number of header
// rows.
enum Row { kName, kType, kArrayType, kDefaultValue, kComment, kFirstRecord };

using Cells = std::vector<std::vector<std::string>>;  // by row and column

// --- Reading

pugi::xml_document ReadPart(const BundleFile& workbook, const std::string& name) {
    pugi::xml_document part;
    const auto text = workbook.Read(name);
    // load_buffer copies the text, so the document may outlive it.
    if (!text || !part.load_buffer(text->data(), text->size())) throw std::runtime_error("the workbook lacks " + name);
    return part;
}

std::string TextOf(const pugi::xml_node& node) {
    std::string text;
    // A text is either one t or, if formatted in pieces, a t in each run r; the pieces are joined.
    for (const auto& found : node.select_nodes("t | r/t")) text += found.node().text().get();
    return text;
}

// Most programs save texts in a separate list. The cells contain indexes of this list.
std::vector<std::string> ReadSharedTexts(const BundleFile& workbook) {
    constexpr const char* kName = "xl/sharedStrings.xml";
    std::vector<std::string> texts;
    // A missing list is fine: workbooks with inline texts, such as those from WriteExcelFile,
    // don't need it.
    if (!workbook.Read(kName)) return texts;
    const auto shared = ReadPart(workbook, kName);
    for (const auto& text : shared.child("sst").children("si")) texts.push_back(TextOf(text));
    return texts;
}

// Returns the column's index, such as 27 for "AB12".
size_t ColumnOf(std::string_view place) {
    // Counts letters as digits from 1 to 26: A gives 1, B gives 1 * 26 + 2 = 28, and less 1 that
    // is 27. Without letters, 0 - 1 wraps around to the greatest size_t, which ReadCells rejects.
    size_t column = 0;
    for (const char letter : place)
        if (letter >= 'A' && letter <= 'Z') column = column * 26 + static_cast<size_t>(letter - 'A' + 1);
    return column - 1;
}

// The limits of the format. A file that exceeds them is damaged.
constexpr size_t kMostRows = 1'048'576, kMostColumns = 16'384;

Cells ReadCells(const pugi::xml_document& sheet, const std::vector<std::string>& texts) {
    Cells cells;
    for (const auto& row : sheet.child("worksheet").child("sheetData").children("row")) {
        // A row numbered 7 makes cells 7 rows long, so that back() is this row and the omitted
        // ones are empty. The numbers must ascend, as a smaller one would cut off rows already
        // read. A missing number counts as 1.
        cells.resize(std::clamp<size_t>(row.attribute("r").as_uint(), 1, kMostRows));  // the file omits empty rows
        for (const auto& cell : row.children("c")) {
            const size_t column = ColumnOf(cell.attribute("r").value());
            const std::string_view type = cell.attribute("t").value();
            if (column >= kMostColumns) throw std::runtime_error("a cell of the workbook has no place");
            if (column >= cells.back().size()) cells.back().resize(column + 1);
            if (type == "s") cells.back()[column] = texts.at(cell.child("v").text().as_uint());
            else if (type == "inlineStr") cells.back()[column] = TextOf(cell.child("is"));
            else cells.back()[column] = cell.child("v").text().get();
        }
    }
    return cells;
}

ExcelDataSheet ToSheet(Cells cells) {
    ExcelDataSheet sheet;
    // Adds missing header rows, so that the loop below can read them from a short sheet too.
    cells.resize(std::max<size_t>(cells.size(), kFirstRecord));
    // The row of names sets the width: longer rows are cut, shorter ones filled with empty texts.
    const size_t columns = cells[kName].size();
    for (auto& row : cells) row.resize(columns);
    for (size_t i = 0; i < columns; ++i) {
        ExcelDataHeader& header = sheet.Headers.emplace_back();
        header.Name = cells[kName][i];
        if (!cells[kType][i].empty()) header.Type = cells[kType][i];
        header.ArrayType = EnumValue<ARRAY_TYPE>(cells[kArrayType][i]).value_or(ARRAY_TYPE::NONE);
        header.DefaultValue = cells[kDefaultValue][i];
        header.Comment = cells[kComment][i];
    }
    // Records carry their row counted from 0, so the first has 5.
    for (size_t line = kFirstRecord; line < cells.size(); ++line)
        sheet.Records.push_back({static_cast<int>(line), {cells[line].begin(), cells[line].end()}});
    return sheet;
}

// --- Writing

std::string PlaceOf(size_t row, size_t column) {
    std::string letters;
    // Reverses ColumnOf. There is no digit for zero, hence the - 1: column 27 starts with 28,
    // where 27 % 26 = 1 gives B, then 27 / 26 = 1 gives A, so with row 11 the result is "AB12".
    for (size_t rest = column + 1; rest > 0; rest = (rest - 1) / 26)
        letters.insert(letters.begin(), static_cast<char>('A' + (rest - 1) % 26));
    return letters + std::to_string(row + 1);
}

Cells ToCells(const ExcelDataSheet& sheet) {
    // Starts with the header rows, even if there are no headers, so that records begin where
    // ToSheet expects them.
    Cells cells(kFirstRecord);
    for (const ExcelDataHeader& header : sheet.Headers) {
        cells[kName].push_back(header.Name);
        cells[kType].push_back(header.Type);
        cells[kArrayType].push_back(EnumName(header.ArrayType));
        cells[kDefaultValue].push_back(header.DefaultValue);
        cells[kComment].push_back(header.Comment);
    }
    for (const ExcelDataRecord& record : sheet.Records) {
        auto& row = cells.emplace_back();
        for (const ExcelDataValue& value : record.Values) row.push_back(value.ToString());
    }
    return cells;
}

std::string ToXml(const Cells& cells) {
    pugi::xml_document sheet;
    auto worksheet = sheet.append_child("worksheet");
    worksheet.append_attribute("xmlns") = "http://schemas.openxmlformats.org/spreadsheetml/2006/main";
    auto data = worksheet.append_child("sheetData");
    for (size_t line = 0; line < cells.size(); ++line) {
        auto row = data.append_child("row");
        row.append_attribute("r") = line + 1;
        for (size_t column = 0; column < cells[line].size(); ++column) {
            auto cell = row.append_child("c");
            cell.append_attribute("r") = PlaceOf(line, column).c_str();
            // Stores the values as text inside the cells, numbers included, so no shared list is
            // needed.
            cell.append_attribute("t") = "inlineStr";
            cell.append_child("is").append_child("t").text() = cells[line][column].c_str();
        }
    }
    std::ostringstream text;
    sheet.save(text, "", pugi::format_raw);
    return text.str();
}

constexpr const char* kRelations = "http://schemas.openxmlformats.org/officeDocument/2006/relationships";

// Returns the files that list the sheets and their paths.
std::map<std::string, std::string> Frame(const std::vector<ExcelDataSheet>& sheets) {
    constexpr const char* kPackage = "http://schemas.openxmlformats.org/package/2006/";
    constexpr const char* kTypes = "application/vnd.openxmlformats-officedocument.spreadsheetml.";
    pugi::xml_document names;  // escapes special characters in the sheets' names
    std::string types, relations;
    // The number i links a sheet's entry, its relationship and its file; ReadExcelFile follows the
    // same chain.
    for (size_t i = 1; i <= sheets.size(); ++i) {
        auto sheet = names.append_child("sheet");
        sheet.append_attribute("name") = sheets[i - 1].Name.c_str();
        sheet.append_attribute("sheetId") = i;
        sheet.append_attribute("r:id") = fmt::format("rId{}", i).c_str();
        types += fmt::format(R"(<Override PartName="/xl/worksheets/sheet{}.xml" ContentType="{}worksheet+xml"/>)", i,
                             kTypes);
        relations += fmt::format(R"(<Relationship Id="rId{0}" Type="{1}/worksheet" Target="worksheets/sheet{0}.xml"/>)",
                                 i, kRelations);
    }
    std::ostringstream list;
    // The entries go into the middle of workbook.xml, where an XML declaration would be invalid.
    names.save(list, "", pugi::format_raw | pugi::format_no_declaration);
    return {
        {"[Content_Types].xml",
         fmt::format(
             R"(<Types xmlns="{0}content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>)"
             R"(<Override PartName="/xl/workbook.xml" ContentType="{1}sheet.main+xml"/>{2}</Types>)",
             kPackage, kTypes, types)},
        {"_rels/.rels",
         fmt::format(
             R"(<Relationships xmlns="{}relationships"><Relationship Id="rId1" Type="{}/officeDocument" Target="xl/workbook.xml"/></Relationships>)",
             kPackage, kRelations)},
        {"xl/workbook.xml",
         fmt::format(
             R"(<workbook xmlns="http://schemas.openxmlformats.org/spreadsheetml/2006/main" xmlns:r="{}"><sheets>{}</sheets></workbook>)",
             kRelations, list.str())},
        {"xl/_rels/workbook.xml.rels",
         fmt::format(R"(<Relationships xmlns="{}relationships">{}</Relationships>)", kPackage, relations)},
    };
}

}  // namespace

std::vector<ExcelDataSheet> ReadExcelFile(const std::filesystem::path& file) {
    if (!std::filesystem::exists(file)) throw std::runtime_error("File not exist! " + file.string());
    const BundleFile workbook(file);
    const auto texts = ReadSharedTexts(workbook);
    const auto contents = ReadPart(workbook, "xl/workbook.xml");
    const auto relations = ReadPart(workbook, "xl/_rels/workbook.xml.rels");
    std::vector<ExcelDataSheet> sheets;
    for (const auto& entry : contents.child("workbook").child("sheets").children("sheet")) {
        const auto relation =
            relations.child("Relationships").find_child_by_attribute("Id", entry.attribute("r:id").value());
        // Targets are relative to the folder xl, unless they start with a slash:
        // "worksheets/sheet1.xml" and "/xl/worksheets/sheet1.xml" both lead to
        // "xl/worksheets/sheet1.xml" in the archive.
        const std::string target = relation.attribute("Target").value();
        ExcelDataSheet& sheet = sheets.emplace_back(
            ToSheet(ReadCells(ReadPart(workbook, target.starts_with('/') ? target.substr(1) : "xl/" + target), texts)));
        sheet.Index = static_cast<int>(sheets.size()) - 1;
        sheet.Name = entry.attribute("name").value();
    }
    return sheets;
}

void WriteExcelFile(const std::filesystem::path& file, const std::vector<ExcelDataSheet>& sheets) {
    // Must stay alive and unchanged until zip_close: zip_source_buffer keeps pointers to the
    // texts, and libzip reads them when it writes the archive there.
    auto parts = Frame(sheets);
    for (size_t i = 0; i < sheets.size(); ++i)
        parts[fmt::format("xl/worksheets/sheet{}.xml", i + 1)] = ToXml(ToCells(sheets[i]));
    // ZIP_TRUNCATE ignores the contents of an existing file. If opening fails, the loop adds
    // nothing and the check after it throws.
    zip* archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, text] : parts)
        if (archive)
            zip_file_add(archive, name.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0),
                         ZIP_FL_ENC_UTF_8);
    if (!archive || zip_close(archive) != 0) throw std::runtime_error("cannot write " + file.string());
}
