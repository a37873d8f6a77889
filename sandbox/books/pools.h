// The random rewards of the table item_pool.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

struct Dice;

Item DrawFromPool(Dice& dice, int poolId);

}  // namespace sandbox
