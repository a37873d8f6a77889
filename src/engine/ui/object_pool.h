// Keeps removed components for reuse, with their state and listeners.
#pragma once

#include <map>

#include "engine/ui/packages.h"

namespace ui {

class ObjectPool {
public:
    Object* Take(const std::string& url);  // returns a kept component or creates one; null if the address is unknown
    void Return(Object* object);           // keeps the component for the next Take with its address
    void Dispose();

private:
    std::map<std::string, std::vector<Ref<Object>>> mObjects;
};

}  // namespace ui
