// Components that were taken away and wait to be shown again. They keep their state and their listeners.
#pragma once

#include <map>

#include "engine/ui/packages.h"

namespace ui {

class ObjectPool {
public:
    Object* Take(const std::string& url);  // made when there is none; null when there is no such component
    void Return(Object* object);           // to those of its own address
    void Dispose();

private:
    std::map<std::string, std::vector<Ref<Object>>> mObjects;
};

}  // namespace ui
