// Places text in a box. Coordinates are in the caller's units, from the top left.
#pragma once

#include <string>
#include <vector>

#include "engine/draw/draw_list.h"

struct TextStyle {
    std::string font;  // an alias known to Fonts; empty: the default font
    float size = 24;
    Color color;
    bool bold = false;
    bool underline = false;
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vector2 shadowOffset{0, 0};  // (0, 0): no shadow
    Color shadowColor{0, 0, 0, 0.5f};
    std::string link;  // data for click listeners; empty: no link

    bool operator==(const TextStyle&) const = default;
};

struct TextRun {
    std::string text;  // UTF-8; "\n" begins a new line
    TextStyle style;
    ImagePart picture;
    Vector2 pictureSize{0, 0};
};

enum class TextAlign { Start, Center, End };

struct TextBox {
    float width = 0;   // 0: as wide as the text
    float height = 0;  // 0: as high as the text
    bool wrap = true;  // breaks lines at the width; false: one line, ignoring line breaks in the text
    TextAlign align = TextAlign::Start;
    TextAlign verticalAlign = TextAlign::Start;
    float lineGap = 0;
    float letterGap = 0;
    float pixelsPerUnit = 1;  // resolution of the glyphs
};

struct TextQuad {
    std::shared_ptr<Image> image;  // null for an underline
    Rect place;
    Rect uv;
    Color color;
};

struct TextPlace {  // position of one character or image
    size_t offset;  // position in the concatenated texts of all runs, in bytes
    int line;
    Rect place;
};

struct TextLink {  // a clickable rectangle; a link over several lines has one for each
    std::string link;
    int line;
    Rect place;
};

struct TextLayout {
    std::vector<TextQuad> quads;  // in drawing order
    std::vector<TextPlace> places;
    std::vector<TextLink> links;
    std::vector<Rect> lines;  // at least one, even without text
    Vector2 size{0, 0};       // size of the text, which may be smaller or larger than the box
};

TextLayout LayOutText(const std::vector<TextRun>& runs, const TextBox& box);

// `place` is the box's top left corner, rounded to whole pixels for sharpness.
void DrawText(DrawList& list, const TextLayout& layout, const Vector2& place = {});
