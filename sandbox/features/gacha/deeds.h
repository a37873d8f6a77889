// Deeds (books/deeds.h) at the portal, where players summon ships.
#pragma once

namespace sandbox {

struct Summoned {
    int count;  // summoned ships, without extra ones
};

}  // namespace sandbox
