// The renderers that are active and switched on, in no order.
#pragma once

#include <vector>

#include "base/singleton.h"

class Renderer;

struct RendererList : Singleton<RendererList> {
    std::vector<Renderer*> all;
};
