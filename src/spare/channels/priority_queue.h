// Returns the greatest element first. Of equal elements it only keeps the first one added.
#pragma once

#include <functional>
#include <iterator>
#include <optional>
#include <set>
#include <utility>

template <class T, class Less = std::less<T>>
class PriorityQueue {
public:
    void Push(T value) { mSet.insert(std::move(value)); }
    const T* Top() const { return mSet.empty() ? nullptr : &*mSet.rbegin(); }
    std::optional<T> Pop() {
        if (mSet.empty()) return std::nullopt;
        return std::move(mSet.extract(std::prev(mSet.end())).value());
    }
    size_t Count() const { return mSet.size(); }

private:
    std::set<T, Less> mSet;
};
