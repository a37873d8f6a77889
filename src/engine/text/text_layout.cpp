/*
 * Turns styled runs of text and pictures into positioned rectangles, and draws them. The runs
 * become one list of characters, which gets break positions, then glyphs and widths from shaping,
 * and is then cut into lines that are measured and placed. Later steps refer to characters and
 * glyphs by index, so the steps must run in the order of LayOut. Positions are in box units with y
 * down; glyph images are made for real pixels and scaled back. Shadows, outlines and faces are
 * collected apart so that they can be drawn in layers.
 */
#include "engine/text/text_layout.h"

#include <linebreak.h>
#include <utf8.h>

#include <cmath>

#include "engine/text/fonts.h"

namespace {

constexpr float kLineHeight = 1.3f;   // at font size 1, with room for accents and descenders
constexpr float kLargestGlyph = 400;  // maximum size in pixels for drawing; larger letters are scaled up
// The Unicode object replacement character, which stands for a picture in the character list, so
// that lines can also break around pictures.
constexpr char32_t kPicture = 0xFFFC;

struct ShapedGlyph {
    uint32_t glyph;
    Vector2 offset;
    float advance;
};

struct Character {
    char32_t code;
    size_t offset;  // position in the concatenated texts of all runs, in bytes
    const TextRun* run;
    FontFace* face = nullptr;  // null if an image replaces the character
    float advance = 0;
    // A range in mGlyphs. The count is 0 for characters that were merged into a neighbour's glyph,
    // for line feeds and for pictures.
    uint32_t firstGlyph = 0, glyphCount = 0;
    char breakAfter = LINEBREAK_NOBREAK;
};

struct Line {
    // Indexes into mCharacters, the end exclusive; spaces at the end of the line are included.
    size_t begin, end;
    float width;                 // without spaces at the end
    float above = 0, below = 0;  // extent above and below the baseline
};

bool IsSpace(char32_t code) { return code == ' ' || code == '\t' || code == '\n' || code == 0x3000 || code == 0x200B; }

// Wide punctuation and digits, which AddLastLine does not count as a second character of a line.
bool IsWideMark(char32_t code) { return (code > 0x3000 && code < 0x3040) || (code >= 0xFF00 && code < 0xFF20); }

// Returns whether the character is Chinese punctuation that leaves the right half of its square empty.
bool EndsHalfEmpty(char32_t code) {
    constexpr std::u32string_view kMarks = U"、。，．！？：；）》」』】";
    return kMarks.find(code) != kMarks.npos;
}

bool TakesAnyFace(char32_t code) {  // spaces, joiners and variation selectors use their neighbour's font
    return code <= ' ' || (code >= 0x200B && code <= 0x200F) || (code >= 0xFE00 && code <= 0xFE0F) || code == 0x2060;
}

// Replaces characters that crash the line break library: U+FFFF and regional indicators (halves of flags).
char32_t CodeForBreaks(char32_t code) {
    const bool isHalfAFlag = code >= 0x1F1E6 && code <= 0x1F1FF;
    return isHalfAFlag || code == 0xFFFF ? U'A' : code;
}

// Stacked accents that would reach into other lines are left out.
bool ReachesOtherLines(FontFace& face, const hb_glyph_info_t& info, const hb_glyph_position_t& position) {
    // The limits are 1.2 em above and half an em below the baseline. HarfBuzz has y up and a
    // negative ink height, so top + ink.height is the lower edge. Glyphs without a vertical offset
    // are kept whatever their height.
    constexpr int kHighest = FontFace::kUnits * 12 / 10, kLowest = -FontFace::kUnits / 2;
    hb_glyph_extents_t ink;
    if (position.y_offset == 0 || !hb_font_get_glyph_extents(face.Shaping(), info.codepoint, &ink)) return false;
    const int top = position.y_offset + ink.y_bearing;
    return top > kHighest || top + ink.height < kLowest;
}

class Layouter {
public:
    Layouter(const std::vector<TextRun>& runs, const TextBox& box) : mRuns(runs), mBox(box) {}

