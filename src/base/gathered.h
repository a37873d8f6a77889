// Lists without a central file: each .cpp file defines its own entries.
//
//     GATHERED(TextTypes& types) { types.AddComponent<RotateSelf>("RotateSelf"); }
//
// RunGathered(types) runs all blocks with these parameter types, in the same order in every build. The macros WINDOW
// and SERVICE define such blocks.
#pragma once

#include <map>
#include <string_view>
#include <utility>

template <class... Args>
struct GatheredBlock {
    GatheredBlock(std::string_view file, int line, void (*block)(Args&...)) {
        // Keep only the path within the project, because it decides the order of the blocks. An object file from a
        // compiler cache may contain the path of another working copy.
        if (const size_t project = file.rfind("/./"); project != file.npos) file.remove_prefix(project + 3);
        All().emplace(Place(file, line), block);
    }

    using Place = std::pair<std::string_view, int>;
    static auto& All() {
        static std::multimap<Place, void (*)(Args&...)> blocks;
        return blocks;
    }
};

template <class... Args>
void RunGathered(Args&... args) {
    for (const auto& [place, block] : GatheredBlock<Args...>::All()) block(args...);
}

// Defines a block that RunGathered calls. The parameters must be references.
#define GATHERED(...) GATHERED_WITH_NUMBER(__COUNTER__, __VA_ARGS__)
#define GATHERED_WITH_NUMBER(number, ...) GATHERED_WITH_NAME(number, __VA_ARGS__)
#define GATHERED_WITH_NAME(number, ...)                                                 \
    static void Gathered##number(__VA_ARGS__);                                          \
    static const GatheredBlock kGathered##number(__FILE__, __LINE__, Gathered##number); \
    static void Gathered##number(__VA_ARGS__)
