// Expands an address that stands for several pictures: "Road/Map_[3]" means Road/Map_1, Road/Map_2 and Road/Map_3.
#pragma once

#include <string>
#include <vector>

// Empty if the address has no number in brackets.
std::vector<std::string> NumberedPictures(const std::string& address);
