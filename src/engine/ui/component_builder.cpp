/*
 * Turns the XML source of a package item into a live tree of UI objects. BuildComponent runs one
 * Builder per component, and a `use` element starts another Builder for the component it names, so
 * nesting in the data is recursion here. Inside a build the order matters: controllers come first,
 * then children and groups, then transitions and masks, because the later parts look up the
 * earlier ones by name. Malformed numbers and unknown components throw, and each Builder on the
 * way out disposes what it had begun. Unknown enum words fall back to a default.
 */
#include "engine/ui/component_builder.h"

#include <charconv>
#include <sstream>

#include "engine/ui/combo_box.h"
#include "engine/ui/controller.h"
#include "engine/ui/graph.h"
#include "engine/ui/group.h"
#include "engine/ui/image.h"
#include "engine/ui/input.h"
#include "engine/ui/list.h"
#include "engine/ui/loader.h"
#include "engine/ui/page_rules.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/slider.h"
#include "engine/ui/stage.h"
#include "engine/ui/texts.h"
#include "engine/ui/transition.h"

namespace ui {

// Reads "10,20" as {10, 20}. A missing or empty attribute gives an empty list, which callers use
// to tell "not given" from zero. Blanks are not skipped before a number, so "10, 20" throws.
std::vector<float> ReadNumbers(const pugi::xml_attribute& attribute) {
    std::vector<float> numbers;
    const char* next = attribute.value();
    const char* const end = next + std::strlen(next);
    while (next < end) {
        float number = 0;
        const auto [after, error] = std::from_chars(next, end, number);
        if (error != std::errc())
            throw std::runtime_error(fmt::format("no number: {}=\"{}\"", attribute.name(), attribute.value()));
        numbers.push_back(number);
        // Steps over one separator, but not past the end. After the 10 of "10,20" it lands on the
        // 2, and after the 20 it stays at the end and the loop stops.
        next = after + (after < end);  // the comma
    }
    return numbers;
}

// Takes the first and the last number, so a single one serves both axes: "5" gives {5, 5} and
// "5,8" gives {5, 8}. `otherwise` is used when the attribute is missing or empty.
Vector2 ReadVector(const pugi::xml_attribute& attribute, const Vector2& otherwise) {
    const auto numbers = ReadNumbers(attribute);
    return numbers.empty() ? otherwise : Vector2{numbers[0], numbers.back()};
}

namespace {

// Compared with the number of builds already running, before the new one is counted. So 41
// components can be nested, and the 42nd throws instead of overflowing the stack.
constexpr int kDeepest = 40;  // components in each other

using Node = pugi::xml_node;
using Attribute = pugi::xml_attribute;

// A missing attribute and a word the enum does not know both end in `otherwise`, without an error.
template <class Enum>
Enum ReadEnum(const Attribute& attribute, Enum otherwise) {
    return attribute ? EnumValue<Enum>(attribute.value()).value_or(otherwise) : otherwise;
}

// A missing attribute reads as an empty string, matches no name and so gives `otherwise`.
Align ReadAlign(const Attribute& attribute, Align otherwise = Align::Start) {
    const std::string_view name = attribute.value();
    return name == "start"    ? Align::Start
           : name == "center" ? Align::Center
           : name == "end"    ? Align::End
           : name == "fill"   ? Align::Fill
                              : otherwise;
}

// Text has no "fill": that word, like an unknown one, gives `otherwise`.
TextAlign ReadTextAlign(const Attribute& attribute, TextAlign otherwise) {
    const std::string_view name = attribute.value();
    return name == "start"    ? TextAlign::Start
           : name == "center" ? TextAlign::Center
           : name == "end"    ? TextAlign::End
                              : otherwise;
}

// A missing or unknown word gives OutQuad, so "out" needs no case of its own.
Ease ReadEase(const Attribute& attribute) {
    const std::string_view name = attribute.value();
    return name == "linear"   ? Ease::Linear
           : name == "in"     ? Ease::InQuad
           : name == "inout"  ? Ease::InOutQuad
           : name == "back"   ? Ease::OutBack
           : name == "bounce" ? Ease::OutBounce
                              : Ease::OutQuad;
}

// Drops empty parts, so doubled, leading or trailing separators do no harm: "a||b" gives {a, b},
// and an empty text gives an empty list.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    std::istringstream in{std::string(text)};
    for (std::string part; std::getline(in, part, separator);)
        if (!part.empty()) parts.push_back(part);
    return parts;
}

// Reads entries such as "id=7|big". The first becomes id with the value 7, the second becomes big
// with an empty value. When a key is repeated, the last entry wins.
void ReadCustomData(Object& object, const Attribute& attribute) {
    for (const std::string& entry : Split(attribute.value(), '|')) {
        // An entry without "=" has npos here, which is cut down to the entry's length. The whole
        // entry is then the key, and the start of the value is limited in the same way so that
        // substr does not throw.
        const size_t equals = std::min(entry.find('='), entry.size());
        const std::string value = entry.substr(std::min(equals + 1, entry.size()));
        // The value ends at a second "=", so "a=1=2" stores 1 under a.
        object.customData[entry.substr(0, equals)] = value.substr(0, value.find('='));
    }
}

// Builds one component in its constructor, so a Builder that exists has finished its work. It does
// not own the result: there is no destructor that disposes it, and the caller takes the pointer
// from Built.
class Builder {
public:
    explicit Builder(const PackageItem& item) : mPackage(*item.package), mSource(item.source) {
        // Shared by the nested Builders, as each `use` constructs a new one while the outer one is
        // still running. It has to go down again on both ways out, or failed builds would use up
        // the depth for later ones.
        static int depth = 0;
        if (depth > kDeepest) throw std::runtime_error(fmt::format("{} contains itself", item.name));
        ++depth;
        try {
            Build(item);
        } catch (...) {
            // A constructor that throws gets no destructor call, so the half-built component is
            // disposed here. It is null if MakeComponent itself threw. The rethrow lets the
            // Builder of the enclosing component do the same with its own.
            --depth;
            if (mComponent) mComponent->Dispose();
            throw;
        }
        --depth;
    }

