// Player actions at the portal, where players summon ships. They are reported to listeners (see books/deeds.h).
#pragma once

namespace sandbox {

struct Summoned {
    int count;  // without the extra ships that activities add
};

}  // namespace sandbox
