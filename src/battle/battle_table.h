// The records that the rules of a battle read from assets.
#pragma once

void AddBattleRecords();
