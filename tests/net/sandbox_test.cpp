#include "sandbox/sandbox.h"

#include <gtest/gtest.h>

TEST(Sandbox, CanEndAsSoonAsItHasBegun) {
    for (int i = 0; i < 20; ++i) EXPECT_GT(sandbox::Sandbox().Port(), 0);
}
