/*
 * Builds a component and everything in it from a package item's XML. MakeComponent creates an
 * object of the right class, and Read fills it in a fixed order: root properties, controllers,
 * children, transitions and masks, because later steps look up by name what earlier ones added.
 * ChildrenReader walks through nested groups but adds the objects to the one component. Nested
 * components come back to MakeComponent through MakeChild. Groups are arranged and controllers
 * applied at the end, once everything exists.
 */
#include "engine/ui/xml/component_reader.h"

#include "engine/ui/combo_box.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/slider.h"
#include "engine/ui/xml/child_reader.h"
#include "engine/ui/xml/page_reader.h"
#include "engine/ui/xml/place_reader.h"
#include "engine/ui/xml/transition_reader.h"

namespace ui {

namespace {

constexpr int kDeepest = 40;  // maximum depth of nested components

// A maker registered for the item's URL takes precedence over "kind". A missing or unknown kind
// gives a plain component.
Component* MakeOfItsClass(const PackageItem& item) {
    if (const auto maker = Packages::Instance().FindMaker(item.url)) return maker();
    const std::string_view kind = item.source.attribute("kind").value();
    if (kind == "button") return Make<Button>();
    if (kind == "bar") return Make<ProgressBar>();
    if (kind == "slider") return Make<Slider>();
    if (kind == "combo") return Make<ComboBox>();
    return Make<Component>();
}

void ReadRoot(Component& component, const PackageItem& item) {
    const XmlNode& source = item.source;
    const Vector2 size = ReadVector(source.attribute("size"), {100, 100});
    component.SetName(item.name);
    // The same size serves as source size and starting size. A "use" element can later change the
    // second through ReadSize.
    component.SetSource(item.url, size);
    component.SetSize(size);
    component.SetCatchesTouches(std::string_view(source.attribute("touch").value()) != "children");
    component.SetClipping(source.attribute("clip").as_bool());
    component.needsRest = source.attribute("needs-rest").as_bool();
    const Vector2 pivot = ReadVector(source.attribute("pivot"));
    component.SetPivot(pivot.x, pivot.y);
    if (const XmlAttribute scroll = source.attribute("scroll")) {
        ScrollPane& pane = component.MakeScrollable();
        // Each direction is switched off only by the name of the other one. "vertical" leaves only
        // vertical scrolling, and a value that is neither name allows both.
        pane.horizontal = std::string_view(scroll.value()) != "vertical";
        pane.vertical = std::string_view(scroll.value()) != "horizontal";
    }
    if (auto* button = dynamic_cast<Button*>(&component)) {
        // This is the base value for every use of the component. ReadButton may replace it
        // afterwards for a single use.
        button->kind = ReadEnum(source.attribute("mode"), ButtonKind::Common);
        button->sound = ReadUrl(source.attribute("sound"), *item.package);
    }
    if (auto* combo = dynamic_cast<ComboBox*>(&component))
        combo->dropDownUrl = ReadUrl(source.attribute("drop-down"), *item.package);
}

void ReadController(Component& component, const XmlNode& node) {
    auto pages = Split(node.attribute("pages").value(), ' ');
    // Numbered pages are appended to the named ones: pages="a b" with count="2" gives "a", "b",
    // "0" and "1".
    for (int i = 0, count = node.attribute("count").as_int(); i < count; ++i) pages.push_back(std::to_string(i));
    Controller* controller = component.AddController(node.attribute("name").value(), std::move(pages));
    if (const XmlAttribute selected = node.attribute("selected"))
        controller->SetSelectedIndexSilently(PageOf(*controller, selected.value()));
}

// Reads child elements at all group depths and remembers the groups, so that they can be arranged
// after building. It holds references, so the component and the package must outlive it.
class ChildrenReader {
public:
    ChildrenReader(Component& component, const Package& package) : mComponent(component), mPackage(package) {}

    void Read(const XmlNode& parent, Group* group) {
        for (const XmlNode& node : parent.children()) {
            const std::string_view tag = node.name();
            // These elements aren't children. Controllers and transitions are read by the free
            // function Read, and "on" by ReadPages.
            if (tag == "controller" || tag == "transition" || tag == "on") continue;
            // ReadGroup registers the group with the component itself, so only other objects go
            // through AddChild. By the time it returns, the group's contents have been read too.
            Object* child = IsGroup(node) ? ReadGroup(node) : MakeChild(node, mComponent, mPackage);
            if (!IsGroup(node)) mComponent.AddChild(child);
            child->SetName(node.attribute("name").value());
            ReadLook(*child, node);
            // A row, column or grid decides where its children go, so only their size is read.
            // Children of a plain "group" are placed relative to the component, like those outside
            // any group.
            if (group && group->Layout().flow != Flow::None) ReadSize(*child, node);
            else ReadPlace(*child, node, mComponent);
            if (group) group->Add(child, node.attribute("grow").as_float());
            ReadPages(*child, node, mComponent, mPackage);
            // Last, so that the child has its name, look, size and page rules when it is told that
            // it is complete.
            if (auto* component = dynamic_cast<Component*>(child)) component->OnConstructed();
        }
    }

    const std::vector<Group*>& Groups() const { return mGroups; }

private:
    Group* ReadGroup(const XmlNode& node) {
        auto* group = Make<Group>();
        mComponent.AddChildGroup(group);
        // Stored before the contents are read, so an outer group precedes the groups inside it,
        // and Read arranges them in that order.
        mGroups.push_back(group);
        group->SetLayout(ReadGroupLayout(node));
        Read(node, group);
        return group;
    }

    Component& mComponent;
    const Package& mPackage;
    std::vector<Group*> mGroups;
};

void Read(Component& component, const PackageItem& item) {
    const XmlNode& source = item.source;
    component.SetBuilding(true);
    ReadRoot(component, item);
    for (const XmlNode& node : source.children("controller")) ReadController(component, node);
    ChildrenReader children(component, *item.package);
    children.Read(source, nullptr);
    for (const XmlNode& node : source.children("transition")) ReadTransition(node, component, *item.package);
    // Needs the children to exist. If both attributes are present, "hole" is applied after "mask".
    if (const XmlAttribute mask = source.attribute("mask")) component.SetMask(component.GetChild(mask.value()));
    if (const XmlAttribute hole = source.attribute("hole")) component.SetMask(component.GetChild(hole.value()), true);
    component.BindMembers();
    component.SetBuilding(false);

    for (Group* group : children.Groups()) group->Arrange();
    // The starting pages were selected silently, so the controllers are applied here, after all
    // children and their rules have been added.
    for (int i = 0; Controller* controller = component.GetControllerAt(i); ++i) component.ApplyController(*controller);
    component.OnChildResized();
}

}  // namespace

Component* MakeComponent(const PackageItem& item) {
    static int depth = 0;
    // The destructor lowers the count on a normal return and on an exception alike, so a failed
    // build doesn't use up depth for later ones.
    const struct Level {
        Level() { ++depth; }
        ~Level() { --depth; }
    } level;
    // The outermost component counts as 1, so 40 levels work and the 41st throws. This stops a
    // component that uses itself before the recursion exhausts the stack.
    if (depth > kDeepest) throw std::runtime_error(fmt::format("the component {} contains itself", item.name));
    Component* component = MakeOfItsClass(item);
    try {
        Read(*component, item);
    } catch (...) {
        // The caller never receives the pointer if reading fails, so the half-built component must
        // be disposed of here before the exception goes on.
        component->Dispose();
        throw;
    }
    return component;
}

}  // namespace ui
