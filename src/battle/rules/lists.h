// Helpers for lists and random choices. All random numbers come from the engine's generator.
#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "engine/random.h"

template <class T, class Test>
std::vector<T> Where(const std::vector<T>& list, Test test) {
    std::vector<T> found;
    for (const T& each : list)
        if (std::invoke(test, each)) found.push_back(each);
    return found;
}

template <class T, class Test>
T* FirstOf(const std::vector<T*>& list, Test test) {
    const auto found = std::ranges::find_if(list, test);
    return found == list.end() ? nullptr : *found;
}

template <class List, class Test>
int CountIf(const List& list, Test test) {
    return static_cast<int>(std::ranges::count_if(list, test));
}

template <class List, class Value>
auto SumOf(const List& list, Value value) {
    std::decay_t<decltype(std::invoke(value, list[0]))> sum = 0;
    for (const auto& each : list) sum += std::invoke(value, each);
    return sum;
}

// Returns the largest value of the list's entries, or 0 if all are negative.
template <class List, class Value>
float LargestOf(const List& list, Value value) {
    float largest = 0;
    for (const auto& each : list) largest = std::max<float>(largest, std::invoke(value, each));
    return largest;
}

// Returns the first value above the threshold, otherwise the last value of the list.
template <class List, class Value>
float FirstAbove(float threshold, const List& list, Value value) {
    float last = 0;
    for (const auto& each : list)
        if ((last = std::invoke(value, each)) > threshold) break;
    return last;
}

// Returns the table's rows with these ids. Ignores ids without a row.
template <class Row>
std::vector<Row*> RowsOf(const std::vector<int32_t>& ids) {
    std::vector<Row*> rows;
    for (const int id : ids)
        if (Row* row = id > 0 ? Row::GetData(id) : nullptr) rows.push_back(row);
    return rows;
}

inline float Roll() { return Random::Instance().Value(); }  // from 0 to 1, both included

template <class List>
int RandomIndex(const List& list) {
    return Random::Instance().Range(0, static_cast<int>(list.size()));
}

// Removes random entries until at most `count` are left, in their original order.
template <class T>
void KeepRandom(std::vector<T>& list, int count) {
    while (!list.empty() && std::ssize(list) > count) list.erase(list.begin() + RandomIndex(list));
}

// The list must not be empty.
template <class T>
T TakeRandom(std::vector<T>& list) {
    const auto drawn = list.begin() + RandomIndex(list);
    const T entry = *drawn;
    list.erase(drawn);
    return entry;
}