    Component* Built() const { return mComponent; }

private:
    // The size must be set before the children are read, because ReadPlace measures their
    // distances to the edges from it. The building flag stays on until children, transitions,
    // masks and bound members are in place; groups are arranged and pages applied after that.
    void Build(const PackageItem& item) {
        mComponent = MakeComponent(item);
        Component& component = *mComponent;
        component.SetName(item.name);
        const Vector2 size = ReadVector(mSource.attribute("size"), {100, 100});
        component.SetSource(item.url, size);
        component.SetBuilding(true);
        component.SetSize(size);
        const std::string_view touch = mSource.attribute("touch").value();
        // Any value but "children", and also a missing attribute, makes the whole rectangle catch
        // touches.
        component.SetCatchesTouches(touch != "children");
        if (mSource.attribute("clip").as_bool()) component.SetClipping(true);
        if (const Attribute scroll = mSource.attribute("scroll")) SetScroll(component.MakeScrollable(), scroll.value());
        if (const Attribute pivot = mSource.attribute("pivot")) {
            const Vector2 point = ReadVector(pivot, {});
            component.SetPivot(point.x, point.y);
        }

        // Controllers come before the children, since page rules and radio buttons look them up by
        // name while the children are made. Transitions and masks come after the children, since
        // they look up those.
        for (const Node& node : mSource.children("controller")) AddController(node);
        AddChildren(mSource, nullptr);
        for (const Node& node : mSource.children("transition")) AddTransition(node);
        if (const Attribute mask = mSource.attribute("mask")) component.SetMask(component.GetChild(mask.value()));
        // Read after `mask` and set through the same SetMask, so if both attributes are given this
        // call comes last.
        if (const Attribute hole = mSource.attribute("hole")) component.SetMask(component.GetChild(hole.value()), true);
        ReadKind(component);
        // Comes after the children exist, so they can be found by name, and before the pages are
        // applied below, so code reacting to a page can already use the bound members.
        component.BindMembers();
        component.SetBuilding(false);
        // Groups are arranged once here, when their members are complete. AddGroup records an
        // outer group before the groups inside it, so the outer ones are arranged first.
        for (Group* group : mGroups) group->Arrange();
        // The selected pages were set silently in AddController, so their effects on the children
        // are applied here. The loop ends at the first index that has no controller.
        for (int i = 0; Controller* controller = component.GetControllerAt(i); ++i)
            component.ApplyController(*controller);
        component.OnChildResized();
    }

