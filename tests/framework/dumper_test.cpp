#include "framework/dumper.h"

#include <gtest/gtest.h>

#include "protocol/player/custom_data.pb.h"

