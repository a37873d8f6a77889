// How the UI gets pictures that no UI package has: from the bundle of an asset, or from the web.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

// By the asset's path without extension, by an address, or by a path on the host of the remote pictures. Calls back
// with null when there is none.
void LoadBundledPicture(const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded);
