// One line of text. What is too long for its place runs to its end and back.
#pragma once

#include "engine/tween.h"
#include "ui/common/UI_ScrollingText_Layout.h"

namespace common {

class UI_ScrollingText : public UI_ScrollingText_Layout {
public:
    const std::string& GetText() const override;
    void SetText(const std::string& text) override;
    void SetFontSize(float size);

protected:
    void OnStageChanged(bool onStage) override;
    void OnSized() override;

private:
    void Scroll();

    Ref<Tween> mScrolling;
};

}  // namespace common
