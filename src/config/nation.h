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
    TrueNationEnd = 49,  // higher numbers aren't nations, but special kinds of ships
    Exp = 50,
    Boss = 90
};

constexpr bool IsNormalNation(ENation nation) { return nation > ENation::None && nation < ENation::TrueNationEnd; }
