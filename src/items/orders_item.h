// The item that pays for campaign battles and refills over time.
#pragma once

inline constexpr int kOrdersItem = 50;
