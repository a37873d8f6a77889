// Makes the components that the XML of a package describes. content/ui/README.md tells what can stand there;
// tools/make_ui has checked it.
#pragma once

#include "engine/ui/packages.h"

namespace ui {

Component* MakeComponent(const PackageItem& item);  // throws when something in it is missing

}  // namespace ui
