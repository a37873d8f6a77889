// Several children of a component that are shown, faded and moved as one, and may stand in a row, a column or a grid.
// It is no child itself: names, indices and coordinates of its members are those in the component.
#pragma once

#include "base/names.h"
#include "engine/ui/object.h"

namespace ui {

ENUM(Flow, None, Row, Column, Grid)
ENUM(Align, Start, Center, End, Fill)

struct GroupLayout {
    Flow flow = Flow::None;
    float gap = 0, pad = 0;                  // between the members, and around them
    int columns = 1;                         // of a grid
    Align align = Align::Start;              // across the flow
    Align justify = Align::Start;            // of all members along the flow, when there is room left
    bool fitWidth = true, fitHeight = true;  // as wide and as high as its members need; else they get its size
};

// Where something of this size begins in the room that it has.
inline float AlignedAt(Align align, float room, float size) {
    return align == Align::Center ? (room - size) / 2 : align == Align::End ? room - size : 0;
}

class Group : public Object {
public:
    const std::vector<Object*>& Members() const { return mMembers; }
    // grow: the share of the room left that it gets.
    void Add(Object* member, float grow = 0);
    void SetLayout(const GroupLayout& layout);
    const GroupLayout& Layout() const { return mLayout; }

    // A member that code has moved leaves the row; one that came, went or grew moves the others.
    void MemberMoved(Object& member);
    void MemberChanged();
    // Without a flow: the rectangle around all members that are shown.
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
