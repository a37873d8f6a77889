/*
 * Keeps a group's rectangle and its members in step, in both directions. Without a flow,
 * EnsureBounds measures the members; with one, Arrange sizes and places them. Moving the group
 * moves its members. These steps set sizes and positions that can call back into the group, so
 * mArranging and mMeasuring mark changes the group makes itself.
 */
#include "engine/ui/group.h"

#include <algorithm>

#include "engine/ui/component.h"

namespace ui {

// mMembers holds everything that belongs to the group, mPlaced those it still arranges. Adding
// does not arrange; a later Arrange or SetLayout does.
void Group::Add(Object* member, float grow) {
    member->SetGroup(this);
    mMembers.push_back(member);
    mPlaced.push_back({member, grow});
}

void Group::SetLayout(const GroupLayout& layout) {
    mLayout = layout;
    Arrange();
}

void Group::MemberMoved(Object& member) {
    // The member leaves the layout but stays in mMembers, so it still moves with the group.
    if (!mArranging) std::erase_if(mPlaced, [&](const Place& place) { return place.member == &member; });
}

void Group::MemberChanged() {
    if (mLayout.flow != Flow::None) Arrange();
}

std::vector<Group::Place> Group::Shown() const {
    std::vector<Place> shown;
    for (const Place& place : mPlaced)
        // ignores the group's own visibility, so that hiding it does not change the layout
        if (place.member->Visible() && place.member->IsShownByPages()) shown.push_back(place);
    return shown;
}

void Group::EnsureBounds() {
    if (mLayout.flow != Flow::None) return Arrange();
    // The limits start out reversed, so high stays below low if no member is visible. The group
    // then keeps its old rectangle.
    Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Object* member : mMembers) {
        if (!member->Visible() || !member->IsShownByPages()) continue;
        Transform transform = member->ToParent();
        if (Parent()) transform[2] += Parent()->Scrolled();
        const Rect place = BoundsAround(transform, member->Bounds());
        low = {std::min(low.x, place.x), std::min(low.y, place.y)};
        high = {std::max(high.x, place.Right()), std::max(high.y, place.Bottom())};
    }
    if (high.x < low.x) return;
    // Without this, SetPosition would reach OnMoved and push the members away from the place just
    // measured.
    mMeasuring = true;
    SetPosition(low);
    SetSize(high - low);
    mMeasuring = false;
}

void Group::Arrange() {
    // Changing sizes below calls OnSized and so Arrange again, which must end here. While the
    // parent is being built nothing happens, so Arrange has to be called again afterwards.
    if (mArranging || mLayout.flow == Flow::None || (Parent() && Parent()->IsBuilding())) return;
    mArranging = true;
    if (mLayout.flow == Flow::Grid) ArrangeGrid();
    else ArrangeLine(mLayout.flow == Flow::Row ? 0 : 1);
    mArranging = false;
}

void Group::OnMoved(const Vector2& distance) {
    if (mMeasuring) return;
    // Keeps MemberMoved from taking the members out of the layout. The old value is restored,
    // because the move may happen within Arrange.
    const bool arranging = std::exchange(mArranging, true);
    for (Object* member : mMembers) member->SetPosition(member->Position() + distance);
    mArranging = arranging;
}

void Group::ArrangeLine(int along) {
    // 0 stands for x and 1 for y, so the same code serves rows and columns.
    const int across = 1 - along;
    const auto shown = Shown();
    const bool fits[] = {mLayout.fitWidth, mLayout.fitHeight};
    const float pads = mLayout.pad * 2;

    // Set the sizes across the row or column first: in a column, a wrapped text's height depends on its width.
    float widest = 0;
    for (const Place& place : shown) widest = std::max(widest, place.member->Size()[across]);
    const float room = fits[across] ? widest : Size()[across] - pads;
    // Nested groups get the full room even if the alignment is not Fill.
    for (const Place& place : shown)
        if (mLayout.align == Align::Fill || dynamic_cast<Group*>(place.member)) {
            Vector2 size = place.member->Size();
            size[across] = room;
            place.member->SetSize(size);
        }

    // Growing members count with their own size only if the group fits itself to them. Example: a
    // row of fixed width 200, pad 10, gap 5, with members of width 50, grow 1 and grow 3. `used`
    // is 20 + 10 + 50 = 80, so 120 is left and the growing ones get 30 and 90. They start at 10,
    // 65 and 100, and the last ends at 190.
    float used = pads + mLayout.gap * std::max(0, static_cast<int>(shown.size()) - 1), shares = 0;
    for (const Place& place : shown) {
        shares += place.grow;
        if (place.grow == 0 || fits[along]) used += place.member->Size()[along];
    }
    Vector2 size = Size();
    if (fits[along]) size[along] = used;
    if (fits[across]) size[across] = room + pads;
    SetSize(size);

    const float left = fits[along] ? 0 : std::max(0.0f, Size()[along] - used);
    // Growing members take up what is left, so `justify` matters only without them. If the members
    // need more than the room, `left` is 0 and they run over the end.
    float next = mLayout.pad + (shares > 0 ? 0 : AlignedAt(mLayout.justify, left, 0));
    for (const Place& place : shown) {
        Object& member = *place.member;
        if (place.grow > 0 && !fits[along]) {
            Vector2 grown = member.Size();
            grown[along] = left * place.grow / shares;
            member.SetSize(grown);
        }
        Vector2 corner;
        corner[along] = next;
        corner[across] = mLayout.pad + AlignedAt(mLayout.align, room, member.Size()[across]);
        // Members are siblings of the group, not its children, so their positions include the
        // group's own.
        member.SetPosition(Position() + corner + member.AnchorOffset());
        next += member.Size()[along] + mLayout.gap;
    }
}

// All cells have the same size. If the group's width is fixed, the columns share it.
void Group::ArrangeGrid() {
    const auto shown = Shown();
    const int columns = std::max(1, mLayout.columns);
    // Rounds up: 7 members in 3 columns need 3 rows.
    const int rows = (static_cast<int>(shown.size()) + columns - 1) / columns;
    Vector2 cell{0, 0};
    for (const Place& place : shown)
        cell = {std::max(cell.x, place.member->Width()), std::max(cell.y, place.member->Height())};
    // With 3 columns, pad 10 and gap 5, the horizontal gaps are 30. A fixed width of 330 then
    // gives cells of width 100, and member 4 lands in column 1 with its cell at x = 1 * 105 + 10 =
    // 115.
    const Vector2 gaps = Vector2{columns - 1, std::max(0, rows - 1)} * mLayout.gap + mLayout.pad * 2;
    if (!mLayout.fitWidth) cell.x = (Width() - gaps.x) / columns;
    // An empty grid has no rows to divide by.
    if (!mLayout.fitHeight && rows > 0) cell.y = (Height() - gaps.y) / rows;
    SetSize(mLayout.fitWidth ? cell.x * columns + gaps.x : Width(),
            mLayout.fitHeight ? cell.y * rows + gaps.y : Height());

    for (int i = 0; i < static_cast<int>(shown.size()); ++i) {
        Object& member = *shown[i].member;
        if (mLayout.align == Align::Fill) member.SetSize(cell);
        const Vector2 corner = Vector2{i % columns, i / columns} * (cell + mLayout.gap) + mLayout.pad;
        const Vector2 within{AlignedAt(mLayout.align, cell.x, member.Width()),
                             AlignedAt(mLayout.align, cell.y, member.Height())};
        member.SetPosition(Position() + corner + within + member.AnchorOffset());
    }
}

}  // namespace ui
