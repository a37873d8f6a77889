#include "engine/assets/text_file.h"

#include <fmt/format.h>

#include <charconv>
#include <stdexcept>

namespace {

constexpr int kDeepest = 100;

class Parser {
public:
    Parser(std::string_view text, const std::string& fileName) : mText(text), mFileName(fileName) {}

    std::vector<TextBlock> Blocks() {
        std::vector<TextBlock> blocks;
        while (Peek()) {
            const int line = mLine;
            blocks.push_back(Block(Name(), line));
        }
        return blocks;
    }

private:
    TextBlock Block(std::string type, int line) {
        const Depth depth(*this);
        TextBlock block{std::move(type), "", {}, {}, line};
        if (Peek() == '"') block.name = Quoted();
        Expect('{');
        while (!Take('}')) {
            const int fieldLine = mLine;
            std::string name = Name();
            if (Take('=')) block.fields.push_back({std::move(name), Value()});
            else block.blocks.push_back(Block(std::move(name), fieldLine));
        }
        return block;
    }

    TextValue Value() {
        const Depth depth(*this);
        const char next = Peek();
        TextValue value;
        value.line = mLine;
        if (next == '"') {
            value.kind = TextValue::Text;
            value.text = Quoted();
        } else if (next == '(' || next == '[') {
            ++mNext;
            value.kind = next == '(' ? TextValue::Tuple : TextValue::List;
            while (!Take(next == '(' ? ')' : ']')) value.items.push_back(Value());
        } else if (next == '{') {
            ++mNext;
            value.kind = TextValue::Record;
            while (!Take('}')) {
                std::string name = Name();
                Expect('=');
                value.fields.push_back({std::move(name), Value()});
            }
        } else if (next == '@') {
            ++mNext;
            value.kind = TextValue::Reference;
            value.text = Path();
        } else if (next == '-' || next == '+' || next == '.' || std::isdigit(static_cast<unsigned char>(next))) {
            value.kind = TextValue::Number;
            if (next == '+') ++mNext;
            const auto [end, error] = std::from_chars(mText.data() + mNext, mText.data() + mText.size(), value.number);
            if (error != std::errc()) Fail("a number");
            mNext = end - mText.data();
        } else {
            value.text = Name();
        }
        return value;
    }

    static bool IsNameCharacter(char c) {
        return std::isalnum(static_cast<unsigned char>(c)) || c == '_' || (c & 0x80);
    }

    std::string Name() {
        Peek();
        const size_t start = mNext;
        while (mNext < mText.size() && IsNameCharacter(mText[mNext])) ++mNext;
        if (mNext == start) Fail("a name");
        return std::string(mText.substr(start, mNext - start));
    }

    // Reads a path such as Barrel/Exit. A path with spaces or special characters must be in quotes: @"Gun 1/Exit"
    std::string Path() {
        if (mNext < mText.size() && mText[mNext] == '"') return Quoted();
        const size_t start = mNext;
        while (mNext < mText.size() &&
               (IsNameCharacter(mText[mNext]) || std::string_view("/.-").find(mText[mNext]) != std::string_view::npos))
            ++mNext;
        return std::string(mText.substr(start, mNext - start));
    }

    std::string Quoted() {
        std::string text;
        for (++mNext; mNext < mText.size() && mText[mNext] != '"'; ++mNext) {
            char c = mText[mNext];
            if (c == '\\' && mNext + 1 < mText.size()) {
                c = mText[++mNext];
                if (c == 'n') c = '\n';
            }
            if (c == '\n') ++mLine;
            text += c;
        }
        if (mNext == mText.size()) Fail("a closing quote");
        ++mNext;
        return text;
    }

    // Skips blanks, commas and comments. Returns the next character, or 0 at the end of the text.
    char Peek() {
        for (; mNext < mText.size(); ++mNext) {
            const char c = mText[mNext];
            if (c == '#')
                while (mNext + 1 < mText.size() && mText[mNext + 1] != '\n') ++mNext;
            else if (c == '\n') ++mLine;
            else if (c != ' ' && c != '\t' && c != '\r' && c != ',') return c;
        }
        return 0;
    }

    bool Take(char expected) {
        if (Peek() != expected) {
            if (mNext == mText.size()) Fail(std::string_view(&expected, 1));
            return false;
        }
        ++mNext;
        return true;
    }

    void Expect(char expected) {
        if (!Take(expected)) Fail(std::string_view(&expected, 1));
    }

    [[noreturn]] void Fail(std::string_view expected) const {
        throw std::runtime_error(fmt::format("{}, line {}: expected {}", mFileName, mLine, expected));
    }

    struct Depth {  // limits the nesting of values, which could overflow the stack
        explicit Depth(Parser& parser) : parser(parser) {
            if (++parser.mDepth > kDeepest) parser.Fail("less depth");
        }
        ~Depth() { --parser.mDepth; }
        Parser& parser;
    };

    std::string_view mText;
    const std::string& mFileName;
    size_t mNext = 0;
    int mLine = 1;
    int mDepth = 0;
};

}  // namespace

const TextValue* TextBlock::Find(std::string_view field) const {
    for (const auto& [name, value] : fields)
        if (name == field) return &value;
    return nullptr;
}

std::vector<TextBlock> ParseTextFile(std::string_view text, const std::string& fileName) {
    return Parser(text, fileName).Blocks();
}
