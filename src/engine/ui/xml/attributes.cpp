/*
 * Turns the text of XML attributes into numbers, enumerators, URLs and page indices. A missing
 * attribute reads as empty text in pugixml, so it gives an empty list or URL, or the default
 * value. Only text that is not a number throws.
 */
#include "engine/ui/xml/attributes.h"

#include <charconv>

#include "base/text.h"
#include "engine/ui/controller.h"
#include "engine/ui/packages.h"

namespace ui {

std::vector<float> ReadNumbers(const XmlAttribute& attribute) {
    std::vector<float> numbers;
    const char* next = attribute.value();
    const char* const end = next + std::strlen(next);
    while (next < end) {
        float number = 0;
        // from_chars does not skip spaces, so "12, 40" throws while "12,40" is read.
        const auto [after, error] = std::from_chars(next, end, number);
        if (error != std::errc())
            throw std::runtime_error(fmt::format("no number: {}=\"{}\"", attribute.name(), attribute.value()));
        numbers.push_back(number);
        next = after + (after < end);  // skips the comma
    }
    return numbers;
}

Vector2 ReadVector(const XmlAttribute& attribute, const Vector2& otherwise) {
    const auto numbers = ReadNumbers(attribute);
    // Takes the first and last number, so "12" fills both coordinates.
    return numbers.empty() ? otherwise : Vector2{numbers[0], numbers.back()};
}

std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (const std::string_view part : ::Split(text, separator))
        if (!part.empty()) parts.emplace_back(part);
    return parts;
}

TextAlign ReadTextAlign(const XmlAttribute& attribute, TextAlign otherwise) {
    const std::string_view name = attribute.value();
    if (name == "start") return TextAlign::Start;
    if (name == "center") return TextAlign::Center;
    if (name == "end") return TextAlign::End;
    return otherwise;
}

Ease ReadEase(const XmlAttribute& attribute) {
    const std::string_view name = attribute.value();
    if (name == "linear") return Ease::Linear;
    if (name == "in") return Ease::InQuad;
    if (name == "inout") return Ease::InOutQuad;
    if (name == "back") return Ease::OutBack;
    if (name == "bounce") return Ease::OutBounce;
    // Also the result for an empty or unknown name.
    return Ease::OutQuad;
}

std::string ReadUrl(const XmlAttribute& attribute, const Package& package) {
    const std::string name = attribute.value();
    if (name.empty() || name.find("://") != name.npos || name.starts_with("Assets/")) return name;
    const bool isOwn = name.find('/') == name.npos;
    return Packages::Instance().NormalizeUrl("ui://" + (isOwn ? package.Name() + "/" : "") + name);
}

int PageOf(const Controller& controller, const std::string& page) {
    const int index = controller.PageIndex(page);
    // The name comes first, so a page named "2" wins over page number 2. Text that is neither a
    // name nor a number gives page 0.
    return index >= 0 ? index : std::atoi(page.c_str());
}

std::vector<int> PagesOf(const Controller& controller, std::string_view pages) {
    std::vector<int> indices;
    // Keeps the order and any duplicates.
    for (const std::string& page : Split(pages, ' ')) indices.push_back(PageOf(controller, page));
    return indices;
}

}  // namespace ui
