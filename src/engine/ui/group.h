// Children of a component that are shown, faded and moved together, optionally as a row, a column or a grid. They
// remain children of the component.
#pragma once

#include "base/names.h"
#include "engine/ui/object.h"

namespace ui {

ENUM(Flow, None, Row, Column, Grid)
ENUM(Align, Start, Center, End, Fill)

struct GroupLayout {
    Flow flow = Flow::None;
    float gap = 0, pad = 0;  // between and around the members
    int columns = 1;
    Align align = Align::Start;              // alignment of each member across the row or column
    Align justify = Align::Start;            // alignment of all members along the row or column, if room is left
    bool fitWidth = true, fitHeight = true;  // the members determine the size
};

// Returns where an object of this size begins in the available room.
inline float AlignedAt(Align align, float room, float size) {
    return align == Align::Center ? (room - size) / 2 : align == Align::End ? room - size : 0;
}

class Group : public Object {
public:
    const std::vector<Object*>& Members() const { return mMembers; }
    // Members with `grow` divide the remaining room in proportion to it.
    void Add(Object* member, float grow = 0);
    void SetLayout(const GroupLayout& layout);
    const GroupLayout& Layout() const { return mLayout; }

    // Called when a member was moved. The group then stops arranging it, unless the group itself has moved it.
    void MemberMoved(Object& member);
    void MemberChanged();
    // Sets the group's rectangle to the bounds of all visible members, or arranges them if it is a row, column or grid.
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
