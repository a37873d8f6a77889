#pragma once

void ShowEntranceKeys(int actionId);  // only for the iron twins; shows their keys in the top bar
