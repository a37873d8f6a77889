// Asks for confirmation before crews or accessories are sold: it lists rare or trained ones, and shows the price for
// removing those on ships.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"

class UniversalItemData;

bool IsRareOrTrained(const CrewItemData& crew);
std::string ListOfPrecious(const CrewList& crews);  // to append to a question; empty if there are none
Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds);
