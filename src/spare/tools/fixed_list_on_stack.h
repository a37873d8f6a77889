// A list of at most ten elements without heap allocation.
#pragma once

#include <array>
#include <stdexcept>
#include <utility>

template <class T>
class FixedListOnStack {
public:
    static constexpr int MAX_CAPACITY = 10;

    explicit FixedListOnStack(int capacity = 0) : mCapacity(capacity) {}

    FixedListOnStack Init() {
        if (mCapacity == 0) mCapacity = MAX_CAPACITY;
        Clear();
        return *this;
    }

    void Add(T item) {
        if (mSize == MAX_CAPACITY) throw std::out_of_range("List is full !!!");
        (*this)[mSize] = std::move(item);
        ++mSize;
    }

    void Clear() {
        mItems = {};
        mSize = 0;
    }

    int Count() const { return mSize; }
    int Capacity() const { return mCapacity; }

    // Accepts any index below the capacity.
    T& operator[](int index) {
        if (index >= mCapacity) throw std::out_of_range("the index is beyond the capacity of the list");
        return mItems.at(index);
    }

private:
    int mCapacity;
    std::array<T, MAX_CAPACITY> mItems{};
    int mSize = 0;
};
