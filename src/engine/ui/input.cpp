/*
 * Lets the user edit a text with a caret. Type, Press and Compose receive the input; changes to
 * the text go through Replace, which moves the caret, calls SetText and raises onChanged. Text
 * still being composed is kept apart in mComposed and only shown at the caret by Runs. mCaret is a
 * byte offset into the UTF-8 text, so Before and After step over whole characters. Drawing shifts
 * the text so that the caret stays in view.
 */
#include "engine/ui/input.h"

#include <algorithm>

#include "base/clock.h"
#include "base/text.h"
#include "engine/clipboard.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"

namespace ui {

namespace {

constexpr float kBlinkSeconds = 0.5f;

// UTF-8 marks the second and later bytes of a character with the top bits 10, such as A9 in "é"
// (C3 A9).
bool ContinuesCharacter(char byte) { return (byte & 0xC0) == 0x80; }

}  // namespace

Input::Input() {
    onTouchBegin.Add(this, [this](EventContext& touch) {
        // Focus puts the caret at the end, so PutCaretAt has to follow it.
        Focus();
        PutCaretAt(touch.position);
    });
}

void Input::Dispose() {
    // Stops the blinking and gives up the stage's focus while the object is still intact.
    Unfocus();
    Text::Dispose();
}

// --- Focus

void Input::Focus() {
    if (mHasFocus) return;
    Stage::Instance().SetFocus(this);
    mHasFocus = true;
    Stage::Instance().onBack.Add(this, [this](bool& isTaken) {
        // Must read mHasFocus before Unfocus clears it.
        isTaken |= mHasFocus;
        Unfocus();
    });
    mCaret = GetText().size();
    Blink();
}

void Input::Unfocus() {
    if (!mHasFocus) return;
    Compose("");
    // Cleared before SetFocus, so that a nested call of Unfocus would return at once.
    mHasFocus = mCaretShown = false;
    Clock::Instance().real.Cancel(mBlinking);
    if (Stage& stage = Stage::Instance(); stage.Focused() == this) stage.SetFocus(nullptr);
    Redraw();
    onFocusLost.Raise();
}

void Input::Blink() {
    // Focus starts with the caret hidden, so the first call shows it at once. Each call schedules
    // the next until Unfocus cancels it.
    mCaretShown = !mCaretShown;
    mBlinking = Clock::Instance().real.After(kBlinkSeconds, Guard(this, &Input::Blink));
    Redraw();
}

// Puts the caret before the first character whose middle is right of the finger.
void Input::PutCaretAt(const Vector2& stagePoint) {
    if (GetText().empty() || !mComposed.empty()) return;
    // The layout does not know about scrolling, so the shift applied in DrawContent is taken off
    // again.
    const Vector2 point = StageToLocal(stagePoint) - ScrollShift();
    const TextLayout& layout = Layout();
    int line = 0;
    while (line + 1 < std::ssize(layout.lines) && point.y > layout.lines[line].Bottom()) ++line;
    // Stays at the end if the finger is right of the last character.
    mCaret = GetText().size();
    for (const TextPlace& character : layout.places) {
        if (character.line < line || (character.line == line && point.x > character.place.Center().x)) continue;
        mCaret = std::min(character.offset, GetText().size());
        break;
    }
    mCaretShown = true;
    Redraw();
}

// --- Typing

void Input::SetText(const std::string& text) {
    Text::SetText(text);
    // The old caret may lie beyond the new text or inside a character. A caret of 2 in "aé" would
    // split the "é" and moves back to 1. onChanged is not raised here, only in Replace.
    mCaret = std::min(mCaret, text.size());
    while (mCaret > 0 && mCaret < text.size() && ContinuesCharacter(text[mCaret])) --mCaret;
}

void Input::Type(const std::string& text) {
    Compose("");
    std::string accepted;
    // Works on bytes. The cast to unsigned keeps the bytes of non-ASCII characters, which can be
    // negative as char, while control characters are dropped.
    for (const char c : text)
        if ((!numbersOnly || (c >= '0' && c <= '9')) &&
            (static_cast<unsigned char>(c) >= ' ' || (severalLines && c == '\n')))
            accepted += c;
    // maxLength counts UTF-16 units, and 0 means no limit. With a limit of 10 and 8 units present,
    // 2 more fit; a text that is already longer accepts nothing.
    if (maxLength > 0) accepted = Utf16Start(accepted, std::max(0, maxLength - Utf16Length(GetText())));
    if (!accepted.empty()) Replace(mCaret, mCaret, accepted);
}

void Input::Compose(const std::string& text) {
    if (isPassword || numbersOnly || text == mComposed) return;
    mComposed = text;
    Changed();
}

void Input::Press(Key key) {
    // Keys do nothing until the composed text is typed or dropped.
    if (!mComposed.empty()) return;
    const size_t length = GetText().size();
    switch (key) {
        case Key::Backspace: return Replace(Before(mCaret), mCaret, "");
        case Key::Delete: return Replace(mCaret, After(mCaret), "");
        case Key::Left: mCaret = Before(mCaret); break;
        case Key::Right: mCaret = After(mCaret); break;
        case Key::Home: mCaret = 0; break;
        case Key::End: mCaret = length; break;
        case Key::Copy:
        case Key::Cut:
            if (isPassword || length == 0) return;
            Clipboard::Instance().SetText(GetText());
            // There is no selection, so both keys take the whole text. For Copy the range is empty
            // and Replace returns without a change.
            return Replace(0, key == Key::Cut ? length : 0, "");
        case Key::Paste: return Type(Clipboard::Instance().Text());
        case Key::Enter:
            if (severalLines) Type("\n");
            else onSubmit.Raise();
            return;
    }
    mCaretShown = true;
    Redraw();
}

void Input::Replace(size_t from, size_t to, const std::string& text) {
    if (from == to && text.empty()) return;
    std::string changed = GetText();
    changed.replace(from, to - from, text);
    // Set before SetText, which checks the caret against the new text. Replacing bytes 1 to 3 of
    // "abcd" by "x" gives "axd" with the caret at 2. Listeners run last and find both up to date.
    mCaret = from + text.size();
    SetText(changed);
    onChanged.Raise();
}

size_t Input::Before(size_t place) const {
    // From the end of "aé", 3, it passes the continuation byte at 2 and stops at 1. At 0 it stays.
    while (place > 0 && ContinuesCharacter(GetText()[--place])) {}
    return place;
}

size_t Input::After(size_t place) const {
    const std::string& text = GetText();
    // The second size check keeps text[place] in range when the step reaches the end.
    while (place < text.size() && ++place < text.size() && ContinuesCharacter(text[place])) {}
    return place;
}

// --- Looks

std::vector<TextRun> Input::Runs(const TextStyle& style) const {
    // The composed text splits the real one at the caret and is underlined. It is not part of
    // GetText.
    if (!mComposed.empty()) {
        TextStyle underlined = style;
        underlined.underline = true;
        return {{GetText().substr(0, mCaret), style, {}, {}},
                {mComposed, underlined, {}, {}},
                {GetText().substr(mCaret), style, {}, {}}};
    }
    if (!GetText().empty()) {
        std::string shown = GetText();
        if (isPassword) shown.assign(shown.size(), '*');
        return {{shown, style, {}, {}}};
    }
    TextStyle faint = style;
    faint.color.a *= 0.5f;
    return {{Localized(mPrompt), faint, {}, {}}};
}

void Input::SetPrompt(const std::string& prompt) {
    mPrompt = prompt;
    // Runs translates the prompt each time it is called, so a new language only needs a new
    // layout.
    Texts::Instance().onLanguageChanged.Add(this, [this] { Changed(); });
    Changed();
}

Rect Input::CaretPlace() const {
    const TextLayout& layout = Layout();
    const float width = std::max(2.0f, Style().size / 14);
    if (GetText().empty() && mComposed.empty()) return {0, layout.lines[0].y, width, layout.lines[0].height};
    // The caret stands behind the composed text: at caret 2 with 3 composed bytes, it goes before
    // the first character with offset 5 or more.
    for (const TextPlace& character : layout.places)
        if (character.offset >= mCaret + mComposed.size())
            return {character.place.x, character.place.y, width, character.place.height};
    // No character follows the caret here. After a final line break it belongs on the new last
    // line, otherwise right of the last character.
    const Rect& last =
        layout.places.empty() || GetText().ends_with('\n') ? layout.lines.back() : layout.places.back().place;
    return {last.Right(), last.y, width, last.height};
}

// Returns the shift of the text that keeps the caret visible.
Vector2 Input::ScrollShift() const {
    const Rect caret = CaretPlace();
    // If the caret ends at 130 in a box of width 100, the text moves by -30. The shift is never
    // positive, so a text that fits stays in place.
    return {std::min(0.0f, Width() - caret.Right()), std::min(0.0f, Height() - caret.Bottom())};
}

Rect Input::CaretOnStage() const {
    const Rect caret = CaretPlace();
    const Vector2 shift = ScrollShift();
    return LocalToStage(Rect{caret.x + shift.x, caret.y + shift.y, caret.width, caret.height});
}

void Input::DrawContent(DrawList& list) {
    // Copies the state, so that the last line can restore it.
    const auto [transform, tint, clip, blend] = list.state;
    // The clip is computed before the shift, so it stays on the box while the text moves.
    list.state.clip = clip.Intersection(BoundsAround(transform, Bounds()));
    const Vector2 shift = ScrollShift();
    // The shift is in local units, so it is applied along the transform's own axes and follows
    // scale and rotation.
    list.state.transform[2] += transform[0] * shift.x + transform[1] * shift.y;
    Text::DrawContent(list);
    if (mCaretShown) list.AddRect(CaretPlace(), Style().color);
    list.state = {transform, tint, clip, blend};
}

}  // namespace ui