    // Can be called only once, since the result is moved out and the lists stay filled.
    TextLayout LayOut() {
        ReadCharacters();
        FindBreaks();
        Shape();
        BreakLines();
        MeasureLines();
        Place();
        return std::move(mLayout);
    }

private:
    void ReadCharacters() {
        size_t textStart = 0;
        for (const TextRun& run : mRuns) {
            // A run with an image gives one character for the picture, followed by those of its
            // text, if it has any.
            if (run.picture.image) {
                mCharacters.push_back({kPicture, textStart, &run});
                mCharacters.back().advance = run.pictureSize.x;
            }
            const std::string text = utf8::is_valid(run.text) ? run.text : utf8::replace_invalid(run.text);
            const auto& faces = Fonts::Instance().Faces(run.style.font, run.style.bold);
            for (auto place = text.begin(); place != text.end();) {
                const auto offset = static_cast<size_t>(place - text.begin());
                const char32_t code = utf8::next(place, text.end());
                if (code == '\r') continue;
                // Offsets must fit the caller's text, but a replaced byte grows to three. In a run
                // of two invalid bytes and a "b", the "b" is found at 6 and limited to the run's
                // size, 3.
                Character character{code, textStart + std::min(offset, run.text.size()), &run};
                // The face is taken over only within the same run and not from a picture, which
                // has none. This keeps a space from splitting a word group into parts that are
                // shaped separately.
                const bool stays = TakesAnyFace(code) && !mCharacters.empty() && mCharacters.back().run == &run &&
                                   mCharacters.back().face;
                character.face = stays ? mCharacters.back().face : &Fonts::FaceFor(code, faces);
                mCharacters.push_back(character);
            }
            textStart += run.text.size();
        }
    }

    void FindBreaks() {
        // The library needs its tables prepared once before the first search.
        static const bool ready = (init_linebreak(), true);
        if (!ready || mCharacters.empty()) return;
        std::vector<utf32_t> codes;
        // One code for each character, so that breaks[i] belongs to mCharacters[i].
        for (const Character& character : mCharacters) codes.push_back(CodeForBreaks(character.code));
        std::vector<char> breaks(codes.size());
        set_linebreaks_utf32(codes.data(), codes.size(), "", breaks.data());
        for (size_t i = 0; i < codes.size(); ++i) mCharacters[i].breakAfter = breaks[i];
    }

    void Shape() {
        for (size_t begin = 0; begin < mCharacters.size();) {
            size_t end = begin + 1;
            const Character& first = mCharacters[begin];
            // HarfBuzz shapes with one font at a time, so a part ends where the run or the face
            // changes. Pictures are skipped and keep the width set in ReadCharacters.
            while (end < mCharacters.size() && mCharacters[end].run == first.run && mCharacters[end].face == first.face)
                ++end;
            if (first.face) ShapePart(begin, end);
            begin = end;
        }
    }

