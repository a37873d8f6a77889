// The item that the campaign's battles cost, and that comes back with time.
#pragma once

inline constexpr int kOrdersItem = 50;
