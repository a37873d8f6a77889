/*
 * Splits text with tags into runs that each have one style. The reader walks from the front:
 * ReadTag handles a tag at the current place and returns its length, or 0 if there is none, and
 * then one character joins mPending. Flush makes a run of mPending in the style on top of mStyles,
 * so it must come before a style change or a run added directly. Tags that cannot be read stay in
 * the text as they are.
 */
#include "engine/ui/markup.h"

#include <charconv>

#include "engine/ui/packages.h"
#include "engine/ui/texts.h"
#include "engine/ui/theme.h"

namespace ui {

namespace {

constexpr size_t kLongestTag = 4000;  // maximum bytes of a tag with its attributes, or from [loc] to [/loc]

float Number(std::string_view text, float otherwise) {
    // Text that does not start with a number leaves this value as it is. Anything after the number
    // is ignored, so "24px" gives 24, while "0" and "1000" are out of range and give the fallback.
    float value = otherwise;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value > 0 && value < 1000 ? value : otherwise;
}

class MarkupReader {
public:
    MarkupReader(const TextStyle& style, bool plainTagsOnly) : mStyles{{"", style}}, mPlainTagsOnly(plainTagsOnly) {}

    std::vector<TextRun> Read(std::string_view text) {
        while (!text.empty()) {
            const size_t length = ReadTag(text.substr(0, kLongestTag));
            if (length == 0) mPending += text.front();
            text.remove_prefix(std::max<size_t>(length, 1));
        }
        Flush();
        return std::move(mRuns);
    }

private:
    struct Open {
        std::string tag;
        TextStyle style;
    };

    // Returns the length of the tag at the beginning of the text, or 0.
    size_t ReadTag(std::string_view text) {
        // Escapes: "[[]" yields a plain "[". They are tested first, or the bracket would be
        // searched for a tag.
        if (text.starts_with("[[]") || text.starts_with("[<]") || text.starts_with("[=]")) {
            mPending += text[1];
            return 3;
        }
        if (text.starts_with("<img ")) return ReadPicture(text);
        const size_t end = text.front() == '[' ? text.find(']') : text.npos;
        if (end == text.npos) return 0;
        std::string_view tag = text.substr(1, end - 1);
        if (tag.starts_with('/')) return Close(tag.substr(1)) ? end + 1 : 0;
        // Splits at the first equals sign, so "[url=a=b]" has the value "a=b".
        const size_t equals = tag.find('=');
        const std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
        tag = tag.substr(0, equals);
        // Keys come before style tags. The nested reader made by ReadText skips this step, so
        // inserted text cannot insert further text without end.
        if (!mPlainTagsOnly)
            if (const size_t length = ReadText(std::string(tag), text, end + 1)) return length;

        // Starts from the enclosing style, so that nested tags add up.
        TextStyle style = mStyles.back().style;
        if (tag == "color") style.color = Theme::Instance().FindColor(std::string(value));
        else if (tag == "size") style.size = Number(value, style.size);
        else if (tag == "b") style.bold = true;
        else if (tag == "u") style.underline = true;
        else if (tag == "url") style.link = value;
        else return 0;
        Flush();
        mStyles.push_back({std::string(tag), style});
        return end + 1;
    }

    bool Close(std::string_view tag) {
        // Closes only the innermost tag: in "[b][u]x[/b]", the last tag stays as text because u is
        // still open. The first entry, the base style, is never removed.
        if (mStyles.size() < 2 || mStyles.back().tag != tag) return false;
        Flush();
        mStyles.pop_back();
        return true;
    }

    // Replaces a key between two tags, such as [loc]LOC_CONFIRM[/loc], by its text. Returns the length of the key with
    // both tags, or 0 if there are none.
    size_t ReadText(const std::string& tag, std::string_view text, size_t start) {
        const auto& tags = Texts::Instance().tags;
        const auto found = tags.find(tag);
        const std::string closing = "[/" + tag + "]";
        const size_t end = found == tags.end() ? text.npos : text.find(closing, start);
        if (end == text.npos) return 0;
        Flush();
        if (end > start) {
            const std::string content = found->second(std::string(text.substr(start, end - start)));
            // The nested reader has its own stack, so a tag left open in the inserted text ends
            // with it.
            for (TextRun& run : MarkupReader(mStyles.back().style, true).Read(content)) mRuns.push_back(std::move(run));
        }
        return end + closing.size();
    }

    size_t ReadPicture(std::string_view text) {
        const size_t end = text.find("/>");
        if (end == text.npos) return 0;
        const auto attribute = [tag = text.substr(0, end)](std::string_view name) -> std::string_view {
            const size_t at = tag.find(name);
            if (at == tag.npos || at + name.size() + 2 > tag.size()) return "";
            // Skips the equals sign to the opening quote, then reads up to the next quote of the
            // same kind. The check above makes sure that this character exists.
            const size_t begin = at + name.size() + 1;
            return tag.substr(begin + 1, tag.find(tag[begin], begin + 1) - begin - 1);
        };
        Flush();
        const PackageItem* item = Packages::Instance().Find(attribute(" src"));
        // For any other item, the tag disappears without a run.
        if (item && item->kind == PackageItem::Picture) {
            const Picture picture = item->package->GetPicture(*item);
            mRuns.push_back(
                {"",
                 mStyles.back().style,
                 picture.part,
                 {Number(attribute(" width"), picture.size.x), Number(attribute(" height"), picture.size.y)}});
        }
        return end + 2;
    }

    void Flush() {
        if (!mPending.empty()) mRuns.push_back({std::exchange(mPending, {}), mStyles.back().style, {}, {}});
    }

    std::vector<Open> mStyles;
    const bool mPlainTagsOnly;
    std::string mPending;
    std::vector<TextRun> mRuns;
};

}  // namespace

std::vector<TextRun> ReadMarkup(const std::string& text, const TextStyle& style) {
    auto runs = MarkupReader(style, false).Read(text);
    // Gives callers at least one run, which carries the style even if the text is empty.
    if (runs.empty()) runs.push_back({"", style, {}, {}});
    return runs;
}

std::string WithoutMarkup(const std::string& text) {
    std::string words;
    // Picture runs have empty text and so add nothing.
    for (const TextRun& run : ReadMarkup(text, {})) words += run.text;
    return words;
}

}  // namespace ui