    void ShapePart(size_t begin, size_t end) {
        static const std::unique_ptr<hb_buffer_t, decltype(&hb_buffer_destroy)> buffer(hb_buffer_create(),
                                                                                       hb_buffer_destroy);
        hb_buffer_reset(buffer.get());
        for (size_t i = begin; i < end; ++i) {
            const char32_t code = mCharacters[i].code;
            // The index is passed as the cluster, by which the glyphs are assigned to their
            // characters below. Tabs and line feeds are shaped as spaces, so that they don't show
            // the symbol for missing characters.
            hb_buffer_add(buffer.get(), code < ' ' ? ' ' : code, static_cast<unsigned>(i));
        }
        // hb_buffer_add does not set the content type, which the guess of script and direction
        // requires.
        hb_buffer_set_content_type(buffer.get(), HB_BUFFER_CONTENT_TYPE_UNICODE);
        hb_buffer_guess_segment_properties(buffer.get());
        const bool isRightToLeft = HB_DIRECTION_IS_BACKWARD(hb_buffer_get_direction(buffer.get()));
        constexpr auto everywhere = [](hb_tag_t tag, uint32_t isOn) {
            return hb_feature_t{tag, isOn, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
        };
        // Selects digits as high as capitals, even if the font has old-style figures by default.
        const hb_feature_t features[] = {everywhere(HB_TAG('l', 'n', 'u', 'm'), 1),
                                         everywhere(HB_TAG('l', 'i', 'g', 'a'), 0)};
        // With a letter gap, the second feature is passed too and turns ligatures off, because no
        // gap could be put inside a joined glyph.
        hb_shape(mCharacters[begin].face->Shaping(), buffer.get(), features, mBox.letterGap != 0 ? 2 : 1);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer.get(), &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer.get(), nullptr);
        // At size 32, an advance of 8192 units becomes 8192 * 32 / 16384 = 16.
        const float unit = mCharacters[begin].run->style.size / FontFace::kUnits;
        for (unsigned i = 0; i < count; ++i) {
            const auto& position = positions[i];
            if (ReachesOtherLines(*mCharacters[begin].face, infos[i], position)) continue;
            // Several glyphs may belong to one character, such as a letter and its accent. If
            // several characters form one glyph, it goes to the first of them, and the others keep
            // the width 0.
            Character& character = mCharacters[infos[i].cluster];
            if (character.glyphCount++ == 0) character.firstGlyph = static_cast<uint32_t>(mGlyphs.size());
            const float advance = static_cast<float>(position.x_advance) * unit;
            mGlyphs.push_back(
                {infos[i].codepoint,
                 Vector2(static_cast<float>(position.x_offset), static_cast<float>(-position.y_offset)) * unit,
                 advance});
            character.advance += advance;
        }
        for (size_t i = begin; i < end; ++i) {
            Character& character = mCharacters[i];
            // A line feed takes no room. The gap is added once for each character, not for each
            // glyph, so accents are not pulled away from their letters.
            if (character.code == '\n') character.advance = 0, character.glyphCount = 0;
            else if (character.glyphCount) character.advance += mBox.letterGap;
        }
        if (isRightToLeft) TurnRound(begin, end);
    }

    // Reverses right-to-left text, because later steps work from left to right.
    void TurnRound(size_t begin, size_t end) {
        while (end > begin && IsSpace(mCharacters[end - 1].code)) --end;
        // The glyph ranges move along with the characters, so mGlyphs needs no change. Spaces at
        // the end stay there, where AddLine looks for them.
        std::reverse(mCharacters.begin() + static_cast<ptrdiff_t>(begin),
                     mCharacters.begin() + static_cast<ptrdiff_t>(end));
    }

    void BreakLines() {
        // The small addition absorbs rounding errors, so that text exactly as wide as the box
        // stays on one line.
        const float room = mBox.wrap && mBox.width > 0 ? mBox.width + 0.01f : INFINITY;
        size_t begin = 0, lastBreak = 0;
        float width = 0;
        for (size_t i = 0; i < mCharacters.size(); ++i) {
            const Character& character = mCharacters[i];
            // Spaces may go past the edge, as they are not counted at the end of a line. The test
            // i > begin gives each line at least one character, even in a box narrower than a
            // letter.
            if (width + character.advance > room && !IsSpace(character.code) && i > begin) {
                // Break within a word only if it fills the whole line.
                const size_t end = lastBreak > begin ? lastBreak : i;
                // With a width of 50 and characters 10 wide, "one two" overflows at the "w", index
                // 5. The last break is 4, so the line is [0, 4), and the next starts with the "t"
                // and a width of 10.
                AddLine(begin, end);
                begin = end;
                width = 0;
                for (size_t moved = begin; moved < i; ++moved) width += mCharacters[moved].advance;
            }
            width += character.advance;
            if (character.breakAfter == LINEBREAK_ALLOWBREAK) lastBreak = i + 1;
            // After this, lastBreak may lie before begin; the comparison above then ignores it.
            // Without wrapping, line feeds start no line.
            if (character.code == '\n' && mBox.wrap) {
                AddLastLine(begin, i + 1);
                begin = i + 1;
                width = 0;
            }
        }
        // Empty text still gets one line, so it has a height, and so does the end of a text after
        // a line feed. With no characters, mLines is empty too, so back() is not reached.
        if (begin < mCharacters.size() || mLines.empty() || (mBox.wrap && mCharacters.back().code == '\n'))
            AddLastLine(begin, mCharacters.size());
    }

