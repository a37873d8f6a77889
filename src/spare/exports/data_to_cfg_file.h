// Writes records as .cfg files for other tools:
//
//     Gun {
//         Range:1200
//         Muzzle {
//             x:0.00
//             …
#pragma once

#include <fmt/format.h>

#include <filesystem>
#include <string>
#include <type_traits>
#include <vector>

#include "base/names.h"
#include "engine/math.h"

namespace DataToCfgFile {

template <class T>
std::string FieldText(const std::string& name, const T& field) {
    // Just the branch for T is compiled, so types that fmt can't print by itself, such as Vector3,
    // don't reach the last one. Enums are written as numbers.
    if constexpr (std::is_same_v<T, Vector3>)
        return fmt::format("    {} {{\r\n        x:{:.2f}\r\n        y:{:.2f}\r\n        z:{:.2f}\r\n    }}\r\n", name,
                           field.x, field.y, field.z);
    else if constexpr (std::is_enum_v<T>) return fmt::format("    {}:{}\r\n", name, static_cast<int>(field));
    else if constexpr (std::is_same_v<T, std::string>) return fmt::format("    {}:\"{}\"\r\n", name, field);
    else return fmt::format("    {}:{}\r\n", name, field);
}

void Write(const std::filesystem::path& file, const std::string& text);

// Writes the fields in the order of fieldNames. Record must list them in FIELDS.
template <class Record>
void Export(const std::filesystem::path& file, const std::vector<Record>& records, const std::string& type,
            const std::vector<std::string>& fieldNames) {
    std::string text;
    for (const Record& record : records) {
        text += type + " {\r\n";
        // The names form the outer loop, which gives the file their order instead of the record's:
        // for B, A it writes B first. A name without a field is skipped without a message, and a
        // repeated one is written twice.
        for (const std::string& wanted : fieldNames)
            ForEachField(record, [&](const std::string& name, const auto& field) {
                if (name == wanted) text += FieldText(name, field);
            });
        text += "}\r\n";
    }
    // The whole text is built first; without records it is empty, and Write is still called.
    Write(file, text);
}

void ExportSphereBounds(const std::filesystem::path& file, const Vector3& center, float radius);

}  // namespace DataToCfgFile
