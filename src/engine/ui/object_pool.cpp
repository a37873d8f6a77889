/*
 * Keeps returned objects in one stack per URL, hands out the last one first and creates a new one
 * if none is left.
 */
#include "engine/ui/object_pool.h"

namespace ui {

Object* ObjectPool::Take(const std::string& url) {
    if (const auto found = mObjects.find(url); found != mObjects.end())
        while (!found->second.empty()) {
            Object* object = found->second.back();
            found->second.pop_back();
            if (object) return object;  // null if disposed while in the pool
        }
    return Packages::Instance().Create(url);
}

void ObjectPool::Return(Object* object) { mObjects[object->Url()].push_back(object); }

void ObjectPool::Dispose() {
    // The map is emptied first, so a Return during a Dispose does not change what is being walked.
    for (auto& [url, objects] : std::exchange(mObjects, {}))
        for (const auto& object : objects)
            if (object) object->Dispose();
}

}  // namespace ui