    // Avoids a last line with a single Chinese character by moving the previous one there too, because most Chinese
    // words have two characters.
    void AddLastLine(size_t begin, size_t end) {
        constexpr size_t kShortLine = 4;
        const auto isHan = [this](size_t i) { return mCharacters[i].code >= 0x3400 && mCharacters[i].code < 0xA000; };
        size_t next = begin + 1;
        while (next < end && (IsSpace(mCharacters[next].code) || IsWideMark(mCharacters[next].code))) ++next;
        // True if the line has one Chinese character, followed at most by spaces and wide marks.
        const bool isAlone = begin < end && isHan(begin) && next == end;
        const size_t before = mLines.empty() ? begin : mLines.back().begin;
        // If ten characters fill the line [0, 10) and one is left, the lines become [0, 9) and [9,
        // 11). The length test comes first, as it also makes the indexes begin - 1 and begin - 2
        // valid. A line feed before begin is not Chinese, so nothing moves over from the paragraph
        // above.
        if (isAlone && begin - before > kShortLine && isHan(begin - 1) &&
            mCharacters[begin - 2].breakAfter == LINEBREAK_ALLOWBREAK) {
            mLines.pop_back();
            AddLine(before, --begin);
        }
        AddLine(begin, end);
    }

    void AddLine(size_t begin, size_t end) {
        size_t visibleEnd = end;
        while (visibleEnd > begin && IsSpace(mCharacters[visibleEnd - 1].code)) --visibleEnd;
        float width = 0;
        for (size_t i = begin; i < visibleEnd; ++i) width += mCharacters[i].advance;
        // Shape added a gap after each character with glyphs; the one after the last would shift
        // centred and right-aligned lines.
        if (visibleEnd > begin && mCharacters[visibleEnd - 1].glyphCount) width -= mBox.letterGap;
        // Leaves out the empty half of the mark, so the visible part aligns with the edge: at an
        // advance of 20, the line counts as 10 narrower.
        if (visibleEnd > begin && EndsHalfEmpty(mCharacters[visibleEnd - 1].code))
            width -= mCharacters[visibleEnd - 1].advance / 2;
        mLines.push_back({begin, end, width});
    }

    // Centres lines on the middle of the capitals, so that text looks centred in a button.
    void MeasureLines() {
        const auto grow = [](Line& line, const TextStyle& style, float height) {
            // At size 20 and a capital height of 0.7, the middle is 7 above the baseline. A height
            // of 26 then gives 20 above and 6 below.
            const float middle = Fonts::Instance().Faces(style.font, style.bold).front()->CapHeight() * style.size / 2;
            line.above = std::max(line.above, height / 2 + middle);
            line.below = std::max(line.below, height / 2 - middle);
        };
        for (Line& line : mLines) {
            for (size_t i = line.begin; i < line.end; ++i) {
                const TextRun& run = *mCharacters[i].run;
                const bool isPicture = !mCharacters[i].face;
                // Characters of one run share a style, so the text is measured once per run in a
                // line, but each picture for itself.
                if (i == line.begin || isPicture || &run != mCharacters[i - 1].run)
                    grow(line, run.style, isPicture ? run.pictureSize.y : run.style.size * kLineHeight);
            }
            // An empty line has no character to measure. It takes the style of the last character
            // or, if there is none, of the first run, or else the default.
            if (line.begin == line.end) {
                const TextStyle style = mCharacters.empty() ? (mRuns.empty() ? TextStyle() : mRuns.front().style)
                                                            : mCharacters.back().run->style;
                grow(line, style, style.size * kLineHeight);
            }
        }
    }

    static float Aligned(TextAlign align, float room, float size) {
        // With room 100 and size 60, the results are 0, 20 and 40. If the content is larger than
        // the room, the result is negative and the content sticks out at the start.
        return align == TextAlign::Start ? 0 : (room - size) * (align == TextAlign::Center ? 0.5f : 1.0f);
    }

