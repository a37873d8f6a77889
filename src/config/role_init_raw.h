// What a player's account starts with.
#pragma once

#include "config/role_init_columns.h"

struct role_init_raw : Record<role_init_raw, role_init_columns> {
    static role_init_raw* RoleInitData() { return GetData(1); }
};
