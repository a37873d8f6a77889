// The active and enabled renderers, unordered.
#pragma once

#include <vector>

#include "base/singleton.h"

class Renderer;

struct RendererList : Singleton<RendererList> {
    std::vector<Renderer*> all;
};
