// Pauses and resumes all UI animations.
#pragma once

#include "engine/ui/animations.h"

namespace TweenManagerInterface {

inline void PauseAll() { ui::Animations::Instance().SetPaused(true); }
inline void ResumeAll() { ui::Animations::Instance().SetPaused(false); }
inline bool IsGlobalPaused() { return ui::Animations::Instance().IsPaused(); }

}  // namespace TweenManagerInterface
