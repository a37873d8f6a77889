// The nations as the tables number them.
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
    TrueNationEnd = 49,  // from here on they only stand for a kind of ship
    Exp = 50,
    Boss = 90
};

constexpr bool IsNormalNation(ENation nation) { return nation > ENation::None && nation < ENation::TrueNationEnd; }
