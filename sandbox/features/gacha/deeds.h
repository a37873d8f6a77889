// What a player does at the portal.
#pragma once

namespace sandbox {

struct Summoned {
    int count;  // of ships, without those on top
};

}  // namespace sandbox