    // A maker registered for the item's address wins over the `kind` attribute. A missing or
    // unknown kind gives a plain Component.
    Component* MakeComponent(const PackageItem& item) const {
        if (const auto maker = Packages::Instance().FindMaker(item.url)) return maker();
        const std::string_view kind = mSource.attribute("kind").value();
        if (kind == "button") return Make<Button>();
        if (kind == "bar") return Make<ProgressBar>();
        if (kind == "slider") return Make<Slider>();
        if (kind == "combo") return Make<ComboBox>();
        return Make<Component>();
    }

    // Goes by the class of the object and not by the `kind` attribute, so a class from a
    // registered maker that derives from Button or ComboBox gets these values too. They are the
    // component's defaults; MakeUse can replace a button's for one use.
    void ReadKind(Component& component) const {
        if (auto* button = dynamic_cast<Button*>(&component)) {
            button->kind = ReadEnum(mSource.attribute("mode"), ButtonKind::common);
            button->sound = Url(mSource.attribute("sound"));
        }
        if (auto* combo = dynamic_cast<ComboBox*>(&component)) combo->dropDownUrl = Url(mSource.attribute("drop-down"));
    }

    // "vertical" turns off horizontal scrolling and "horizontal" turns off vertical scrolling. Any
    // other value leaves both on.
    static void SetScroll(ScrollPane& pane, std::string_view ways) {
        pane.horizontal = ways != "vertical";
        pane.vertical = ways != "horizontal";
    }

    // Named pages come first, then `count` numbered ones: pages="a b" count="2" makes the pages a,
    // b, 0, 1. The selected page is looked up through PageOf, so the controller has to exist with
    // its pages before that.
    void AddController(const Node& node) {
        auto pages = Split(node.attribute("pages").value(), ' ');
        for (int i = 0, count = node.attribute("count").as_int(); i < count; ++i) pages.push_back(std::to_string(i));
        Controller* controller = mComponent->AddController(node.attribute("name").value(), std::move(pages));
        if (const Attribute selected = node.attribute("selected"))
            controller->SetSelectedIndexSilently(PageOf(*controller, selected.value()));
    }

    // By name, else by number.
    static int PageOf(const Controller& controller, const std::string& page) {
        // A name wins over a number: with the pages a, b, 0, 1 the text "1" means index 3, not
        // index 1. Text that is neither a page name nor a number gives 0, and a number is not
        // checked against the page count.
        const int index = controller.PageIndex(page);
        return index >= 0 ? index : std::atoi(page.c_str());
    }

    // Takes names or numbers with blanks between them. An empty text gives an empty list.
    static std::vector<int> PagesOf(const Controller& controller, std::string_view pages) {
        std::vector<int> indices;
        for (const std::string& page : Split(pages, ' ')) indices.push_back(PageOf(controller, page));
        return indices;
    }

    // "Panel" of this package, "Common/Panel", or a whole address.
    std::string Url(const Attribute& attribute) const {
        // An empty name stays empty instead of becoming the address of a package. "Assets/" is
        // tested before the slash rule, which would otherwise take it for a package name.
        const std::string_view name = attribute.value();
        if (name.empty() || name.find("://") != name.npos || name.starts_with("Assets/")) return std::string(name);
        const std::string url = name.find('/') == name.npos ? fmt::format("ui://{}/{}", mPackage.Name(), name)
                                                            : fmt::format("ui://{}", name);
        return Packages::Instance().NormalizeUrl(url);
    }

    // --- Children

    void AddChildren(const Node& parent, Group* group) {
        // Members of nested groups are added to the component itself, in document order, so
        // drawing order is the order in the source however deep the groups go. `group` affects how
        // a member is sized and placed, not which component it belongs to.
        for (const Node& node : parent.children()) {
            const std::string_view tag = node.name();
            // Build reads controllers and transitions on their own. An `on` belongs to the element
            // around it and is read by ReadPages, but in a group it stands among the members and
            // must be passed over here.
            if (tag == "controller" || tag == "transition" || tag == "on") continue;
            const bool isGroup = tag == "row" || tag == "column" || tag == "grid" || tag == "group";
            Object* child = isGroup ? AddGroup(node) : MakeChild(node);
            // MakeChild has already logged the unknown element; the rest of the component is still
            // built.
            if (!child) continue;
            if (!isGroup) mComponent->AddChild(child);
            child->SetName(node.attribute("name").value());
            // Must run before ReadPlace, which needs the pivot and whether it is the anchor.
            ReadLook(*child, node);
            // In a row, column or grid the group sets the positions, so just the size is read. A
            // plain `group` has no flow, and its members are placed against the component's edges
            // like children without a group.
            if (group && group->Layout().flow != Flow::None) ReadSize(*child, node);
            else ReadPlace(*child, node);
            if (group) group->Add(child, node.attribute("grow").as_float());
            ReadPages(*child, node);
            // Called last, when the child has its name, look, size, group and page rules.
            if (auto* component = dynamic_cast<Component*>(child)) component->OnConstructed();
        }
    }

