// A table of a workbook. Cells are stored as text and converted on access.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/class_name.h"
#include "base/names.h"
#include "base/text.h"
#include "engine/math.h"

class ExcelDataValue {
public:
    ExcelDataValue(std::string_view text = "") : mValue(Trimmed(text)) {}

    const std::string& ToString() const { return mValue; }
    bool IsEmpty() const { return mValue.empty(); }

    // T is a number, bool, text, Vector2 ("1,2") or Vector3. Returns zero for an empty cell; throws if the text is no
    // T.
    template <class T>
    T To() const {
        return IsEmpty() ? T{} : Convert<T>(mValue);
    }

    // Reads a list such as "1,2,3".
    template <class T>
    std::vector<T> ToList() const {
        std::vector<T> values;
        if (!IsEmpty())
            for (const std::string_view part : Split(mValue, ',')) values.push_back(Convert<T>(part));
        return values;
    }

private:
    static std::string_view Trimmed(std::string_view text) {
        // For blank text, start becomes the size and substr returns nothing. For " 5 ", start is 1
        // and the length is 1 + 1 - 1 = 1, which leaves "5".
        const size_t start = std::min(text.find_first_not_of(" \t\r\n"), text.size());
        return text.substr(start, text.find_last_not_of(" \t\r\n") + 1 - start);
    }

    template <class T>
    static T Convert(std::string_view text) {
        T value{};
        if (!Read(text, value))
            throw std::invalid_argument(fmt::format("Value \"{}\" can not convert to {}", text, ClassName<T>()));
        return value;
    }

    template <class T>
    static bool Read(std::string_view text, T& value) {
        if constexpr (std::is_same_v<T, std::string>) {
            value = text;
            return true;
        } else if constexpr (std::is_same_v<T, bool>) {
            const std::string word = Lower(std::string(text));
            value = word == "true" || word == "1";
            // The result tells whether the word was recognised, not its value: "0" returns true
            // with value false, but "yes" returns false, and Convert throws.
            return value || word == "false" || word == "0";
        } else if constexpr (std::is_arithmetic_v<T>) {
            // The constructor trimmed only the ends of the cell, so a part of "1, 2" may still
            // have a space, which from_chars rejects.
            text = Trimmed(text);
            // from_chars also rejects a leading plus, so it is removed here. "+-5" keeps its plus
            // and stays invalid.
            if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
            const char* end = text.data() + text.size();
            const auto [rest, error] = std::from_chars(text.data(), end, value);
            // The number must use up the text: "12a" fails, and so does "1.5" for an integer type.
            // A number outside T's range sets error.
            return error == std::errc() && rest == end;
        } else {
            const auto parts = Split(text, ',');
            // The remaining types are vectors. The number of parts must match exactly, so "1,2,3"
            // is no Vector2; each part is then read as one component.
            bool isRead = static_cast<int>(parts.size()) == T::length();
            for (int i = 0; isRead && i < T::length(); ++i) isRead = Read(parts[i], value[i]);
            return isRead;
        }
    }

    std::string mValue;
};

ENUM(ARRAY_TYPE, NONE, ARRAY, COUNT)

struct ExcelDataHeader {
    std::string Name;
    std::string Type = "string";
    ARRAY_TYPE ArrayType = ARRAY_TYPE::NONE;
    std::string Comment, DefaultValue;
};

struct ExcelDataRecord {
    int LineIndex = 0;
    std::vector<ExcelDataValue> Values;  // one for each column
};

// Headers[i] describes Values[i] of each record, so a column must be added or moved in both.
struct ExcelDataSheet {
    int Index = 0;
    std::string Name;
    std::vector<ExcelDataHeader> Headers;
    std::vector<ExcelDataRecord> Records;

    // The first of two equal header names wins. Throws std::out_of_range if the record has too few
    // values. The result refers into the record, so it must not outlive it.
    const ExcelDataValue& Value(const ExcelDataRecord& record, std::string_view header) const {
        for (size_t i = 0; i < Headers.size(); ++i)
            if (Headers[i].Name == header) return record.Values.at(i);
        throw std::invalid_argument(fmt::format("Invalid header name: {}", header));
    }
};
