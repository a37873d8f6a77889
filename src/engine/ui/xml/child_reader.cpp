/*
 * Turns one XML element of a component into the UI object it describes. MakeChild chooses a maker
 * by the element's tag, and the maker applies the attributes that belong to that kind of object.
 * The caller then sets the name, look and place and adds the object to its parent. MakeList builds
 * its own items, so it repeats the needed steps for them. A "use" element goes back through
 * MakeComponent, which makes the building recursive.
 */
#include "engine/ui/xml/child_reader.h"

#include "engine/ui/children.h"
#include "engine/ui/packages.h"
#include "engine/ui/texts.h"
#include "engine/ui/theme.h"
#include "engine/ui/xml/component_reader.h"
#include "engine/ui/xml/place_reader.h"

namespace ui {

namespace {

// Runs on a button that MakeComponent has already built, so the values here override those from
// the component's own source. The radio controller is looked up in the parent, the component that
// contains this button, and not in the button itself.
void ReadButton(Button& button, const XmlNode& node, const Component& parent, const Package& package) {
    // The button's present kind is the fallback, so an element without "mode" keeps what the
    // source had set.
    button.kind = ReadEnum(node.attribute("mode"), button.kind);
    if (const XmlAttribute sound = node.attribute("sound")) button.sound = ReadUrl(sound, package);
    if (node.attribute("selected").as_bool()) button.SetSelected(true);
    // The value has the form controller:page. For example radio="tab:2" splits into "tab" and "2",
    // and the button is tied to that page of the parent's controller "tab". This comes after
    // "mode" and therefore wins over it. If the parent has no such controller, the button still
    // becomes a radio button but isn't tied to a page.
    if (const XmlAttribute radio = node.attribute("radio")) {
        const auto parts = Split(radio.value(), ':');
        button.kind = ButtonKind::Radio;
        if (Controller* controller = parent.GetController(parts.at(0)))
            button.TieToPage(controller, PageOf(*controller, parts.at(1)));
    }
}

// Resolves "type" to a package item and throws unless that item is a component. The new component
// is complete, with its own children, before the attributes of this element are applied on top.
Object* MakeUse(const XmlNode& node, const Component& parent, const Package& package) {
    const std::string url = ReadUrl(node.attribute("type"), package);
    const PackageItem* item = Packages::Instance().Find(url);
    if (!item || item->kind != PackageItem::Component)
        throw std::runtime_error(fmt::format("there is no component {}", url));
    Component* component = MakeComponent(*item);
    // An attribute that has the name of one of the new component's controllers selects a page of
    // it. Names that match no controller are passed over here, because the same list also holds
    // ordinary attributes such as "type".
    for (const XmlAttribute& attribute : node.attributes())
        if (Controller* controller = component->GetController(attribute.name()))
            controller->SetSelectedIndexSilently(PageOf(*controller, attribute.value()));
    if (const XmlAttribute text = node.attribute("text")) SetAuthoredText(*component, text.value());
    if (const XmlAttribute icon = node.attribute("icon")) component->SetIcon(ReadUrl(icon, package));
    if (auto* button = dynamic_cast<Button*>(component)) ReadButton(*button, node, parent, package);
    if (auto* bar = dynamic_cast<ProgressBar*>(component)) {
        // Each fallback is the bar's own value, so a missing attribute changes nothing. If the
        // source left a range of 0 to 100, max="50" alone makes it 0 to 50.
        bar->SetMin(node.attribute("min").as_float(bar->Min()));
        bar->SetMax(node.attribute("max").as_float(bar->Max()));
        bar->SetValue(node.attribute("value").as_float(bar->Value()));
    }
    return component;
}

Object* MakeImage(const XmlNode& node, const Package& package) {
    auto* image = Make<Image>(ReadUrl(node.attribute("src"), package));
    if (const XmlAttribute color = node.attribute("color")) image->SetColor(Theme::Instance().FindColor(color.value()));
    image->SetWipe(ReadEnum(node.attribute("wipe"), Wipe::Left));
    image->SetAmount(node.attribute("amount").as_float(1));
    return image;
}

Object* MakeGraph(const XmlNode& node) {
    auto* graph = Make<Graph>();
    const Theme& theme = Theme::Instance();
    const XmlAttribute frame = node.attribute("frame"), color = node.attribute("color"),
                       shape = node.attribute("shape");
    // A frame wins over the other two attributes. Otherwise either "color" or "shape" is enough: a
    // colour alone gives a rectangle, and a shape alone gets a colour whose four components are 0.
    if (frame) graph->SetFrame(theme.FindFrame(frame.value()));
    else if (color || shape)
        graph->SetShape(ReadEnum(shape, Shape::Rect), color ? theme.FindColor(color.value()) : Color{0, 0, 0, 0});
    return graph;
}

// Fills in a text that the caller has created, so that plain text, rich text and inputs share this
// code.
Object* MakeText(Text& text, const XmlNode& node) {
    const Theme& theme = Theme::Instance();
    TextStyle style = theme.FindTextStyle(node.attribute("style").value());
    // The style is a local copy, so "color" and "font-size" change this text alone and not the
    // theme.
    if (const XmlAttribute color = node.attribute("color")) style.color = theme.FindColor(color.value());
    style.size = node.attribute("font-size").as_float(style.size);
    text.SetStyle(style);
    // What the XML doesn't determine has to follow the content. A known height gives Box, even
    // without a width. A known width alone, as with width="200", gives Height. With neither, both
    // dimensions fit the text.
    text.SetFit(HasHeight(node) ? Text::Fit::Box : HasWidth(node) ? Text::Fit::Height : Text::Fit::Both);
    text.SetAlign(ReadTextAlign(node.attribute("align"), TextAlign::Start),
                  ReadTextAlign(node.attribute("valign"), TextAlign::Center));
    text.SetWrap(node.attribute("wrap").as_bool(true));
    text.SetShrinks(node.attribute("shrink").as_bool());
    SetAuthoredText(text, node.attribute("text").value());
    return &text;
}

Object* MakeInput(const XmlNode& node) {
    auto* input = Make<Input>();
    MakeText(*input, node);
    input->severalLines = node.attribute("lines").as_bool();
    // Must come after MakeText, which has just set the fit and the wrapping from the attributes.
    // An input keeps its box whatever it contains, and wraps only if it has several lines, so a
    // "wrap" attribute has no effect on it.
    input->SetFit(Text::Fit::Box);
    input->SetWrap(input->severalLines);
    input->SetPrompt(node.attribute("prompt").value());
    input->maxLength = node.attribute("max").as_int();
    input->numbersOnly = node.attribute("numbers").as_bool();
    input->isPassword = node.attribute("password").as_bool();
    return input;
}

Object* MakeLoader(const XmlNode& node, const Package& package) {
    auto* loader = Make<Loader>();
    if (const XmlAttribute fit = node.attribute("fit")) loader->SetFit(ReadEnum(fit, LoaderFit::Inside));
    if (const XmlAttribute color = node.attribute("color"))
        loader->SetColor(Theme::Instance().FindColor(color.value()));
    // The size is read here as well as in the caller, so that the loader already has it when it
    // receives its URL.
    ReadSize(*loader, node);
    loader->SetUrl(ReadUrl(node.attribute("src"), package));
    return loader;
}

Object* MakeList(const XmlNode& node, const Component& parent, const Package& package) {
    auto* list = Make<List>();
    // Lists scroll by default, and only the exact value "no" prevents it.
    if (std::string_view(node.attribute("scroll").value()) != "no") list->MakeScrollable();
    // "column-gap" falls back to "gap": gap="8" alone gives 8 for both, and adding column-gap="4"
    // changes only the second.
    list->SetLayout({
        .flow = ReadEnum(node.attribute("flow"), Flow::Column),
        .columns = node.attribute("columns").as_int(),
        .gap = node.attribute("gap").as_float(),
        .columnGap = node.attribute("column-gap").as_float(node.attribute("gap").as_float()),
        .pad = node.attribute("pad").as_float(),
        .align = ReadEnum(node.attribute("align"), Align::Start),
        .justify = ReadEnum(node.attribute("justify"), Align::Start),
        .skipsHidden = node.attribute("skip-hidden").as_bool(),
    });
    list->selection = ReadEnum(node.attribute("select"), Selection::None);
    list->itemUrl = ReadUrl(node.attribute("item"), package);
    if (node.attribute("virtual").as_bool()) list->SetVirtual();
    // Only "use" elements become items. They get no ReadPlace and no ReadPages, so edge distances
    // and page rules aren't read for them.
    for (const XmlNode& item : node.children("use")) {
        Object* object = MakeUse(item, parent, package);
        object->SetName(item.attribute("name").value());
        ReadLook(*object, item);
        ReadSize(*object, item);
        list->AddChild(object);
        // The cast is valid because MakeUse returns a Component or throws. The call comes last,
        // when the item has its name, look, size and parent.
        static_cast<Component*>(object)->OnConstructed();
    }
    return list;
}

// Reads entries such as "id=7|locked", which gives "id" the value "7" and "locked" an empty value.
// A repeated key keeps its last value.
void ReadCustomData(Object& object, const XmlAttribute& attribute) {
    for (const std::string& entry : Split(attribute.value(), '|')) {
        // Without an equals sign, find returns npos. Limiting it to the entry's length makes the
        // whole entry the key, and the same limit on the next line keeps substr from throwing.
        const size_t equals = std::min(entry.find('='), entry.size());
        const std::string value = entry.substr(std::min(equals + 1, entry.size()));
        // The value ends at a second equals sign, so "a=b=c" stores "b" under "a".
        object.customData[entry.substr(0, equals)] = value.substr(0, value.find('='));
    }
}

}  // namespace

// Group tags are not handled here: ChildrenReader makes groups itself and calls this for the other
// elements.
Object* MakeChild(const XmlNode& node, Component& parent, const Package& package) {
    const std::string_view tag = node.name();
    if (tag == "use") return MakeUse(node, parent, package);
    if (tag == "image") return MakeImage(node, package);
    if (tag == "graph") return MakeGraph(node);
    if (tag == "text") return MakeText(*Make<Text>(), node);
    if (tag == "rich") return MakeText(*Make<RichText>(), node);
    if (tag == "input") return MakeInput(node);
    if (tag == "loader") return MakeLoader(node, package);
    if (tag == "list") return MakeList(node, parent, package);
    throw std::runtime_error(fmt::format("unknown element <{}> in {}", tag, parent.Name()));
}

// Alpha, visibility, touchability, rotation and scale are set even if their attributes are
// missing, which resets them to the defaults. The rest state, grayed state and pivot keep what the
// object already had, for example from its component's source.
void ReadLook(Object& object, const XmlNode& node) {
    object.SetAlpha(node.attribute("alpha").as_float(1));
    object.SetVisible(node.attribute("visible").as_bool(true));
    object.SetTouchable(node.attribute("touchable").as_bool(true));
    object.needsRest = node.attribute("needs-rest").as_bool(object.needsRest);
    if (node.attribute("grayed").as_bool()) object.SetGrayed(true);
    object.SetRotation(node.attribute("turn").as_float());
    const Vector2 scale = ReadVector(node.attribute("scale"), {1, 1});
    object.SetScale(scale.x, scale.y);
    // ReadPlace later uses the pivot and the anchor flag to shift the position, so this has to run
    // before it.
    if (const XmlAttribute pivot = node.attribute("pivot")) {
        const Vector2 point = ReadVector(pivot);
        object.SetPivot(point.x, point.y, node.attribute("anchor").as_bool());
    }
    ReadCustomData(object, node.attribute("data"));
}

}  // namespace ui
