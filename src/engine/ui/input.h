// A text field.
#pragma once

#include "engine/ui/text.h"

namespace ui {

enum class Key { Backspace, Delete, Left, Right, Home, End, Enter, Copy, Cut, Paste };  // Copy copies the whole text

class Input : public Text {
public:
    Input();
    void Dispose() override;

    int maxLength = 0;  // in UTF-16 units; 0: unlimited
    bool numbersOnly = false;
    bool severalLines = false;
    bool isPassword = false;

    void SetPrompt(const std::string& prompt);  // shown while the text is empty; may be a key of the text tables

    // Raised only when the player types.
    Event<> onChanged;
    Event<> onSubmit;  // raised by the enter key in a single-line field
    Event<> onFocusLost;

    bool HasFocus() const { return mHasFocus; }
    void Focus();
    void PutCaretAt(const Vector2& stagePoint);
    void Unfocus();

    void SetText(const std::string& text) override;
    void Type(const std::string& text);
    void Press(Key key);

    // Shows the unfinished text of an input method.
    void Compose(const std::string& text);
    Rect CaretOnStage() const;  // where the input method should show its candidates

    Object* HitTest(const Vector2& stagePoint) override { return Object::HitTest(stagePoint); }

protected:
    std::vector<TextRun> Runs(const TextStyle& style) const override;
    void DrawContent(DrawList& list) override;

private:
    void Replace(size_t from, size_t to, const std::string& text);
    size_t Before(size_t place) const;
    size_t After(size_t place) const;
    Rect CaretPlace() const;
    Vector2 ScrollShift() const;
    void Blink();

    std::string mPrompt, mComposed;
    size_t mCaret = 0;  // in bytes
    bool mHasFocus = false, mCaretShown = false;
    int64_t mBlinking = 0;
};

}  // namespace ui
