// Pictures that the UI shows and no package has: assets, by their path without extension, and those on the web.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/image.h"

void LoadOutsidePicture(const std::string& url, Callback<void(std::shared_ptr<Image>)> onLoaded);  // null: there is none
