/*
 * A text box whose helpers hand the prompt and the length limit straight to the input field,
 * without checking or translating them here.
 */
#pragma once

#include "engine/ui/input.h"
#include "ui/common/UI_InputBOX_Layout.h"

namespace common {

class UI_InputBOX : public UI_InputBOX_Layout {
public:
    void SetInputTipsStr(const std::string& tips) { m_InputText->SetPrompt(tips); }
    void SetInputTipsLocId(const std::string& locId) { m_InputText->SetPrompt(locId); }

    void SetInputLengthLimit(int limit) { m_InputText->maxLength = limit; }  // in UTF-16 units
};

}  // namespace common
