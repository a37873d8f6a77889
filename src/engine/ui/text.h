// Text in one style. It is as large as its text, or fills a given box.
#pragma once

#include <optional>

#include "engine/text/text_layout.h"
#include "engine/ui/object.h"

namespace ui {

class Text : public Object {
public:
    const std::string& GetText() const override { return mText; }
    void SetText(const std::string& text) override;
    // A text of the text tables: it changes with the language until SetText gives another one.
    void SetTextKey(const std::string& key);
    const std::string& TextKey() const { return mKey; }

    // Shortened to the width that the package allows, by its custom data "clip".
    void SetClippedText(const std::string& text);

    const TextStyle& Style() const { return mStyle; }
    void SetStyle(const TextStyle& style);
    void SetFontSize(float size);
    Color GetColor() const override { return mStyle.color; }
    void SetColor(const Color& color) override;
    void SetAlign(TextAlign across, TextAlign down);

    enum class Fit { Box, Height, Both };  // what follows the text: nothing, the height, the width as well
    void SetFit(Fit fit);
    void SetWrap(bool wraps);
    void SetShrinks(bool shrinks);  // smaller letters until it fits into its box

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
    float mEnlarged = 1;            // by the components around it
    mutable float mStageScale = 0;  // of the layout: its letters are made for the pixels of the window
    mutable std::optional<TextLayout> mLayout;
};

}  // namespace ui
