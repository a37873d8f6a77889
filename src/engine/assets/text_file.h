// The text format of prefabs, scenes, materials and data assets: a list of blocks.
//
//     object "Gun" {                      # a comment
//         position = (0, 1, 0)
//         GunController { Side = LeftSide, Muzzles = [ @Barrel/Exit ] }
//         object "Barrel" { object "Exit" { } }
//     }
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct TextField;
using TextFields = std::vector<TextField>;

struct TextValue {
    enum Kind { Number, Word, Text, Reference, Tuple, List, Record };  // a Word is true, false or an enumerator
    Kind kind = Word;
    double number = 0;
    std::string text;              // content of a Word, a Text, or a Reference without its @
    std::vector<TextValue> items;  // elements of a Tuple or a List
    TextFields fields;             // only for values of the kind Record
    int line = 0;
};

struct TextField {
    std::string name;
    TextValue value;
};

struct TextBlock {
    std::string type, name;
    TextFields fields;
    std::vector<TextBlock> blocks;
    int line = 0;

    const TextValue* Find(std::string_view field) const;
};

// Throws with file name and line if the text is invalid.
std::vector<TextBlock> ParseTextFile(std::string_view text, const std::string& fileName);