    // Registers the group before descending, which keeps outer groups ahead of inner ones in
    // mGroups. The layout must be set before AddChildren runs, since that checks the flow to
    // decide how members are placed.
    Group* AddGroup(const Node& node) {
        auto* group = Make<Group>();
        mComponent->AddChildGroup(group);
        mGroups.push_back(group);
        const std::string_view tag = node.name();
        GroupLayout layout;
        layout.flow = tag == "row"      ? Flow::Row
                      : tag == "column" ? Flow::Column
                      : tag == "grid"   ? Flow::Grid
                                        : Flow::None;
        layout.gap = node.attribute("gap").as_float();
        layout.pad = node.attribute("pad").as_float();
        layout.columns = node.attribute("columns").as_int(1);
        layout.align = ReadAlign(node.attribute("align"));
        layout.justify = ReadAlign(node.attribute("justify"));
        // Tests that the attribute is there, whatever its value.
        const auto has = [&](const char* name) { return !node.attribute(name).empty(); };
        const bool fills = has("fill") || has("size"), grows = has("grow");
        const std::string_view parent = node.parent().name();
        // The group takes its width from its members unless something else determines it: an
        // explicit size, both edges, or a share of the parent row. For example, a row with just
        // height="40" keeps fitWidth on and has fitHeight off.
        layout.fitWidth = !(fills || has("width") || (has("left") && has("right")) || (grows && parent == "row"));
        layout.fitHeight = !(fills || has("height") || (has("top") && has("bottom")) || (grows && parent == "column"));
        // In a row a group is as high as the row, in a column as wide.
        if (parent == "row") layout.fitHeight = false;
        // So a row with `grow` inside a column fits neither way: its height comes from the
        // growing, its width from the column.
        if (parent == "column") layout.fitWidth = false;
        group->SetLayout(layout);
        AddChildren(node, group);
        return group;
    }

    // Returns the object without adding it to the component; AddChildren does that. Null means an
    // unknown tag.
    Object* MakeChild(const Node& node) const {
        const std::string_view tag = node.name();
        if (tag == "use") return MakeUse(node);
        if (tag == "image") return MakeImage(node);
        if (tag == "graph") return MakeGraph(node);
        if (tag == "text") return MakeText(*Make<Text>(), node);
        if (tag == "rich") return MakeText(*Make<RichText>(), node);
        if (tag == "input") return MakeInput(node);
        if (tag == "loader") return MakeLoader(node);
        if (tag == "list") return MakeList(node);
        LogError("Unknown element <{}> in {}", tag, mSource.attribute("name").value());
        return nullptr;
    }

    // Builds another component and adjusts it for this one place. An unknown address or an item
    // that is not a component throws, which ends the build of the enclosing component too.
    // MakeList uses this for its items as well.
    Object* MakeUse(const Node& node) const {
        const std::string url = Url(node.attribute("type"));
        const PackageItem* item = Packages::Instance().Find(url);
        if (!item || item->kind != PackageItem::Component)
            throw std::runtime_error(fmt::format("there is no component {}", url));
        Component* component = BuildComponent(*item);
        // An attribute whose name is that of a controller in the new component selects its page,
        // so state="down" sets its controller state to the page down. Attributes that match no
        // controller are passed over here.
        for (const Attribute& attribute : node.attributes())
            if (Controller* controller = component->GetController(attribute.name()))
                controller->SetSelectedIndexSilently(PageOf(*controller, attribute.value()));
        if (const Attribute text = node.attribute("text")) SetAuthoredText(*component, text.value());
        if (const Attribute icon = node.attribute("icon")) component->SetIcon(Url(icon));
        if (auto* button = dynamic_cast<Button*>(component)) {
            // Without `mode` the button keeps what ReadKind gave it. A `radio` attribute below
            // overrides both.
            button->kind = ReadEnum(node.attribute("mode"), button->kind);
            if (const Attribute sound = node.attribute("sound")) button->sound = Url(sound);
            if (node.attribute("selected").as_bool()) button->SetSelected(true);
            if (const Attribute radio = node.attribute("radio")) {
                const std::string_view value = radio.value();
                const size_t colon = value.find(':');
                button->kind = ButtonKind::radio;
                // The controller is looked up in the enclosing component, not in the button:
                // radio="tab:2" ties the button to page 2 of that component's tab. Buttons that
                // name the same controller thereby share it.
                if (Controller* controller = mComponent->GetController(value.substr(0, colon)))
                    button->TieToPage(controller, PageOf(*controller, std::string(value.substr(colon + 1))));
            }
        }
        if (auto* bar = dynamic_cast<ProgressBar*>(component)) {
            // Missing attributes write back the bar's present numbers, so a use can change one of
            // them alone. The limits are set before the value.
            bar->SetMin(node.attribute("min").as_float(bar->Min()));
            bar->SetMax(node.attribute("max").as_float(bar->Max()));
            bar->SetValue(node.attribute("value").as_float(bar->Value()));
        }
        return component;
    }

