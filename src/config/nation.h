// Ids of the nations.
#pragma once

enum class ENation {
    None,
    Japan,
    USA,
    UK,
    Germany,
    France,
    Italy,
    SovietUnion,
    PanAsia,
    TrueNationEnd = 49,  // higher values only represent a kind of ship
    Exp = 50,
    Boss = 90
};

constexpr bool IsNormalNation(ENation nation) { return nation > ENation::None && nation < ENation::TrueNationEnd; }
