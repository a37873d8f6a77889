/*
 * Reads named colours, text styles and frames from XML into maps, and looks them up for the UI.
 * Load takes all colours first, then text styles, then frames, so that styles can name any colour
 * of the theme wherever it stands. Entries of one kind are stored in document order, so they can
 * only build on earlier ones. Loading another theme replaces entries of the same name and keeps
 * the rest.
 */
#include "engine/ui/theme.h"

#include <charconv>
#include <pugixml.hpp>

#include "base/log.h"

namespace ui {

namespace {

template <class T>
const T& Find(const std::map<std::string, T>& all, const std::string& name, const char* what) {
    // Static, because callers receive a reference that must outlive this call.
    static const T plain{};
    const auto found = all.find(name);
    if (found != all.end()) return found->second;
    // An empty name, such as that of a style without "from", quietly gives the defaults.
    if (!name.empty()) LogError("The theme has no {} {}", what, name);
    return plain;
}

}  // namespace

Color Theme::FindColor(const std::string& name) const {
    if (!name.starts_with('#')) return Find(mColors, name, "colour");
    uint32_t value = 0;
    const auto [end, error] = std::from_chars(name.data() + 1, name.data() + name.size(), value, 16);
    // Accepts only # with 6 or 8 hex digits. Comparing the end rejects a name such as #12x456,
    // where parsing stops early.
    if (error != std::errc() || end != name.data() + name.size() || (name.size() != 7 && name.size() != 9)) {
        LogError("No colour: {}", name);
        return {};
    }
    // Adds full opacity: #336699 becomes 0x336699ff, whose red part is 0x33 / 255 = 0.2.
    if (name.size() == 7) value = value << 8 | 0xff;
    const auto part = [value](int shift) { return static_cast<float>(value >> shift & 0xff) / 255; };
    return {part(24), part(16), part(8), part(0)};
}

const TextStyle& Theme::FindTextStyle(const std::string& name) const { return Find(mTextStyles, name, "text style"); }
const FrameStyle& Theme::FindFrame(const std::string& name) const { return Find(mFrames, name, "frame"); }

void Theme::Load(const std::string& xml) {
    pugi::xml_document document;
    // Throws before any map is changed, so the theme loaded so far stays intact.
    if (const auto result = document.load_string(xml.c_str()); !result)
        throw std::runtime_error(fmt::format("the theme cannot be read: {}", result.description()));
    const pugi::xml_node theme = document.child("theme");
    // The fallback is only for a missing attribute. One that names an unknown colour gives the
    // default Color and a log entry.
    const auto color = [this](const pugi::xml_node& node, const char* name, const Color& otherwise) {
        const pugi::xml_attribute attribute = node.attribute(name);
        return attribute ? FindColor(attribute.value()) : otherwise;
    };

    // The value can be hex digits or the name of a colour further up.
    for (const auto& node : theme.children("color"))
        mColors[node.attribute("name").value()] = FindColor(node.attribute("value").value());
    for (const auto& node : theme.children("text")) {
        // A style may extend an earlier one.
        TextStyle style = FindTextStyle(node.attribute("from").value());
        if (const auto font = node.attribute("font")) style.font = font.value();
        style.size = node.attribute("size").as_float(style.size);
        style.color = color(node, "color", style.color);
        style.bold = node.attribute("bold").as_bool(style.bold);
        style.outline = node.attribute("outline").as_float(style.outline);
        style.outlineColor = color(node, "outline-color", style.outlineColor);
        // The attribute is only the vertical offset; setting it resets an inherited horizontal one
        // to 0.
        if (const auto shadow = node.attribute("shadow")) style.shadowOffset = {0, shadow.as_float()};
        style.shadowColor = color(node, "shadow-color", style.shadowColor);
        mTextStyles[node.attribute("name").value()] = style;
    }
    for (const auto& node : theme.children("frame")) {
        // A copy, so that the changes below leave the extended frame as it is.
        FrameStyle frame = FindFrame(node.attribute("from").value());
        // "top" and "bottom" win over "fill", which wins over the inherited colours. With a white
        // fill and a red top, the frame runs from red to white.
        frame.top = color(node, "top", color(node, "fill", frame.top));
        frame.bottom = color(node, "bottom", color(node, "fill", frame.bottom));
        frame.border = color(node, "border", frame.border);
        frame.borderWidth = node.attribute("border-width").as_float(frame.borderWidth);
        frame.radius = node.attribute("radius").as_float(frame.radius);
        frame.shadow = color(node, "shadow", frame.shadow);
        frame.shadowSize = node.attribute("shadow-size").as_float(frame.shadowSize);
        frame.shine = color(node, "shine", frame.shine);
        mFrames[node.attribute("name").value()] = frame;
    }
}

}  // namespace ui
