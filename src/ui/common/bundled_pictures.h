// Loads pictures that are in no UI package: from an asset bundle or from the web.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

// The address is an asset path without extension, a URL, or a path on the server for pictures. Calls back with null if
// the picture does not exist.
void LoadBundledPicture(const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded);
