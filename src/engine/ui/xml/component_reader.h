// Creates components from a package's XML. content/ui/README.md describes the format, and tools/make_ui has checked it.
#pragma once

#include "engine/ui/packages.h"

namespace ui {

Component* MakeComponent(const PackageItem& item);  // throws if the component refers to something that does not exist

}  // namespace ui
