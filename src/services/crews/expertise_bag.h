// The books of expertise in the player's bag.
#pragma once

#include <memory>
#include <vector>

class CrewEnchantItemData;
struct CrewAttribute;

std::vector<std::shared_ptr<CrewEnchantItemData>> ExpertiseInBag();  // sorted by type, then by descending stars
bool CanImprove(const CrewEnchantItemData& book, const CrewAttribute& learnt);
