// Keeps removed components for reuse, with their state and listeners.
#pragma once

#include <map>

#include "engine/ui/packages.h"

namespace ui {

class ObjectPool {
public:
    Object* Take(const std::string& url);  // creates a component if none is kept; null if the URL is unknown
    void Return(Object* object);
    void Dispose();

private:
    std::map<std::string, std::vector<Ref<Object>>> mObjects;
};

}  // namespace ui
