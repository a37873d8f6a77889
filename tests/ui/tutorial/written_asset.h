// For tests that need tutorials and dialogs of their own: they write them over one of the game's.
#pragma once

#include "engine/assets/fields.h"
#include "framework/assets/asset_load_kit.h"

// It stays so as long as the kit holds it.
template <class Record>
void WriteOver(AssetLoadKit& kit, const std::string& path, const std::string& fields) {
    Record written;
    FieldReader(path, nullptr).ReadAll(ParseTextFile("Record { " + fields + " }", path).front().fields, written);
    CopyFields(written, Need(kit.Load<Record>("Assets/InnerResources/" + path), "asset"));
}
