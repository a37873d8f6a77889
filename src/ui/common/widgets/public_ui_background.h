// What stands behind full-screen windows: the game's own colours, or a picture.
#pragma once

#include "ui/common/UI_PublicUIbackground_Layout.h"

namespace common {

class UI_PublicUIbackground : public UI_PublicUIbackground_Layout {
public:
    void Load();  // the game's own colours
    void LoadTexture(const std::string& largeIconRelativePath);
};

}  // namespace common