    void Place() {
        // The total height must be known before the first line can be aligned vertically. The gap
        // counts between lines only.
        for (const Line& line : mLines) {
            mLayout.size.x = std::max(mLayout.size.x, line.width);
            mLayout.size.y += line.above + line.below + (&line == &mLines.front() ? 0 : mBox.lineGap);
        }
        // Without a fixed width, lines are aligned within the widest one.
        const float boxWidth = mBox.width > 0 ? mBox.width : mLayout.size.x;
        float top = mBox.height > 0 ? Aligned(mBox.verticalAlign, mBox.height, mLayout.size.y) : 0;
        for (const Line& line : mLines) {
            const Rect place{Aligned(mBox.align, boxWidth, line.width), top, line.width, line.above + line.below};
            mLayout.lines.push_back(place);
            PlaceLine(line, place);
            top += place.height + mBox.lineGap;
        }
        // The shadows are in the quads already; outlines follow and faces come last, so no outline
        // or shadow covers a neighbouring letter.
        for (auto* layer : {&mOutlines, &mFaces})
            std::move(layer->begin(), layer->end(), std::back_inserter(mLayout.quads));
    }

    void PlaceLine(const Line& line, const Rect& lineRect) {
        // Rounded to whole pixels: at 2 pixels per unit, 10.3 becomes 21 / 2 = 10.5.
        const float baseline = std::round((lineRect.y + line.above) * mBox.pixelsPerUnit) / mBox.pixelsPerUnit;
        float x = lineRect.x;
        for (size_t i = line.begin; i < line.end; ++i) {
            const Character& character = mCharacters[i];
            const Rect place{x, lineRect.y, character.advance, lineRect.height};
            // Place adds the line's rectangle just before this call, so the last index is this
            // line's.
            const auto lineIndex = static_cast<int>(mLayout.lines.size()) - 1;
            // Characters without glyphs get a place as well, so their offsets in the text can be
            // found too.
            mLayout.places.push_back({character.offset, lineIndex, place});
            const TextStyle& style = character.run->style;
            if (character.face) PlaceGlyphs(character, {x, baseline});
            else PlacePicture(*character.run, {x, baseline});
            if (style.underline && character.advance > 0) AddUnderline(style, x, baseline, character.advance);
            if (!style.link.empty()) AddLink(style.link, lineIndex, place);
            x += character.advance;
        }
    }

    void PlaceGlyphs(const Character& character, Vector2 pen) {
        const TextStyle& style = character.run->style;
        for (uint32_t i = 0; i < character.glyphCount; ++i) {
            const ShapedGlyph& glyph = mGlyphs[character.firstGlyph + i];
            const Vector2 origin = pen + glyph.offset;
            const bool hasShadow = style.shadowOffset != Vector2(0);
            // The shadow has the width of the outline, so it matches the shape of the outlined
            // letter.
            if (hasShadow)
                AddGlyph(mLayout.quads, character, glyph.glyph, origin + style.shadowOffset, style.outline,
                         style.shadowColor);
            if (style.outline > 0)
                AddGlyph(mOutlines, character, glyph.glyph, origin, style.outline, style.outlineColor);
            AddGlyph(mFaces, character, glyph.glyph, origin, 0, style.color);
            pen.x += glyph.advance;
        }
    }