    Object* MakeImage(const Node& node) const {
        auto* image = Make<Image>(Url(node.attribute("src")));
        if (const Attribute color = node.attribute("color"))
            image->SetColor(Theme::Instance().FindColor(color.value()));
        image->SetWipe(ReadEnum(node.attribute("wipe"), Wipe::left));
        image->SetAmount(node.attribute("amount").as_float(1));
        return image;
    }

    // `frame` wins over `color` and `shape`. A color alone draws a rectangle, a shape alone is
    // fully transparent, and with none of the three nothing is set.
    Object* MakeGraph(const Node& node) const {
        auto* graph = Make<Graph>();
        const Theme& theme = Theme::Instance();
        if (const Attribute frame = node.attribute("frame")) graph->SetFrame(theme.FindFrame(frame.value()));
        else if (const Attribute color = node.attribute("color"), shape = node.attribute("shape"); color || shape)
            graph->SetShape(ReadEnum(shape, Shape::rect), color ? theme.FindColor(color.value()) : Color{0, 0, 0, 0});
        return graph;
    }

    // Shared by text, rich text and input, which pass in the object they made. The named style is
    // copied first, then `color` and `font-size` replace their parts of the copy, so the theme's
    // style is unchanged.
    Object* MakeText(Text& text, const Node& node) const {
        TextStyle style = Theme::Instance().FindTextStyle(node.attribute("style").value());
        if (const Attribute color = node.attribute("color")) style.color = Theme::Instance().FindColor(color.value());
        style.size = node.attribute("font-size").as_float(style.size);
        text.SetStyle(style);
        const auto has = [&](const char* name) { return !node.attribute(name).empty(); };
        const std::string_view parent = node.parent().name();
        // Finds out whether the width is given from outside: by a size, by both edges, by growing
        // in a row, or by a column that stretches its members.
        const bool width = has("fill") || has("size") || has("width") || (has("left") && has("right")) ||
                           (has("grow") && parent == "row") ||
                           (parent == "column" && std::string_view(node.parent().attribute("align").value()) == "fill");
        const bool height = has("fill") || has("size") || has("height") || (has("top") && has("bottom"));
        // A given height means a fixed box, even without a given width. With just a width, as in
        // width="200", the height follows the text; with neither, both do.
        text.SetFit(height ? Text::Fit::Box : width ? Text::Fit::Height : Text::Fit::Both);
        text.SetAlign(ReadTextAlign(node.attribute("align"), TextAlign::Start),
                      ReadTextAlign(node.attribute("valign"), TextAlign::Center));
        text.SetWrap(node.attribute("wrap").as_bool(true));
        text.SetShrinks(node.attribute("shrink").as_bool());
        SetAuthoredText(text, node.attribute("text").value());
        return &text;
    }

    Object* MakeInput(const Node& node) const {
        auto* input = Make<Input>();
        input->severalLines = node.attribute("lines").as_bool();
        MakeText(*input, node);
        // Replaces the fit and wrap that MakeText worked out from the attributes, so it has to
        // come after that call. An input keeps its box while its text changes.
        input->SetFit(Text::Fit::Box);
        input->SetWrap(input->severalLines);
        input->prompt = node.attribute("prompt").value();
        input->maxLength = node.attribute("max").as_int();
        input->numbersOnly = node.attribute("numbers").as_bool();
        input->isPassword = node.attribute("password").as_bool();
        return input;
    }

