/*
 * Gives a child the rules by which it appears, disappears or changes with the pages of its
 * parent's controllers. ReadPages reads the short "show" attribute and the "on" elements, and
 * passes each change of an "on" element to ReadRule. The rules are collected in the object's
 * PageRules. The component reader applies the controllers later, when all children exist.
 */
#include "engine/ui/xml/page_reader.h"

#include <algorithm>

#include "engine/ui/component.h"
#include "engine/ui/controller.h"
#include "engine/ui/page_rules.h"
#include "engine/ui/theme.h"

namespace ui {

namespace {

// With four pages and {1, 3}, this returns {0, 2}. An empty list gives all pages.
std::vector<int> AllBut(const Controller& controller, const std::vector<int>& pages) {
    std::vector<int> others;
    for (int page = 0; page < controller.PageCount(); ++page)
        if (std::ranges::count(pages, page) == 0) others.push_back(page);
    return others;
}

void ReadRule(Object& object, Controller& controller, const std::vector<int>& pages, const XmlAttribute& change,
              const Package& package) {
    PageRules& rules = object.Pages();
    const std::string_view name = change.name();
    const auto add = [&](PageProperty property, PageRules::Value value) {
        rules.Add(controller, pages, property, std::move(value));
    };
    // Hiding is stored as showing on the other pages: visible="false" for page 1 of three becomes
    // shown on 0 and 2.
    if (name == "visible") return rules.AddShownOn(controller, change.as_bool() ? pages : AllBut(controller, pages));
    if (name == "text") return add(PageProperty::Text, std::string(change.value()));
    if (name == "icon" || name == "src") return add(PageProperty::Icon, ReadUrl(change, package));
    if (name == "color") return add(PageProperty::Color, Theme::Instance().FindColor(change.value()));
    if (name == "xy") return add(PageProperty::Position, ReadVector(change));
    if (name == "size") return add(PageProperty::Size, ReadVector(change));
    if (name == "alpha") return add(PageProperty::Alpha, change.as_float(1));
    if (name == "grayed") return add(PageProperty::Grayed, change.as_bool());
    // Any other name is taken for a controller of the child itself, so a page of the parent can
    // select a page inside a nested component. A name that matches no controller is ignored.
    const auto* component = dynamic_cast<Component*>(&object);
    if (Controller* child = component ? component->GetController(name) : nullptr)
        rules.Add(controller, pages, PageProperty::ChildPage, PageOf(*child, change.value()), child);
}

}  // namespace

void ReadPages(Object& object, const XmlNode& node, const Component& parent, const Package& package) {
    // For example show="c1:1;c2:raid" adds one rule for c1 and one for c2. An entry whose
    // controller the parent lacks is skipped.
    for (const std::string& rule : Split(node.attribute("show").value(), ';')) {
        const auto parts = Split(rule, ':');
        if (Controller* controller = parent.GetController(parts.at(0)))
            object.Pages().AddShownOn(*controller, PagesOf(*controller, parts.at(1)));
    }
    for (const XmlNode& on : node.children("on")) {
        // For example c2="raid boss": the controller c2, and its pages "raid" and "boss".
        const XmlAttribute where = on.first_attribute();
        Controller* controller = parent.GetController(where.name());
        if (!controller) continue;
        const std::vector<int> pages = PagesOf(*controller, where.value());
        // The first attribute is the condition and the others are changes, so the order of
        // attributes in the XML matters here.
        for (XmlAttribute change = where.next_attribute(); change; change = change.next_attribute())
            ReadRule(object, *controller, pages, change, package);
    }
}

}  // namespace ui
