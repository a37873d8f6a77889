// The books of expertise in the player's bag.
#pragma once

#include <memory>
#include <vector>

class CrewEnchantItemData;
struct CrewAttribute;

std::vector<std::shared_ptr<CrewEnchantItemData>> ExpertiseInBag();  // by their type, and in it the most stars first
bool CanImprove(const CrewEnchantItemData& book, const CrewAttribute& learnt);
