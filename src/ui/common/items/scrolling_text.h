// One line of text. If it is slightly too long, its font shrinks; if much too long, it scrolls.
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

    float mFontSize = 0;  // 0 for the layout's size
    Ref<Tween> mScrolling;
};

}  // namespace common
