/*
 * Declares the function that adds an animation, read from XML, to a component.
 */
#pragma once

#include "engine/ui/xml/attributes.h"

namespace ui {

class Component;

void ReadTransition(const XmlNode& node, Component& component, const Package& package);

}  // namespace ui
