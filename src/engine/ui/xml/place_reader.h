// Where a child stands: by its position, by distances to the component's edges, or in a row, a column or a grid.
#pragma once

#include "engine/ui/group.h"
#include "engine/ui/xml/attributes.h"

namespace ui {

inline bool IsGroup(const XmlNode& node) {
    const std::string_view tag = node.name();
    return tag == "row" || tag == "column" || tag == "grid" || tag == "group";
}
GroupLayout ReadGroupLayout(const XmlNode& node);

// Whether these sides are given, and do not follow from what it shows.
bool HasWidth(const XmlNode& node);
bool HasHeight(const XmlNode& node);

void ReadSize(Object& object, const XmlNode& node);
void ReadPlace(Object& object, const XmlNode& node, Component& parent);  // and the size

}  // namespace ui
