/*
 * Works out the size and position of children and ties them to the component's edges with
 * relations. HasWidth and HasHeight decide from the XML alone whether a dimension is given, and
 * groups and texts fit their content where it isn't. ReadPlace handles both axes with the same
 * code through kSides. It settles the size first, because distances from the far edge or the
 * middle can only become a position once the size is known.
 */
#include "engine/ui/xml/place_reader.h"

#include "engine/ui/component.h"

namespace ui {

namespace {

struct Side {
    const char *start, *end, *middle;  // names of the attributes for the distances to both edges and from the middle
    Relation atEnd, atMiddle, between;
};

// The index is the axis, 0 for x and 1 for y, and ReadPlace uses it for vectors too.
constexpr Side kSides[] = {{"left", "right", "center", Relation::Right, Relation::Center, Relation::Width},
                           {"top", "bottom", "middle", Relation::Bottom, Relation::Middle, Relation::Height}};

bool Has(const XmlNode& node, const char* attribute) { return !node.attribute(attribute).empty(); }

// Tells whether the parent group sets this dimension. For a width, "along" is "row" and "across"
// is "column": a child of a row needs "grow", while a child of a column must be a group itself or
// the column must have align="fill".
bool GetsSize(const XmlNode& node, const char* along, const char* across) {
    const XmlNode parent = node.parent();
    const std::string_view tag = parent.name();
    if (tag == along) return Has(node, "grow");
    return tag == across && (IsGroup(node) || std::string_view(parent.attribute("align").value()) == "fill");
}

}  // namespace

bool HasWidth(const XmlNode& node) {
    return Has(node, "fill") || Has(node, "size") || Has(node, "width") || (Has(node, "left") && Has(node, "right")) ||
           GetsSize(node, "row", "column");
}

bool HasHeight(const XmlNode& node) {
    return Has(node, "fill") || Has(node, "size") || Has(node, "height") || (Has(node, "top") && Has(node, "bottom")) ||
           GetsSize(node, "column", "row");
}

GroupLayout ReadGroupLayout(const XmlNode& node) {
    const std::string_view tag = node.name();
    return {
        .flow = tag == "row"      ? Flow::Row
                : tag == "column" ? Flow::Column
                : tag == "grid"   ? Flow::Grid
                                  : Flow::None,
        .gap = node.attribute("gap").as_float(),
        .pad = node.attribute("pad").as_float(),
        .columns = node.attribute("columns").as_int(1),
        .align = ReadEnum(node.attribute("align"), Align::Start),
        .justify = ReadEnum(node.attribute("justify"), Align::Start),
        .fitWidth = !HasWidth(node),
        .fitHeight = !HasHeight(node),
    };
}

// The more specific attribute wins: a "size" of 80 by 40 with width="120" gives 120 by 40. A
// dimension given by neither stays as it is.
void ReadSize(Object& object, const XmlNode& node) {
    const Vector2 size = ReadVector(node.attribute("size"), object.Size());
    object.SetSize(node.attribute("width").as_float(size.x), node.attribute("height").as_float(size.y));
    // An object without a source size takes its first size as one. Components normally have theirs
    // from ReadRoot.
    if (object.SourceSize() == Vector2{0, 0}) object.SetSource(object.Url(), object.Size());
}

void ReadPlace(Object& object, const XmlNode& node, Component& parent) {
    ReadSize(object, node);
    const Vector2 room = parent.Size();
    const bool fills = node.attribute("fill").as_bool();

    Vector2 size = object.Size();
    const auto isBetween = [&](const Side& side) { return fills || (Has(node, side.start) && Has(node, side.end)); };
    for (const int axis : {0, 1})
        if (const Side& side = kSides[axis]; isBetween(side)) {
            // In a room of 300, left="10" and right="20" give a width of 270. With "fill" and no
            // distances, it is the full 300.
            size[axis] = room[axis] - node.attribute(side.start).as_float() - node.attribute(side.end).as_float();
            object.AddRelation(&parent, side.between);
        }
    object.SetSize(size);
    size = object.Size();  // read again, because a text's height depends on its width

    Vector2 position = ReadVector(node.attribute("xy"));
    for (const int axis : {0, 1}) {
        const Side& side = kSides[axis];
        const XmlAttribute start = node.attribute(side.start), end = node.attribute(side.end),
                           middle = node.attribute(side.middle);
        // The near edge wins over the far edge and the middle. A stretched child starts there too,
        // and has its relation from the loop above. With none of these attributes, the axis keeps
        // its value from "xy".
        if (start || isBetween(side)) {
            position[axis] = start.as_float();
        } else if (end) {
            // In a room of 300, a child 100 wide with right="20" starts at 180.
            position[axis] = room[axis] - end.as_float() - size[axis];
            object.AddRelation(&parent, side.atEnd);
        } else if (middle) {
            // The attribute is an offset from the centred position: with the same sizes,
            // center="15" gives 100 + 15 = 115.
            position[axis] = (room[axis] - size[axis]) / 2 + middle.as_float();
            object.AddRelation(&parent, side.atMiddle);
        }
    }
    // The edge distances gave the top left corner, but an anchored object is positioned by its
    // pivot. With a pivot of 0.5, a width of 100 and left="10", x becomes 60. An explicit "xy"
    // already means the pivot point and isn't shifted.
    if (object.PivotIsAnchor() && !Has(node, "xy")) position += object.Pivot() * size;
    object.SetPosition(position);
}

}  // namespace ui
