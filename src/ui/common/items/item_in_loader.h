// An item as a picture that only shows what it is.
#pragma once

#include "engine/ui/loader.h"

ui::Object* ShowItemIn(ui::Loader& loader, int itemId);  // null, and the loader empty, when there is no such item
