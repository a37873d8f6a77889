// How an object follows its parent or a sibling that moves or changes its size.
#pragma once

#include "base/names.h"

namespace ui {

ENUM(Relation, Left, Center, Right, LeftToRight, RightToLeft, Top, Middle, Bottom, TopToBottom, BottomToTop, Width,
     Height, Size)

}  // namespace ui
