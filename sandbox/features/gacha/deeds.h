// Deeds (books/deeds.h) at the portal.
#pragma once

namespace sandbox {

struct Summoned {
    int count;  // number of ships, without extra ones
};

}  // namespace sandbox