    Object* MakeLoader(const Node& node) const {
        auto* loader = Make<Loader>();
        if (const Attribute fit = node.attribute("fit")) loader->SetFit(ReadEnum(fit, LoaderFit::inside));
        if (const Attribute color = node.attribute("color"))
            loader->SetColor(Theme::Instance().FindColor(color.value()));
        // ReadSize takes the same attribute again later; here it makes sure the size is in place
        // before the address is set.
        loader->SetSize(ReadVector(node.attribute("size"), {}));
        loader->SetUrl(Url(node.attribute("src")));
        return loader;
    }

    // The items are added to the list and not to the component, so they go through a shorter
    // version of AddChildren: name, look and size, but no place and no page rules.
    Object* MakeList(const Node& node) const {
        auto* list = Make<List>();
        const std::string_view flow = node.attribute("flow").value();
        ListLayout layout;
        layout.flow = flow == "row" ? Flow::Row : flow == "grid" ? Flow::Grid : Flow::Column;
        layout.columns = node.attribute("columns").as_int();
        layout.gap = node.attribute("gap").as_float();
        // Falls back to `gap`, so one attribute spaces both directions.
        layout.columnGap = node.attribute("column-gap").as_float(layout.gap);
        layout.pad = node.attribute("pad").as_float();
        layout.align = ReadAlign(node.attribute("align"));
        layout.justify = ReadAlign(node.attribute("justify"));
        layout.skipsHidden = node.attribute("skip-hidden").as_bool();
        if (node.attribute("scroll").as_bool(true)) list->MakeScrollable();
        list->SetLayout(layout);
        list->selection = ReadEnum(node.attribute("select"), Selection::none);
        list->itemUrl = Url(node.attribute("item"));
        if (node.attribute("virtual").as_bool()) list->SetVirtual();
        // Just `use` elements become items. MakeUse still works with the enclosing component, so a
        // radio button in a list can be tied to one of that component's controllers.
        for (const Node& item : node.children("use")) {
            Object* object = MakeUse(item);
            object->SetName(item.attribute("name").value());
            ReadLook(*object, item);
            ReadSize(*object, item);
            list->AddChild(object);
            // The cast holds because MakeUse returns what BuildComponent built, or throws.
            static_cast<Component*>(object)->OnConstructed();
        }
        return list;
    }

    // --- What all of them have

    static void ReadLook(Object& object, const Node& node) {
        object.SetAlpha(node.attribute("alpha").as_float(1));
        object.SetVisible(node.attribute("visible").as_bool(true));
        object.SetTouchable(node.attribute("touchable").as_bool(true));
        if (node.attribute("grayed").as_bool()) object.SetGrayed(true);
        if (const Attribute turn = node.attribute("turn")) object.SetRotation(turn.as_float());
        if (const Attribute scale = node.attribute("scale")) {
            const Vector2 value = ReadVector(scale, {1, 1});
            object.SetScale(value.x, value.y);
        }
        if (const Attribute pivot = node.attribute("pivot")) {
            const Vector2 point = ReadVector(pivot, {});
            object.SetPivot(point.x, point.y, node.attribute("anchor").as_bool());
        }
        if (const Attribute data = node.attribute("data")) ReadCustomData(object, data);
    }

    static void ReadSize(Object& object, const Node& node) {
        // Starts from the present size, then `width` and `height` override one axis each:
        // size="100,50" width="80" gives 80 by 50.
        Vector2 size = ReadVector(node.attribute("size"), object.Size());
        size = {node.attribute("width").as_float(size.x), node.attribute("height").as_float(size.y)};
        object.SetSize(size);
        // An object without a source size, such as one that has no picture of its own, takes its
        // first size as the source size. One that already has a source size keeps it.
        if (object.SourceSize() == Vector2{0, 0}) object.SetSource(object.Url(), size);
    }

