// All classes that a component can contain.
#pragma once

#include "engine/ui/button.h"
#include "engine/ui/combo_box.h"
#include "engine/ui/controller.h"
#include "engine/ui/graph.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/pages.h"
#include "engine/ui/progress_bar.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/slider.h"
#include "engine/ui/transition.h"
