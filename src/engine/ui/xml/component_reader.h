// Creates components from a package's XML, which tools/make_ui has checked. content/ui/README.md describes the format.
#pragma once

#include "engine/ui/packages.h"

namespace ui {

Component* MakeComponent(const PackageItem& item);  // throws if the item's XML is invalid

}  // namespace ui
