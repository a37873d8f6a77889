// Reads on which pages a child is shown, and how they change it.
#pragma once

#include "engine/ui/xml/attributes.h"

namespace ui {

class Component;
class Object;

void ReadPages(Object& object, const XmlNode& node, const Component& parent, const Package& package);

}  // namespace ui
