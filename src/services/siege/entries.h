// Functions for lists of messages whose entries are identified by one of their fields.
#pragma once

#include <algorithm>
#include <type_traits>

// Returns the first match, or null.
template <class List, class Id>
auto FindEntry(List& list, Id (List::value_type::*idOf)() const, std::type_identity_t<Id> id) {
    const auto found = std::ranges::find_if(list, [&](const auto& entry) { return (entry.*idOf)() == id; });
    return found == list.end() ? nullptr : &*found;
}

// Replaces the entry with the same id, or appends it.
template <class List, class Id>
void PutEntry(List& list, Id (List::value_type::*idOf)() const, const typename List::value_type& entry) {
    if (auto* known = FindEntry(list, idOf, (entry.*idOf)())) *known = entry;
    else *list.Add() = entry;
}