    void AddGlyph(std::vector<TextQuad>& quads, const Character& character, uint32_t index, const Vector2& origin,
                  float outline, const Color& color) {
        const TextStyle& style = character.run->style;
        // Also prevents the division by zero in the next line.
        if (style.size <= 0) return;
        // At size 500 and one pixel per unit, the scale is 400 / 500 = 0.8: the glyph is drawn at
        // 400 pixels, and dividing by 0.8 restores its size in the layout.
        const float scale = std::min(mBox.pixelsPerUnit, kLargestGlyph / style.size), size = style.size * scale;
        outline = std::min(outline, style.size / 2);
        // Small letters are placed in steps of a quarter pixel, because whole pixels would space them unevenly.
        const float steps = size < 32 ? 4 : 1;
        // For small letters, 10.3 is rounded to 10.25, which gives left = 10 and a shift of 0.25.
        // The cache thus holds at most four shifts of a glyph at one size and outline.
        const float x = std::round(origin.x * scale * steps) / steps, left = std::floor(x);
        const Glyph& glyph = Fonts::Instance().FindGlyph(*character.face, index, size, x - left, outline * scale);
        if (!glyph.part.image) return;
        const Rect& pixels = glyph.part.pixels;
        // glyph.top counts upwards from the baseline while y goes down here, so it is subtracted.
        const float top = std::round(origin.y * scale) - static_cast<float>(glyph.top);
        quads.push_back({glyph.part.image,
                         {(left + static_cast<float>(glyph.left)) / scale, top / scale, pixels.width / scale,
                          pixels.height / scale},
                         glyph.part.TextureCoordinates(),
                         color});
    }

    void PlacePicture(const TextRun& run, const Vector2& pen) {
        // The same middle of the capitals as in MeasureLines, so the picture fits the height
        // reserved for it.
        const float middle =
            Fonts::Instance().Faces(run.style.font, run.style.bold).front()->CapHeight() * run.style.size / 2;
        // White keeps the picture's own colours; only the opacity follows the text.
        mFaces.push_back({run.picture.image,
                          {pen.x, pen.y - middle - run.pictureSize.y / 2, run.pictureSize.x, run.pictureSize.y},
                          run.picture.TextureCoordinates(),
                          {1, 1, 1, run.style.color.a}});
    }

    void AddUnderline(const TextStyle& style, float x, float baseline, float width) {
        const float pixel = 1 / mBox.pixelsPerUnit;
        // Whole pixels, but at least one. At size 32 and one pixel per unit, the line is 2 thick
        // and starts 3 below the baseline.
        const float thickness = std::max(pixel, std::round(style.size / 16 / pixel) * pixel);
        const float top = baseline + std::round(style.size * 0.1f / pixel) * pixel;
        mFaces.push_back({nullptr, {x, top, width, thickness}, {-1, -1, 0, 0}, style.color});
    }

    void AddLink(const std::string& link, int line, const Rect& place) {
        if (!mLayout.links.empty()) {
            TextLink& last = mLayout.links.back();
            // Called for each character, this widens the last rectangle up to the character's
            // right edge. On another line the link gets a new rectangle, as one rectangle could
            // not follow the text around the break.
            if (last.link == link && last.line == line) {
                last.place.width = place.Right() - last.place.x;
                return;
            }
        }
        mLayout.links.push_back({link, line, place});
    }

    // These refer to the caller's objects, and characters point into the runs, so both must
    // outlive the Layouter.
    const std::vector<TextRun>& mRuns;
    const TextBox& mBox;
    std::vector<Character> mCharacters;
    std::vector<ShapedGlyph> mGlyphs;
    std::vector<Line> mLines;
    std::vector<TextQuad> mOutlines, mFaces;  // drawn after all shadows
    TextLayout mLayout;
};

}  // namespace

TextLayout LayOutText(const std::vector<TextRun>& runs, const TextBox& box) { return Layouter(runs, box).LayOut(); }

void DrawText(DrawList& list, const TextLayout& layout, const Vector2& place) {
    const auto before = list.state.transform;
    auto& transform = list.state.transform;
    Vector2 origin = list.ToPixels(place);
    const bool isTurned = transform[0].y != 0 || transform[1].x != 0;
    // Glyph images were made for whole pixels, so upright text must start on one to stay sharp.
    // Turned text does not match the pixel grid anyway.
    if (!isTurned) origin = glm::round(origin);
    // Replaces only the translation, so a scale or rotation still applies to the quads. The saved
    // transform is put back at the end for whatever is drawn next.
    transform[2] = origin;
    for (const TextQuad& quad : layout.quads) list.AddRect(quad.image, quad.place, quad.uv, quad.color);
    transform = before;
}
