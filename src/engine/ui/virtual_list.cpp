// The part of List for virtual lists, which create only visible items.
#include <algorithm>

#include "engine/ui/list.h"
#include "engine/ui/scroll_pane.h"

namespace ui {

namespace {

// Measuring new items can change the line lengths and so the range to show. This limits the
// repetitions if the sizes do not settle.
constexpr int kMostRounds = 8;

}  // namespace

void List::SetVirtual() {
    mIsVirtual = true;
    MakeScrollable();
    SetLayout(mLayout);
}

void List::OnScrolled() {
    Component::OnScrolled();
    if (mIsVirtual && !mBusy) UpdateSeen(false);
}

float List::ContentLength() const {
    // Reads the last start, so MeasureLines must have brought mLineStarts up to date.
    return mLineLengths.empty() ? mLayout.pad * 2 : mLineStarts.back() + mLineLengths.back() + mLayout.pad;
}

// Returns the line at this distance from the start of the content, or the nearest line.
int List::LineAt(float place) const {
    const auto after = std::ranges::upper_bound(mLineStarts, place);
    return std::max(0, static_cast<int>(after - mLineStarts.begin()) - 1);
}

void List::MeasureLines(int from) {
    mLineStarts.resize(mLineLengths.size());
    // Lines before `from` keep their starts. With a pad and gap of 10 and lengths of 40, the
    // starts are 10, 60 and 110.
    for (size_t i = from; i < mLineLengths.size(); ++i)
        mLineStarts[i] = i == 0 ? mLayout.pad : mLineStarts[i - 1] + mLineLengths[i - 1] + mLayout.gap;
    SetContentLength(ContentLength());
}

// Chooses the range from the scroll position and the known or estimated line lengths, creates the
// items, measures them, and repeats until no length changes. Only then are the lines placed. mBusy
// blocks calls that this work itself sets off.
void List::UpdateSeen(bool refill) {
    if (mBusy) return;
    mBusy = true;
    const int along = Along();
    // Create the first item, because its size is the estimate for all others.
    if (refill && mItemCount > 0 && ChildCount() == 0) ChangeRange(0, 1, true);
    // The first line shown so far serves as the anchor. When lines above it turn out longer or
    // shorter than estimated, the content is moved by the difference, so that the view does not
    // jump.
    const size_t anchor = mFirstItem / Columns();
    const bool hasAnchor = !refill && anchor < mLineStarts.size();
    float anchorStart = hasAnchor ? mLineStarts[anchor] : 0;
    for (int round = 0; round < kMostRounds; ++round) {
        const int columns = Columns();
        // Rounds up: 7 items in 3 columns need 3 lines.
        const size_t lines = (mItemCount + columns - 1) / columns;
        if (lines != mLineLengths.size()) {
            // Only added lines get the estimate; the others keep their lengths.
            mLineLengths.resize(lines, ChildCount() > 0 ? GetChildAt(0)->Size()[along] : 0);
            MeasureLines(0);
        }
        const float start = Scrolled()[along];
        const int first = std::min(LineAt(start) * columns, mItemCount);
        int end = std::min((LineAt(start + Size()[along]) + 1) * columns, mItemCount);
        // Keep up to one line more than needed, so that scrolling does not repeatedly remove and add items.
        if (!refill && first + ChildCount() == end + columns) end = std::min(end + columns, mItemCount);
        // Refills in the first round only, or each round would fill all items again.
        ChangeRange(first, end, refill && round == 0);
        if (!MeasureSeen()) break;
        if (!hasAnchor || anchor >= mLineStarts.size() || first / columns >= static_cast<int>(anchor)) continue;
        Vector2 moved{0, 0};
        // If the anchor's start goes from 500 to 520, the content moves by 20. The exchange stores
        // 520, so that the next round counts only further changes.
        moved[along] = mLineStarts[anchor] - std::exchange(anchorStart, mLineStarts[anchor]);
        GetScrollPane()->ContentMoved(moved);
    }
    const int columns = Columns();
    for (int child = 0; child < ChildCount(); child += columns)
        PlaceLine(&Children()[child], std::min(columns, ChildCount() - child),
                  mLineStarts[(mFirstItem + child) / columns]);
    mBusy = false;
}

bool List::MeasureSeen() {
    const int along = Along(), columns = Columns();
    int changed = -1;
    // Goes backwards, so `changed` ends as the first changed line, and measuring from there is
    // enough. A line is as long as its longest item.
    for (int child = ChildCount() - 1; child >= 0;) {
        const int line = (mFirstItem + child) / columns;
        float length = 0;
        for (; child >= 0 && (mFirstItem + child) / columns == line; --child)
            length = std::max(length, GetChildAt(child)->Size()[along]);
        if (length != mLineLengths[line]) {
            mLineLengths[line] = length;
            changed = line;
        }
    }
    if (changed >= 0) MeasureLines(changed);
    return changed >= 0;
}

Object* List::TakeFor(int index) {
    const std::string& url = UrlOf(index);
    // Prefers an object that has just left the range, if it was made from the same URL. The pool
    // comes second.
    const auto found = std::ranges::find_if(mFree, [&](const Object* item) { return item->Url() == url; });
    if (found == mFree.end()) return mPool.Take(url);
    Object* item = *found;
    mFree.erase(found);
    return item;
}

// Items that stay in the range keep their objects; the others' objects are reused for new items.
void List::ChangeRange(int first, int end, bool refill) {
    const int oldFirst = mFirstItem, oldEnd = mFirstItem + ChildCount();
    if (!refill && first == oldFirst && end == oldEnd) return;
    // Going from items 10–19 to 13–22 keeps 13–19, frees 10–12 and adds 20–22. Without an overlap,
    // or for a refill, the kept range is empty.
    const int keptFirst = refill ? end : std::clamp(oldFirst, first, end);
    const int keptEnd = refill ? end : std::clamp(oldEnd, keptFirst, end);
    mFree.clear();
    for (int i = 0; i < ChildCount(); ++i)
        if (const int index = oldFirst + i; index < keptFirst || index >= keptEnd) mFree.push_back(GetChildAt(i));

    const auto show = [this](int index, int at) {
        Object* item = TakeFor(index);
        if (!item) return;
        AddChildAt(item, at);
        ShowItem(index, item);
    };
    // Items before the kept ones are inserted at the front from last to first, which leaves them
    // in ascending order.
    if (keptFirst < keptEnd)
        for (int index = keptFirst - 1; index >= first; --index) show(index, 0);
    else
        for (int index = first; index < end; ++index) show(index, ChildCount());
    if (keptFirst < keptEnd)
        for (int index = keptEnd; index < end; ++index) show(index, ChildCount());
    // Only now are the objects that no new item could use returned to the pool.
    while (!mFree.empty()) {
        Object* left = mFree.back();
        mFree.pop_back();
        RemoveChildToPool(left);
    }
    mFirstItem = first;
}

}  // namespace ui
