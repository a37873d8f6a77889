// Functions that find, add, replace and remove entries of lists, such as a message's repeated field.
#pragma once

#include <algorithm>
#include <functional>

template <class List, class Id, class GetId>
auto* FindEntry(List& list, const Id& id, GetId getId) {
    const auto found = std::ranges::find(list, id, getId);
    return found == list.end() ? nullptr : &*found;
}

// Returns the entry with this id from a message's repeated field, after appending one if there is none.
template <class List, class Id, class GetId, class SetId>
auto& FindOrAddEntry(List& list, const Id& id, GetId getId, SetId setId) {
    if (auto* known = FindEntry(list, id, getId)) return *known;
    auto& added = *list.Add();
    (added.*setId)(id);
    return added;
}

// Replaces the entry with the same id, or appends it.
template <class List, class GetId>
void PutEntry(List& list, GetId getId, const typename List::value_type& entry) {
    if (auto* known = FindEntry(list, std::invoke(getId, entry), getId)) *known = entry;
    else *list.Add() = entry;
}

// Like std::erase_if, which does not accept repeated fields.
template <class List, class Condition>
void EraseEntriesIf(List& list, Condition condition) {
    list.erase(std::remove_if(list.begin(), list.end(), condition), list.end());
}
