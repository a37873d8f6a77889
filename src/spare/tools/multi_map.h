// Several values for each key, sorted by key. Reuses emptied lists.
#pragma once

#include <algorithm>
#include <map>
#include <queue>
#include <stdexcept>
#include <vector>

template <class Key, class Value>
class MultiMap {
public:
    using List = std::vector<Value>;

    void Add(const Key& key, Value value) {
        const auto [entry, isNew] = mDictionary.try_emplace(key);
        if (isNew) entry->second = FetchList();
        entry->second.push_back(std::move(value));
    }

    // Removes the first equal value. A key is removed with its last value.
    bool Remove(const Key& key, const Value& value) {
        if (!Contains(key, value)) return false;
        List& list = mDictionary.at(key);
        list.erase(std::ranges::find(list, value));
        if (list.empty()) Remove(key);
        return true;
    }

    bool Remove(const Key& key) {
        auto entry = mDictionary.extract(key);
        if (entry) RecycleList(std::move(entry.mapped()));
        return !entry.empty();
    }

    void Clear() { mDictionary.clear(); }

    std::pair<const Key, List>& First() {
        if (mDictionary.empty()) throw std::out_of_range("the map is empty");
        return *mDictionary.begin();
    }
    const Key& FirstKey() { return First().first; }

    List* operator[](const Key& key) { return ContainsKey(key) ? &mDictionary.at(key) : nullptr; }
    List GetAll(const Key& key) const { return ValuesOf(key); }
    Value GetOne(const Key& key) const { return ValuesOf(key).empty() ? Value() : ValuesOf(key).front(); }
    std::map<Key, List>& GetDictionary() { return mDictionary; }

    size_t Count() const { return mDictionary.size(); }  // number of keys
    bool ContainsKey(const Key& key) const { return mDictionary.contains(key); }
    bool Contains(const Key& key, const Value& value) const { return std::ranges::count(ValuesOf(key), value) > 0; }

private:
    static constexpr size_t kMostSpareLists = 101;

    const List& ValuesOf(const Key& key) const {
        static const List none;
        const auto found = mDictionary.find(key);
        return found == mDictionary.end() ? none : found->second;
    }

    List FetchList() {
        if (mSpareLists.empty()) return {};
        List list = std::move(mSpareLists.front());
        mSpareLists.pop();
        return list;
    }

    void RecycleList(List list) {
        list.clear();
        if (mSpareLists.size() < kMostSpareLists) mSpareLists.push(std::move(list));
    }

    std::map<Key, List> mDictionary;
    std::queue<List> mSpareLists;
};
