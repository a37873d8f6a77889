// Makes the data assets of battles known to the readers of text files.
#pragma once

void AddBattleDataRecords();
