// Several children of a component shown, faded and moved together, optionally as a row, a column or a grid. The group
// is not a child: names, indices and coordinates of its members belong to the component.
#pragma once

#include "base/names.h"
#include "engine/ui/object.h"

namespace ui {

ENUM(Flow, None, Row, Column, Grid)
ENUM(Align, Start, Center, End, Fill)

struct GroupLayout {
    Flow flow = Flow::None;
    float gap = 0, pad = 0;                  // between and around the members
    int columns = 1;                         // of a grid
    Align align = Align::Start;              // of each member across the row or column
    Align justify = Align::Start;            // of all members along the row or column, if room is left
    bool fitWidth = true, fitHeight = true;  // the members determine the size
};

// Returns how far from the start of the room something of this size must begin to be aligned.
inline float AlignedAt(Align align, float room, float size) {
    return align == Align::Center ? (room - size) / 2 : align == Align::End ? room - size : 0;
}

class Group : public Object {
public:
    const std::vector<Object*>& Members() const { return mMembers; }
    // Adds a member to the layout. Members with `grow` divide the remaining room in proportion to it.
    void Add(Object* member, float grow = 0);
    void SetLayout(const GroupLayout& layout);
    const GroupLayout& Layout() const { return mLayout; }

    // A member moved by code leaves the layout; adding, removing or resizing one rearranges the others.
    void MemberMoved(Object& member);
    void MemberChanged();
    // Without a flow: sets the group's rectangle to the bounds of all visible members.
    void EnsureBounds();
    void Arrange();

protected:
    void OnSized() override { Arrange(); }
    void OnMoved(const Vector2& distance) override;

private:
    struct Place {
        Object* member;
        float grow;
    };

    void ArrangeLine(int along);
    void ArrangeGrid();
    std::vector<Place> Shown() const;

    GroupLayout mLayout;
    std::vector<Object*> mMembers;
    std::vector<Place> mPlaced;
    bool mArranging = false, mMeasuring = false;
};

}  // namespace ui
