/*
 * Fills a list with items, keeps its selection and lays the items out in lines. Filling goes
 * through SetItemCount, which updates a virtual list or makes the children of a plain one match in
 * FillAll, from the pool where needed, and then arranges them once. The selection lives in
 * mSelected as item indices, and buttons only mirror it. mBusy is set while the list changes its
 * own children, so that its change and size hooks return at once instead of arranging
 * half-finished rows.
 */
#include "engine/ui/list.h"

#include <algorithm>
#include <numeric>

#include "base/log.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/tap_rest.h"

namespace ui {

List::List() = default;

void List::Dispose() {
    if (IsDisposed()) return;
    mBusy = true;
    Component::Dispose();
    mPool.Dispose();
}

// --- Items

const std::string& List::UrlOf(int index) {
    // The result refers to mUrl, which the next call overwrites if there is a provider. Without
    // one, it is the itemUrl normalized by SetItemCount.
    if (provider) mUrl = Packages::Instance().NormalizeUrl(provider(index));
    return mUrl;
}

void List::ShowItem(int index, Object* item) {
    // Written before the row is filled, so a reused button loses its old state and the renderer
    // has the last word.
    if (auto* button = dynamic_cast<Button*>(item); button && selection != Selection::None)
        button->SetSelected(std::ranges::count(mSelected, index) > 0);
    RunAndLogErrors([&] {
        mFill(index, *item);
        renderer(index, *item);
    });
}

void List::FillRows(int count, Callback<std::string(int)> urlOf, Callback<void(int, Object&)> fill,
                    const Fillers& fillers) {
    provider = Unguarded([=, filler = fillers.url](int index) { return index < count ? urlOf(index) : filler; });
    mFill = Unguarded([=](int index, Object& row) {
        row.SetName(index < count ? std::to_string(index) : "");
        if (index < count) fill(index, row);
        else row.SetTouchable(false);
    });
    const int line = std::max(1, fillers.multipleOf);
    // Rounds up to whole lines: 7 rows with multipleOf 4 give (7 + 3) / 4 * 4 = 8 items.
    SetItemCount((std::max(count, fillers.atLeast) + line - 1) / line * line);
}

void List::ChangeRowIds(std::vector<uint64_t> ids) {
    const auto stays = [&](uint64_t id) { return std::ranges::count(ids, id) > 0; };
    const bool isSameList = std::ranges::any_of(mRowIds, stays);
    // From {1, 2, 3} to {1, 3}, the lists first differ at index 1, where both have a row, so taps
    // rest. If rows were only added or removed at the end, one list ends first and nothing has
    // moved. The iterators point into both vectors, so the test must come before the move.
    const auto [before, now] = std::ranges::mismatch(mRowIds, ids);
    if (isSameList && before != mRowIds.end() && now != ids.end()) TapRest::Instance().LetRest(*this);
    mRowIds = std::move(ids);
}

void List::SetItemCount(int count) {
    count = std::max(0, count);
    // Must precede the filling, because ShowItem reads mSelected.
    std::erase_if(mSelected, [=](int index) { return index >= count; });
    mUrl = Packages::Instance().NormalizeUrl(itemUrl);
    if (mIsVirtual) {
        mItemCount = count;
        UpdateSeen(true);
    } else {
        FillAll(count);
    }
}

void List::FillAll(int count) {
    mBusy = true;
    for (int i = 0; i < count; ++i) {
        const std::string& url = UrlOf(i);
        Object* item = GetChildAt(i);
        // A child with the right URL stays, as does any child if the URL is empty. With children
        // A, A, B and the URLs A, B, the second A makes way for a B from the pool, and the old B,
        // now one too many, is removed below. If the pool gives nothing, the list ends at this
        // index.
        if (item && (item->Url() == url || url.empty())) continue;
        if (item) RemoveChildToPool(item);
        if (Object* added = mPool.Take(url)) AddChildAt(added, i);
        else count = i;
    }
    while (ChildCount() > count) RemoveChildToPool(GetChildAt(count));
    for (int i = 0; i < ChildCount(); ++i) ShowItem(i, GetChildAt(i));
    mBusy = false;
    Arrange();
}

Object* List::AddItemFromPool(const std::string& url) { return AddItemFromPoolAt(ChildCount(), url); }

Object* List::AddItemFromPoolAt(int index, const std::string& url) {
    Object* item = mPool.Take(Packages::Instance().NormalizeUrl(url.empty() ? itemUrl : url));
    if (item) AddChildAt(item, index);
    return item;
}

void List::RemoveChildToPool(Object* item) {
    if (GetChildIndex(item) < 0) return;
    RemoveChild(item);
    // A pooled button must not come back selected, since AddItemFromPool does not set its state.
    if (auto* button = dynamic_cast<Button*>(item); button && selection != Selection::None) button->SetSelected(false);
    mPool.Return(item);
}

void List::RemoveChildrenToPool() {
    // The earlier value is restored below, in case the caller was already busy. OnChildrenChanged
    // does nothing meanwhile, so the selection is cleared by hand.
    const bool busy = std::exchange(mBusy, true);
    while (ChildCount() > 0) RemoveChildToPool(GetChildAt(ChildCount() - 1));
    mBusy = busy;
    mSelected.clear();
    mItemCount = mFirstItem = 0;
    OnChildResized();
}

void List::OnChildrenChanged(int index, int change) {
    if (mBusy) return;
    // Keeps the selection on the same items: if {1, 3} is selected, removing child 1 leaves {2},
    // and adding a child at 2 gives {1, 4}.
    if (change < 0) std::erase(mSelected, index);
    if (change != 0)
        for (int& selected : mSelected)
            if (selected >= index) selected += change;
    Arrange();
}

// --- Selection

int List::ItemIndexOf(const Object* item) const {
    const int child = GetChildIndex(item);
    return child < 0 ? -1 : ChildIndexToItemIndex(child);
}

Object* List::ItemAt(int itemIndex) const { return GetChildAt(ItemIndexToChildIndex(itemIndex)); }

void List::Select(int index, bool selected) {
    if (selected == (std::ranges::count(mSelected, index) > 0)) return;
    if (selected) mSelected.push_back(index);
    else std::erase(mSelected, index);
    if (auto* button = dynamic_cast<Button*>(ItemAt(index))) button->SetSelected(selected);
}

void List::SetSelectedIndex(int index) {
    // Loops over a copy, because Select erases from mSelected.
    for (const int selected : std::vector(mSelected))
        if (selected != index) Select(selected, false);
    if (index >= 0 && index < ItemCount()) Select(index, true);
}

void List::AddSelection(int index) {
    if (selection != Selection::Many) SetSelectedIndex(index);
    else if (index >= 0 && index < ItemCount()) Select(index, true);
}

void List::BeforeChildClick(Object& item, EventContext& context) {
    const int index = ItemIndexOf(&item);
    // Kept for the comparison below. In mode One, a tap on 5 while 2 is selected changes both, so
    // both buttons raise onChanged; a tap on the selected item raises none.
    const std::vector<int> before = mSelected;
    if (selection == Selection::One) SetSelectedIndex(index);
    if (selection == Selection::Many) Select(index, std::ranges::count(mSelected, index) == 0);
    // Raise onChanged for all buttons whose state the tap has changed.
    for (const auto* indices : {&before, static_cast<const std::vector<int>*>(&mSelected)})
        for (const int changed : std::vector(*indices))
            if (std::ranges::count(before, changed) != std::ranges::count(mSelected, changed))
                if (auto* button = dynamic_cast<Button*>(ItemAt(changed))) button->onChanged.Raise();

    context.sender = this;
    context.data = &item;
    onItemClick.Raise(context);
    context.sender = &item;
}

// --- Layout

void List::SetLayout(const ListLayout& layout) {
    mLayout = layout;
    mLineLengths.clear();
    mLineStarts.clear();
    if (ScrollPane* pane = GetScrollPane()) {
        pane->horizontal = layout.flow == Flow::Row;
        pane->vertical = !pane->horizontal;
    }
    OnChildResized();
}

void List::OnChildResized() {
    if (mBusy) return;
    if (mIsVirtual) UpdateSeen(false);
    else Arrange();
}

void List::OnSized() {
    Component::OnSized();
    OnChildResized();
}

int List::Columns() const {
    if (mLayout.flow != Flow::Grid) return 1;
    if (mLayout.columns > 0) return mLayout.columns;
    const float width = ChildCount() > 0 ? GetChildAt(0)->Width() : 0;
    // The last column needs no gap after it, so one gap is added to the room. A list 340 wide with
    // pad 5, gap 10 and a first child 100 wide gets 340 / 110, so 3 columns.
    const float room = Width() - mLayout.pad * 2 + mLayout.columnGap;
    return width > 0 ? std::max(1, static_cast<int>(room / (width + mLayout.columnGap))) : 1;
}

void List::PlaceLine(Object* const* items, int count, float at) {
    const int along = Along(), across = 1 - along, columns = Columns();
    const float room = Size()[across] - mLayout.pad * 2;
    const bool fills = mLayout.align == Align::Fill;
    // A single column has one cell as wide as the room, in which each item is aligned. Fill
    // divides the room: 330 wide with pad 5, gap 10 and 3 columns gives cells of (320 - 20) / 3 =
    // 100. Otherwise the line's first item sets the cell, and the full set of columns is aligned
    // as one block, even if the last line is short.
    float cell = (room - mLayout.columnGap * (columns - 1)) / columns, start = mLayout.pad;
    if (columns > 1 && !fills) {
        cell = items[0]->Size()[across];
        start += AlignedAt(mLayout.align, room, cell * columns + mLayout.columnGap * (columns - 1));
    }
    for (int i = 0; i < count; ++i) {
        Vector2 size = items[i]->Size(), place;
        if (fills) size[across] = cell;
        items[i]->SetSize(size);
        place[along] = at;
        place[across] =
            start + i * (cell + mLayout.columnGap) + (columns == 1 ? AlignedAt(mLayout.align, cell, size[across]) : 0);
        items[i]->SetPosition(place + items[i]->AnchorOffset());
    }
}

void List::Arrange() {
    if (mBusy) return;
    mBusy = true;
    std::vector<Object*> items;
    for (Object* child : Children())
        if (!mLayout.skipsHidden || child->Visible()) items.push_back(child);
    const int count = static_cast<int>(items.size()), columns = Columns(), along = Along();
    const auto lineLength = [&](int first) {
        float length = 0;
        for (int i = first; i < std::min(first + columns, count); ++i)
            length = std::max(length, items[i]->Size()[along]);
        return length;
    };

    // Items get their widths first, because their heights may depend on them.
    for (int first = 0; first < count; first += columns) PlaceLine(&items[first], std::min(columns, count - first), 0);
    // Starts one gap short, because each line below adds one: pad 5, gap 10 and lines of 50 and 30
    // give 0 + 60 + 40 = 100.
    float total = mLayout.pad * 2 - (count > 0 ? mLayout.gap : 0);
    for (int first = 0; first < count; first += columns) total += lineLength(first) + mLayout.gap;
    // A negative offset, from items longer than the list, counts as 0, so the first line never
    // starts before the pad.
    float at = mLayout.pad + std::max(0.0f, AlignedAt(mLayout.justify, Size()[along], total));
    for (int first = 0; first < count; first += columns) {
        PlaceLine(&items[first], std::min(columns, count - first), at);
        at += lineLength(first) + mLayout.gap;
    }
    SetContentLength(total);
    mBusy = false;
}

void List::SetContentLength(float length) {
    ScrollPane* pane = GetScrollPane();
    if (!pane) return;
    Vector2 size = Size();
    size[Along()] = length;
    pane->SetContentSize(size);
}

void List::ResizeToFit(int lines) {
    const int along = Along(), columns = Columns();
    float length = 0;
    if (mIsVirtual) {
        const int count = static_cast<int>(mLineLengths.size());
        // The first line left out starts one gap after the last one wanted: a start of 125 with
        // gap 10 and pad 5 gives 120.
        length = lines < 0 || lines >= count ? ContentLength() : mLineStarts[lines] - mLayout.gap + mLayout.pad;
    } else {
        const int count = lines < 0 ? ChildCount() : std::min(ChildCount(), lines * columns);
        for (int i = 0; i < count; ++i) {
            const Object* child = GetChildAt(i);
            if (child->Visible() || !mLayout.skipsHidden) length = std::max(length, child->Place().End()[along]);
        }
        length += mLayout.pad;
    }
    Vector2 size = Size();
    size[along] = length;
    SetSize(size);
}

void List::ScrollToItem(int index, bool animated, bool asFirst) {
    ScrollPane* pane = GetScrollPane();
    if (!pane || index < 0 || index >= ItemCount()) return;
    if (!mIsVirtual) return pane->ScrollToView(GetChildAt(index)->Place(), animated, asFirst);
    const int line = index / Columns();
    Vector2 place{0, 0}, size{0, 0};
    place[Along()] = mLineStarts[line];
    size[Along()] = mLineLengths[line];
    pane->ScrollToView({place.x, place.y, size.x, size.y}, animated, asFirst);
}

}  // namespace ui
