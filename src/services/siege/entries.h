// The lists of messages that the siege's state is made of: each entry is known by an id among its fields.
#pragma once

#include <algorithm>
#include <type_traits>

// The first one; null when there is none.
template <class List, class Id>
auto FindEntry(List& list, Id (List::value_type::*idOf)() const, std::type_identity_t<Id> id) {
    const auto found = std::ranges::find_if(list, [&](const auto& entry) { return (entry.*idOf)() == id; });
    return found == list.end() ? nullptr : &*found;
}

// In the place of the one with the same id, or at the end.
template <class List, class Id>
void PutEntry(List& list, Id (List::value_type::*idOf)() const, const typename List::value_type& entry) {
    if (auto* known = FindEntry(list, idOf, (entry.*idOf)())) *known = entry;
    else *list.Add() = entry;
}
