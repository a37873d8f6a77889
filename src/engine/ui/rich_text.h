// Text with markup for colours, sizes, pictures and links; see markup.h.
#pragma once

#include "engine/ui/text.h"

namespace ui {

class RichText : public Text {
public:
    RichText();

    TouchEvent onLinkClick;  // the event's data is the link's [url=…] value, a std::string

    Object* HitTest(const Vector2& stagePoint) override;

protected:
    std::vector<TextRun> Runs(const TextStyle& style) const override;

private:
    const TextLink* LinkAt(const Vector2& stagePoint) const;
};

}  // namespace ui
