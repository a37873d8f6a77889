// Makes the objects that the XML of a package describes. content/ui/README.md tells what can stand there;
// tools/make_ui has checked it.
#pragma once

#include "engine/ui/packages.h"

namespace ui {

Component* BuildComponent(const PackageItem& item);

// "12,40.5"
std::vector<float> ReadNumbers(const pugi::xml_attribute& attribute);
Vector2 ReadVector(const pugi::xml_attribute& attribute, const Vector2& otherwise);

}  // namespace ui
