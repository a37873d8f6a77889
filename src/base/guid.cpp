#include "base/guid.h"

#include <fmt/core.h>

#include <random>

std::string NewGuid() {
    std::random_device random;
    std::string digits;
    for (int i = 0; i < 4; ++i) digits += fmt::format("{:08x}", random());
    return digits;
}
