#pragma once

#include "engine/ui/xml/attributes.h"

namespace ui {

class Component;
class Object;

Object* MakeChild(const XmlNode& node, Component& parent, const Package& package);  // throws for an unknown element

// Reads the attributes that all children can have.
void ReadLook(Object& object, const XmlNode& node);

}  // namespace ui
