// Text in one style.
#pragma once

#include <optional>

#include "engine/text/text_layout.h"
#include "engine/ui/object.h"

namespace ui {

class Text : public Object {
public:
    const std::string& GetText() const override { return mText; }
    void SetText(const std::string& text) override;
    // Translates the text whenever the language changes, until SetText is called.
    void SetTextKey(const std::string& key);
    const std::string& TextKey() const { return mKey; }

    // Shortens the text to the width in customData["clip"]: an ASCII letter takes one column, a Chinese character two.
    void SetClippedText(const std::string& text);

    const TextStyle& Style() const { return mStyle; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);
    Color GetColor() const override { return mStyle.color; }
    void SetColor(const Color& color) override;
    void SetAlign(TextAlign across, TextAlign down);

    enum class Fit { Box, Height, Both };  // what adapts to the text: nothing, the height, or width and height
    void SetFit(Fit fit);
    void SetWrap(bool wraps);
    void SetShrinks(bool shrinks);  // reduces the font size until the text fits into its box

    Vector2 TextSize() const { return Layout().size; }
    const TextLayout& Layout() const;

    Object* HitTest(const Vector2& stagePoint) override;

protected:
    virtual std::vector<TextRun> Runs(const TextStyle& style) const { return {{mText, style, {}, {}}}; }
    void DrawContent(DrawList& list) override;
    void OnSized() override;
    void Changed();

private:
    TextLayout LayOut(const TextStyle& style) const;
    void FitSize();

    std::string mText, mKey;
    TextStyle mStyle;
    TextBox mBox;
    Fit mFit = Fit::Both;
    bool mShrinks = false, mFitting = false;
    float mEnlarged = 1;
    mutable float mStageScale = 0;  // stage scale for which the layout was made
    mutable std::optional<TextLayout> mLayout;
};

}  // namespace ui
