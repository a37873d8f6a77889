#include "base/gathered.h"

#include <gtest/gtest.h>

#include <string>

namespace {

struct Convoy {
    std::string ships;
};

// As if the linker had put a file from the end of the alphabet first.
const GatheredBlock kFromTheLastFile(
    "~last.cpp", 1, +[](Convoy& convoy) { convoy.ships += "tug"; });

GATHERED(Convoy& convoy) { convoy.ships += "tanker "; }
GATHERED(Convoy& convoy, int&) { convoy.ships += "of another list "; }
GATHERED(Convoy& convoy) { convoy.ships += "escort "; }

}  // namespace

TEST(Gathered, TheBlocksOfAListRunByFileAndLine) {
    Convoy convoy;
    RunGathered(convoy);
    EXPECT_EQ(convoy.ships, "tanker escort tug");
}
