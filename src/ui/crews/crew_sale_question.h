// Asks before crews or accessories are sold: it names those that are rare or trained, and what it costs that some leave
// their ships first.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"

class UniversalItemData;

bool IsRareOrTrained(const CrewItemData& crew);
std::string ListOfPrecious(const CrewList& crews);  // the end of a question; empty when there are none among them
Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds);
