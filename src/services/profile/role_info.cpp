/*
 * Reads and writes a role's lists of numbers, which are indexed by type and can be shorter than
 * the enum.
 */
#include "services/profile/role_info.h"

#include <algorithm>

uint32_t GetPower(const protocol::RoleInfo& role, protocol::PowerType type) {
    return type < role.powers_size() ? role.powers(type) : 0;
}

uint32_t GetInfo(const protocol::RoleInfo& role, protocol::RoleOtherInfoType type) {
    if (type >= role.other_infos_size()) return 0;
    const uint32_t info = role.other_infos(type);
    // A stored 0 counts as level 1, but a missing entry has already returned 0.
    return type == protocol::HeadquarterLv ? std::max(info, 1u) : info;
}

void SetPower(protocol::RoleInfo& role, protocol::PowerType type, uint32_t power) {
    // Makes room for the type before it is set; added entries are 0.
    role.mutable_powers()->Resize(protocol::PowerType_ARRAYSIZE, 0);
    role.set_powers(type, power);
}
