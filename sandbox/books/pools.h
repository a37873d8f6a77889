// The random rewards of the table item_pool.
#pragma once

#include "sandbox/books/books.h"

namespace sandbox {

Item DrawFromPool(Dice& dice, int poolId);

}  // namespace sandbox
