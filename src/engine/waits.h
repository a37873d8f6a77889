// Steps of a frame that a task can wait for.
#pragma once

#include "base/task.h"
#include "engine/frame.h"

inline auto EndOfFrame() { return WaitOn(Frame::Instance().ends, 1); }  // continues after the frame was drawn
inline auto NextFixedStep() { return WaitOn(Frame::Instance().fixedSteps, 1); }
