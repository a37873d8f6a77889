// Removed components that are kept for reuse, with their state and listeners.
#pragma once

#include <map>

#include "engine/ui/packages.h"

namespace ui {

class ObjectPool {
public:
    Object* Take(const std::string& url);  // created if there is none; null for an unknown component
    void Return(Object* object);           // for reuse under its own address
    void Dispose();

private:
    std::map<std::string, std::vector<Ref<Object>>> mObjects;
};

}  // namespace ui
