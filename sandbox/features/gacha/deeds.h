// Deeds (reported player actions, see books/deeds.h) at the portal, where players summon ships.
#pragma once

namespace sandbox {

struct Summoned {
    int count;  // without the extra ships that activities add
};

}  // namespace sandbox
