// Expands an address that stands for several pictures: "Road/Map_[3]" means Road/Map_1, Road/Map_2 and Road/Map_3.
#pragma once

#include <string>
#include <vector>

// Returns an empty list for an address without a number in brackets, such as "Road/Map".
std::vector<std::string> NumberedPictures(const std::string& address);
