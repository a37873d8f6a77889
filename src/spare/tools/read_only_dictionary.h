// Read-only access to another owner's map of any kind.
#pragma once

template <class Dictionary>
using ReadOnlyDictionary = const Dictionary&;
