// Text with colours, sizes, pictures and links in it, as markup.h tells.
#pragma once

#include "engine/ui/text.h"

namespace ui {

class RichText : public Text {
public:
    RichText();

    TouchEvent onLinkClick;  // its data is the link's text, a std::string

    Object* HitTest(const Vector2& stagePoint) override;

protected:
    std::vector<TextRun> Runs(const TextStyle& style) const override;

private:
    const TextLink* LinkAt(const Vector2& stagePoint) const;
};

}  // namespace ui
