#pragma once

#include <memory>
#include <mutex>
#include <utility>
#include <vector>

// T needs a function Recycle(), which resets the object. Thread-safe.
template <class T>
class ObjectPool {
public:
    std::unique_ptr<T> Get() {
        const std::lock_guard lock(mMutex);
        if (mObjectStack.empty()) return std::make_unique<T>();
        auto object = std::move(mObjectStack.back());
        mObjectStack.pop_back();
        return object;
    }

    void Restore(std::unique_ptr<T> object) {
        if (!object) return;
        object->Recycle();
        const std::lock_guard lock(mMutex);
        mObjectStack.push_back(std::move(object));
    }

    void Restore(std::vector<std::unique_ptr<T>>& objects) {
        for (auto& object : std::exchange(objects, {})) Restore(std::move(object));
    }

    size_t FreeCount() const {
        const std::lock_guard lock(mMutex);
        return mObjectStack.size();
    }

    void Clear() {
        const std::lock_guard lock(mMutex);
        mObjectStack.clear();
    }

private:
    mutable std::mutex mMutex;
    std::vector<std::unique_ptr<T>> mObjectStack;
};
