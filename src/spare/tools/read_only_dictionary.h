// A look at somebody else's map of any kind. Their changes show; one's own do not compile.
#pragma once

template <class Dictionary>
using ReadOnlyDictionary = const Dictionary&;
