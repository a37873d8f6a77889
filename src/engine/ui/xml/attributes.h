#pragma once

#include <pugixml.hpp>
#include <string>
#include <vector>

#include "base/names.h"
#include "engine/math.h"
#include "engine/text/text_layout.h"
#include "engine/tween.h"

namespace ui {

class Controller;
class Package;

using XmlNode = pugi::xml_node;
using XmlAttribute = pugi::xml_attribute;

std::vector<float> ReadNumbers(const XmlAttribute& attribute);                     // such as "12,40.5"
Vector2 ReadVector(const XmlAttribute& attribute, const Vector2& otherwise = {});  // "12" means {12, 12}
std::vector<std::string> Split(std::string_view text, char separator);             // leaves out empty parts

// In the XML, enumerators begin with a lower-case letter: "check" means ButtonKind::Check.
template <class Enum>
Enum ReadEnum(const XmlAttribute& attribute, Enum otherwise) {
    std::string name = attribute.value();
    if (!name.empty()) name[0] = static_cast<char>(std::toupper(name[0]));
    return EnumValue<Enum>(name).value_or(otherwise);
}
TextAlign ReadTextAlign(const XmlAttribute& attribute, TextAlign otherwise);
Ease ReadEase(const XmlAttribute& attribute);

// Returns the URL of the named package item: "Panel" is in this package, "Common/Panel" in the package "Common".
// Complete URLs and asset paths stay unchanged.
std::string ReadUrl(const XmlAttribute& attribute, const Package& package);

// Finds a page by name, else by number.
int PageOf(const Controller& controller, const std::string& page);
std::vector<int> PagesOf(const Controller& controller, std::string_view pages);

}  // namespace ui
