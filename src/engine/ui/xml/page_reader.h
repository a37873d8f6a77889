// Reads the attributes that show, hide or change a child on certain pages of a controller.
#pragma once

#include "engine/ui/xml/attributes.h"

namespace ui {

class Component;
class Object;

void ReadPages(Object& object, const XmlNode& node, const Component& parent, const Package& package);

}  // namespace ui
