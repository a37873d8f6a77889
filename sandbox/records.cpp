/*
 * Commits records by encoding each open one again and keeping only bytes that differ from those at
 * opening.
 */
#include "sandbox/records.h"

#include <utility>

namespace sandbox {

bool Records::Commit() {
    bool hasChanged = false;
    for (const auto& [name, open] : std::exchange(mOpen, {}))
        if (std::string bytes = open->Encoded(); bytes != open->before) {
            kept[name] = std::move(bytes);
            hasChanged = true;
        }
    return hasChanged;
}

}  // namespace sandbox
