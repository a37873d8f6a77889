// Reads a child's position, its distances to the component's edges, or its cell in a group.
#pragma once

#include "engine/ui/group.h"
#include "engine/ui/xml/attributes.h"

namespace ui {

inline bool IsGroup(const XmlNode& node) {
    const std::string_view tag = node.name();
    return tag == "row" || tag == "column" || tag == "grid" || tag == "group";
}
GroupLayout ReadGroupLayout(const XmlNode& node);

// Whether the layout file determines the width or height. Otherwise, this dimension depends on the content.
bool HasWidth(const XmlNode& node);
bool HasHeight(const XmlNode& node);

void ReadSize(Object& object, const XmlNode& node);
void ReadPlace(Object& object, const XmlNode& node, Component& parent);  // also reads the size

}  // namespace ui
