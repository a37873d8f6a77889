// For tests with their own tutorials and dialogs: replaces the contents of one of the game's assets.
#pragma once

#include "engine/assets/fields.h"
#include "framework/assets/asset_load_kit.h"

// The new contents last as long as the kit holds the asset.
template <class Record>
void WriteOver(AssetLoadKit& kit, const std::string& path, const std::string& fields) {
    Record written;
    FieldReader(path, nullptr).ReadAll(ParseTextFile("Record { " + fields + " }", path).front().fields, written);
    CopyFields(written, Need(kit.Load<Record>("Assets/InnerResources/" + path), "asset"));
}
