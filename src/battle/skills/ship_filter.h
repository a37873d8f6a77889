// Selects ships by a row's text: "1,2##3" means nation 1 or 2, any ship type, colour 3 and any rarity.
#pragma once

#include <array>
#include <string_view>
#include <vector>

class ShipObject;

// Parses "1,2,x,3", skipping anything that is not an integer.
std::vector<int> IntsOf(std::string_view text);

class ShipFilter {
public:
    explicit ShipFilter(std::string_view text = "");
    bool operator()(const ShipObject* ship) const;

private:
    std::array<std::vector<int>, 4> mAllowed;  // allowed nations, types, colours and rarities; if empty, all
};