    // Distances to the edges are kept when the component changes its size.
    void ReadPlace(Object& object, const Node& node) {
        // Gives the size that the edge rules below start from. They may replace it on an axis that
        // is stretched.
        ReadSize(object, node);
        Vector2 position = ReadVector(node.attribute("xy"), {0, 0}), size = object.Size();
        const Vector2 room = mComponent->Size();
        const bool fills = node.attribute("fill").as_bool();
        struct Side {
            const char *start, *end, *middle;
            Relation atEnd, atMiddle, grows;
        };
        const Side sides[] = {{"left", "right", "center", Relation::Right, Relation::Center, Relation::Width},
                              {"top", "bottom", "middle", Relation::Bottom, Relation::Middle, Relation::Height}};
        for (const int axis : {0, 1}) {
            const Side& side = sides[axis];
            const Attribute start = node.attribute(side.start), end = node.attribute(side.end),
                            middle = node.attribute(side.middle);
            // The cases are tried in this order, so both edges win over one, `right` over
            // `center`, and `center` over `left`. In a room 400 wide, left="10" right="20" gives x
            // 10 and width 370. With `fill`, a missing edge counts as 0.
            if (fills || (start && end)) {
                position[axis] = start.as_float();
                size[axis] = room[axis] - start.as_float() - end.as_float();
                object.AddRelation(mComponent, side.grows);
            } else if (end) {
                // For a width of 100 in a room of 400, right="20" gives x 280.
                position[axis] = room[axis] - end.as_float() - size[axis];
                object.AddRelation(mComponent, side.atEnd);
            } else if (middle) {
                // The value is an offset from the middle: a width of 100 in a room of 400 with
                // center="-5" gives x 145.
                position[axis] = (room[axis] - size[axis]) / 2 + middle.as_float();
                object.AddRelation(mComponent, side.atMiddle);
            } else if (start) {
                // Needs no relation, as the distance to the left or top edge stays the same when
                // the component's size changes.
                position[axis] = start.as_float();
            }
        }
        const bool hasEdges = node.attribute("xy").empty();
        // The object may settle on another size than the one asked for, so the size is read back
        // below. With bottom="10" in a room 300 high, a text asked to be 20 high starts at y 270;
        // if it becomes 34 high it must move to 256.
        object.SetSize(size);
        // A text has its height from its width.
        for (const int axis : {0, 1})
            if (const Attribute end = node.attribute(sides[axis].end);
                end && object.Size()[axis] != size[axis] && !node.attribute(sides[axis].start))
                position[axis] = room[axis] - end.as_float() - object.Size()[axis];
        // The edges gave the top left corner, but such an object is positioned by its pivot. With
        // left="10", a width of 100 and a pivot of 0.5 the x becomes 60. An explicit `xy` already
        // means the anchor and is left as it is.
        if (object.PivotIsAnchor() && hasEdges) position += object.Pivot() * object.Size();
        object.SetPosition(position);
    }

    // --- Pages

    void ReadPages(Object& object, const Node& node) {
        // Reads rules such as "state:a b;mode:1", which show the object on the pages a and b of
        // state and on page 1 of mode. A rule for an unknown controller is skipped.
        for (const std::string& rule : Split(node.attribute("show").value(), ';')) {
            const size_t colon = std::min(rule.find(':'), rule.size());
            if (Controller* controller = mComponent->GetController(rule.substr(0, colon)))
                object.Pages().AddShownOn(
                    *controller, PagesOf(*controller, std::string_view(rule).substr(std::min(colon + 1, rule.size()))));
        }
        for (const Node& on : node.children("on")) {
            // The first attribute names the controller and its pages.
            const Attribute condition = on.first_attribute();
            Controller* controller = mComponent->GetController(condition.name());
            if (!controller) continue;
            const std::vector<int> pages = PagesOf(*controller, condition.value());
            // The order of attributes in the source matters: the first is the condition and the
            // ones after it are the changes. In an `on` with state="down" alpha="0.5", alpha
            // changes on the page down.
            for (Attribute attribute = condition.next_attribute(); attribute; attribute = attribute.next_attribute())
                AddRule(object, *controller, pages, attribute);
        }
    }

