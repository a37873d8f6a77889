// Returns the number of bytes that are currently allocated.
#pragma once

#include <malloc.h>

#include <cstddef>
#include <cstdint>

extern "C" [[gnu::weak]] size_t __sanitizer_get_current_allocated_bytes();

inline int64_t BytesInUse() {
    if (__sanitizer_get_current_allocated_bytes) return static_cast<int64_t>(__sanitizer_get_current_allocated_bytes());
    const auto heap = mallinfo2();
    return static_cast<int64_t>(heap.uordblks + heap.hblkhd);
}
