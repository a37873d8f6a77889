// Marks what helps the maker of a scene and has no place in the game.
#pragma once

#include "engine/scene/scene_object.h"

class DestroyOnStart : public Component {
    void Start() override { Owner().Destroy(); }
};
