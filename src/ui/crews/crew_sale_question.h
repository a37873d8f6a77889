// Asks for confirmation before selling crews or accessories, and lists rare or trained ones.
#pragma once

#include "base/task.h"
#include "items/crew_item_data.h"

class UniversalItemData;

bool IsRareOrTrained(const CrewItemData& crew);
std::string ListOfPrecious(const CrewList& crews);  // a warning about rare or trained crews, or an empty text
Task<bool> PlayerSellsCrews(CrewList crews, std::shared_ptr<UniversalItemData> proceeds);
