/*
 * Keeps a text with its style and box, and lays it out only when the result is asked for. Setters
 * go through Changed, which drops the cached layout, adapts the object's size and requests a
 * redraw. Layout fills the cache again and shrinks the font where that is allowed. Because
 * measuring, fitting and drawing all use Layout, they agree on the same line breaks and font size.
 */
#include "engine/ui/text.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "base/text.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"

namespace ui {

namespace {

constexpr float kSmallestShare = 0.4f;           // minimum font size of shrinking texts, as a share of the normal size
constexpr float kSmallestShareForAWord = 0.75f;  // texts shrink down to this share of their size to keep words whole

// Finds two letters that are neighbours in the text but stand on different lines. A break at a
// space or hyphen does not count.
bool SplitsAWord(const TextLayout& layout, const std::vector<TextRun>& runs) {
    std::string text;
    for (const TextRun& run : runs) text += run.text;
    const auto isLetter = [&](size_t at) { return at < text.size() && std::isalpha(static_cast<uint8_t>(text[at])); };
    return std::ranges::adjacent_find(layout.places, [&](const TextPlace& one, const TextPlace& next) {
               return one.line != next.line && one.offset + 1 == next.offset && isLetter(one.offset) &&
                      isLetter(next.offset);
           }) != layout.places.end();
}

// The smaller of two estimates: "ab" has 2 units and 2 bytes, so min(4, 2) = 2; one Chinese
// character has 1 unit and 3 bytes, so min(2, 3) = 2.
int ClipWidth(const std::string& text) { return std::min(2 * Utf16Length(text), static_cast<int>(text.size())); }

std::string Clipped(std::string text, int limit) {
    // A limit below 1 means no limit. The dots come on top of the limit: "abcdef" with limit 4
    // becomes "abcd...".
    if (limit < 1 || ClipWidth(text) <= limit) return text;
    while (!text.empty() && ClipWidth(text) > limit) text = Utf16Start(text, Utf16Length(text) - 1);
    return text + "...";
}

}  // namespace

void Text::SetText(const std::string& text) {
    // Cleared even if the text stays the same, so that a later language change does not replace it
    // with a translation.
    mKey.clear();
    if (text == mText) return;
    mText = text;
    Changed();
}

void Text::SetTextKey(const std::string& key) {
    Texts& texts = Texts::Instance();
    SetText(texts.localize ? texts.localize(key) : key);
    mKey = key;
    texts.onLanguageChanged.Add(this, [this] {
        if (mKey.empty()) Changed();  // lays the text out again, because the new language can use other fonts
        else SetTextKey(mKey);
    });
}

void Text::SetClippedText(const std::string& text) {
    // Stays 0 if there is no "clip" entry or it does not start with a number, and the text is then
    // kept whole.
    int limit = 0;
    if (const auto clip = customData.find("clip"); clip != customData.end())
        std::from_chars(clip->second.data(), clip->second.data() + clip->second.size(), limit);
    SetText(Clipped(text, limit));
}

void Text::SetStyle(const TextStyle& style) {
    mStyle = style;
    Changed();
}

void Text::SetFontSize(float size) {
    mStyle.size = size;
    Changed();
}

void Text::SetColor(const Color& color) {
    if (color == mStyle.color) return;
    mStyle.color = color;
    Changed();
}

void Text::SetAlign(TextAlign across, TextAlign down) {
    mBox.align = across;
    mBox.verticalAlign = down;
    Changed();
}

void Text::SetFit(Fit fit) {
    mFit = fit;
    Changed();
}

void Text::SetWrap(bool wraps) {
    mBox.wrap = wraps;
    Changed();
}

void Text::SetShrinks(bool shrinks) {
    mShrinks = shrinks;
    Changed();
}

// --- Layout

void Text::Changed() {
    // Must come before FitSize, which would otherwise measure the old layout.
    mLayout.reset();
    FitSize();
    Redraw();
}

void Text::FitSize() {
    if (mFit == Fit::Box) return;
    // Lets OnSized ignore the size set here; it would otherwise drop the layout just measured and
    // start fitting again.
    mFitting = true;
    const Vector2 size = TextSize();
    SetSize(mFit == Fit::Both ? size.x : Width(), size.y);
    mFitting = false;
}

void Text::OnSized() {
    if (mFitting) return;
    mLayout.reset();
    FitSize();
}

TextLayout Text::LayOut(const TextStyle& style) const {
    TextBox box = mBox;
    // A side that follows the text is passed as 0, because its current size must not influence the
    // layout.
    box.width = mFit == Fit::Both ? 0 : Width();
    box.height = mFit == Fit::Box ? Height() : 0;
    box.pixelsPerUnit = Stage::Instance().ContentScale() * mEnlarged;
    return LayOutText(Runs(style), box);
}

const TextLayout& Text::Layout() const {
    if (mLayout) return *mLayout;
    // Remembered so that DrawContent notices when the screen size has changed the scale.
    mStageScale = Stage::Instance().ContentScale();
    TextStyle style = mStyle;
    mLayout = LayOut(style);
    // The scale at which the text fits into the box, or into its width if the height follows the text.
    const auto fitting = [&] {
        // The minimum of 1 avoids a division by zero for an empty text.
        const float across = Width() / std::max(1.0f, mLayout->size.x);
        return mFit == Fit::Height ? across : std::min(across, Height() / std::max(1.0f, mLayout->size.y));
    };
    // First tries to keep words whole in steps of 5%. A size of 40 goes down to 29.4 at the
    // lowest, the first step that is not above 30.
    while (mShrinks && mLayout->lines.size() > 1 && style.size > mStyle.size * kSmallestShareForAWord &&
           SplitsAWord(*mLayout, Runs(style))) {
        style.size *= 0.95f;
        mLayout = LayOut(style);
    }
    // Each pass takes off at least 5%, so the loop ends, and at most 30%, because smaller letters
    // can also need fewer lines. A fit of 0.5 turns size 40 into 28 and then measures again. The
    // last step can end below kSmallestShare.
    while (mShrinks && mFit != Fit::Both && fitting() < 1 && style.size > mStyle.size * kSmallestShare) {
        style.size *= std::clamp(fitting(), 0.7f, 0.95f);
        mLayout = LayOut(style);
    }
    return *mLayout;
}

// Lays the text out again if its component is enlarged, to keep letters sharp.
void Text::DrawContent(DrawList& list) {
    constexpr float kSteps = 4;
    const float scale = list.Scale() / Stage::Instance().ContentScale();
    // Rounds to quarters, so that a growing component is not laid out anew for every small change:
    // 1.3 becomes 1.25. Below 1 the normal layout is used.
    const float enlarged = std::max(1.0f, std::round(scale * kSteps) / kSteps);
    if (enlarged != mEnlarged || Stage::Instance().ContentScale() != mStageScale) mLayout.reset();
    // Set before Layout is called, because LayOut uses it for the pixel density.
    mEnlarged = enlarged;
    DrawText(list, Layout());
}

// Texts without listeners let touches through.
Object* Text::HitTest(const Vector2& stagePoint) {
    return onClick.HasListeners() || onTouchBegin.HasListeners() ? Object::HitTest(stagePoint) : nullptr;
}

}  // namespace ui
