// What the window of the fleet's boss is opened with.
#pragma once

struct FleetBossWindowModel {};
