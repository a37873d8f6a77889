// The background of full-screen windows: the game's colours, or a picture.
#pragma once

#include "ui/common/UI_PublicUIbackground_Layout.h"

namespace common {

class UI_PublicUIbackground : public UI_PublicUIbackground_Layout {
public:
    void Load();  // shows the game's colours
    void LoadTexture(const std::string& largeIconRelativePath);
};

}  // namespace common
