// Asks for confirmation before selling crews or accessories: lists rare or trained ones, and shows the price for
// removing them from ships.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"

class UniversalItemData;

bool IsRareOrTrained(const CrewItemData& crew);
std::string ListOfPrecious(const CrewList& crews);  // text to append to a question; may be empty
Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds);