    // Turns one attribute into one rule for the given pages. The fixed names are tested first, so
    // a controller in the child that is called text or size cannot be reached this way.
    void AddRule(Object& object, Controller& controller, const std::vector<int>& pages,
                 const Attribute& attribute) const {
        const std::string_view name = attribute.name();
        PageRules& rules = object.Pages();
        const auto add = [&](PageProperty property, PageRules::Value value) {
            rules.Add(controller, pages, property, std::move(value));
        };
        if (name == "visible") {
            std::vector<int> shown = pages;
            // visible="false" is turned round into the pages where the object is shown: for page 1
            // of a controller with three pages that is 0 and 2. The page count must therefore be
            // final by now.
            if (!attribute.as_bool()) {
                shown.clear();
                for (int page = 0; page < controller.PageCount(); ++page)
                    if (std::ranges::count(pages, page) == 0) shown.push_back(page);
            }
            rules.AddShownOn(controller, shown);
        } else if (name == "text") add(PageProperty::Text, std::string(attribute.value()));
        else if (name == "icon" || name == "src") add(PageProperty::Icon, Url(attribute));
        else if (name == "color") add(PageProperty::Color, Theme::Instance().FindColor(attribute.value()));
        else if (name == "xy") add(PageProperty::Position, ReadVector(attribute, {}));
        else if (name == "size") add(PageProperty::Size, ReadVector(attribute, {}));
        else if (name == "alpha") add(PageProperty::Alpha, attribute.as_float(1));
        else if (name == "grayed") add(PageProperty::Grayed, attribute.as_bool());
        else if (auto* component = dynamic_cast<Component*>(&object))
            if (Controller* child = component->GetController(name))
                rules.Add(controller, pages, PageProperty::ChildPage, PageOf(*child, attribute.value()), child);
    }

    // --- Transitions

    void AddTransition(const Node& node) {
        Transition* transition = mComponent->AddTransition(node.attribute("name").value());
        transition->startDelay = node.attribute("delay").as_float();
        const std::string_view plays = node.attribute("auto").value();
        // "loop" repeats for ever. Other values are read as yes or no, which gives 1 or 0, and a
        // missing attribute gives 0.
        transition->autoPlayTimes = plays == "loop" ? Transition::kForever : node.attribute("auto").as_bool();
        for (const Node& source : node.children()) {
            TransitionStep step;
            // An element with an unknown name becomes a fade.
            step.kind = EnumValue<StepKind>(source.name()).value_or(StepKind::fade);
            const std::string of = source.attribute("of").value();
            // Without `of` the step acts on the component itself. A child is looked for before a
            // group, so it wins if both have the same name.
            step.target = of.empty() ? mComponent : mComponent->GetChild(of);
            if (!step.target) step.target = mComponent->GetChildGroup(of);
            step.at = source.attribute("at").as_float();
            step.time = source.attribute("time").as_float();
            const bool isScale = step.kind == StepKind::scale, isFade = step.kind == StepKind::fade;
            // Stands in for a missing `from` or `to`, so a step can name just the end that
            // differs: a fade with from="0" runs from 0 to 1, and a move with from="50,0" ends at
            // 0,0.
            const Vector2 rest = isScale || isFade ? Vector2{1, 1} : Vector2{0, 0};  // where it is without a transition
            step.from = ReadVector(source.attribute("from"), rest);
            step.to = ReadVector(source.attribute("to"), rest);
            step.ease = ReadEase(source.attribute("ease"));
            step.name = source.attribute("name").value();
            if (step.kind == StepKind::sound) step.name = Url(source.attribute("name"));
            // Needs the target set above, because the page is looked up in the target's
            // controllers.
            if (step.kind == StepKind::page) ReadPageStep(step, source);
            transition->AddStep(std::move(step));
        }
    }

    // Finds the attribute that is named after a controller of the target and stores that
    // controller's name and the page. If several match, the last one wins. If the target is
    // missing or is not a component, the step stays as it was.
    static void ReadPageStep(TransitionStep& step, const Node& source) {
        const auto* target = dynamic_cast<Component*>(static_cast<Object*>(step.target));
        for (const Attribute& attribute : source.attributes())
            if (const Controller* controller = target ? target->GetController(attribute.name()) : nullptr) {
                step.name = controller->Name();
                step.page = PageOf(*controller, attribute.value());
            }
    }

    Package& mPackage;
    // A light handle into the parsed document and not a copy of it, so the document has to stay
    // loaded during the build.
    const Node mSource;
    Component* mComponent = nullptr;
    // Filled by AddGroup with outer groups before inner ones, and used by Build once the members
    // are complete.
    std::vector<Group*> mGroups;
};

}  // namespace

// The Builder is gone when this returns and the caller has the component. OnConstructed has not
// been called on it yet: AddChildren and MakeList do that for nested components after placing or
// sizing them.
Component* BuildComponent(const PackageItem& item) { return Builder(item).Built(); }

}  // namespace ui
