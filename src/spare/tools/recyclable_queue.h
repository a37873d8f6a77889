// A pool of reusable objects, which returns the oldest one first. Only for the main thread.
#pragma once

#include <deque>
#include <memory>
#include <utility>

#include "base/tracked.h"

template <class T>
class HotfixRecyclableQueue {
public:
    explicit HotfixRecyclableQueue(Callback<void(T&)> onClearObjectFunc = {})
        : OnClearObjectFunc(std::move(onClearObjectFunc)) {}

    Callback<void(T&)> OnClearObjectFunc;  // called when an object is returned or dropped

    std::unique_ptr<T> GetNewObject() {
        if (mRecyclableQueue.empty()) return std::make_unique<T>();
        auto object = std::move(mRecyclableQueue.front());
        mRecyclableQueue.pop_front();
        return object;
    }

    void RecycleObject(std::unique_ptr<T> object) {
        if (!object) return;
        OnClearObjectFunc(*object);
        mRecyclableQueue.push_back(std::move(object));
    }

    void Clear() {
        for (const auto& object : std::exchange(mRecyclableQueue, {})) OnClearObjectFunc(*object);
    }

private:
    std::deque<std::unique_ptr<T>> mRecyclableQueue;
};
