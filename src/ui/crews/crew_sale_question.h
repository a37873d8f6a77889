// Asks for confirmation before selling crews or accessories that are rare, trained or on a ship.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"

class UniversalItemData;

bool IsRareOrTrained(const CrewItemData& crew);
std::string ListOfPrecious(const CrewList& crews);
Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds);
