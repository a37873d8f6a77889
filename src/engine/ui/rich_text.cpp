/*
 * Lays out marked-up text and reports clicks on its links. HitTest lets touches elsewhere pass
 * through, and the click handler looks the link up again by position to pass its value on through
 * onLinkClick.
 */
#include "engine/ui/rich_text.h"

#include <algorithm>

#include "engine/ui/markup.h"

namespace ui {

RichText::RichText() {
    onClick.Add(this, [this](EventContext& context) {
        const TextLink* link = LinkAt(context.position);
        if (!link) return;
        context.data = link->link;
        // Keeps a click on a link from also reaching the objects that contain the text.
        context.StopPropagation();
        onLinkClick.Raise(context);
    });
}

std::vector<TextRun> RichText::Runs(const TextStyle& style) const { return ReadMarkup(Text::GetText(), style); }

const TextLink* RichText::LinkAt(const Vector2& stagePoint) const {
    const auto& links = Layout().links;
    const Vector2 point = StageToLocal(stagePoint);
    const auto found = std::ranges::find_if(links, [&](const TextLink& link) { return link.place.Contains(point); });
    return found == links.end() ? nullptr : &*found;
}

// Only links take touches.
Object* RichText::HitTest(const Vector2& stagePoint) {
    return LinkAt(stagePoint) ? Object::HitTest(stagePoint) : nullptr;
}

}  // namespace ui
