/*
 * Registers the font generator's settings as a named record type.
 */
#include "spare/exports/mesh_font_generator_setting.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"

GATHERED(TextTypes& types) { types.AddRecord<MeshFontGeneratorSetting>("MeshFontGeneratorSetting"); }
