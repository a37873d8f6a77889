// Items in a column, a row or a grid. A virtual list can have any length, because it creates only visible items.
#pragma once

#include <functional>
#include <iterator>
#include <type_traits>

#include "engine/ui/component.h"
#include "engine/ui/group.h"
#include "engine/ui/object_pool.h"

namespace ui {

ENUM(Selection, None, One, Many)

struct ListLayout {
    Flow flow = Flow::Column;
    int columns = 0;               // of a grid; 0: as many as fit
    float gap = 0, columnGap = 0;  // between items (in a grid: between rows), and between a grid's columns
    float pad = 0;
    Align align = Align::Start;    // alignment of items across the row or column; Fill stretches them
    Align justify = Align::Start;  // alignment of all items along the row or column, if room is left
    bool skipsHidden = false;
};

// Empty items at the end of a list, so that it looks full.
struct Fillers {
    std::string url;
    int atLeast = 0;  // minimum number of items; empty items are added to reach it
    // Adds empty items until the number of items is a multiple of this, such as a grid's number of columns.
    int multipleOf = 1;
};

class List : public Component {
public:
    List();

    // --- Replaces all rows by one for each value. Rows are named "0", "1", … unless the function names them.
    // The function is also called later, when a virtual list scrolls.
    //     m_List->Fill<UI_MailItem>(mails, Guard(this, [this](UI_MailItem& row, const Mail& mail) { … }));
    template <class Row, class Values, class Value = std::decay_t<decltype(*std::begin(std::declval<const Values&>()))>>
    void Fill(const Values& values, std::type_identity_t<Callback<void(Row&, const Value&)>> fill,
              const Fillers& fillers = {}) {
        std::vector<Value> kept;
        for (const auto& value : values) kept.push_back(value);
        FillRows(
            static_cast<int>(kept.size()), [](int) { return std::string(Row::kUrl); },
            Unguarded([kept, fill](int index, Object& row) { fill(dynamic_cast<Row&>(row), kept[index]); }), fillers);
    }
    // Like Fill, for rows of several classes.
    void FillRows(int count, Callback<std::string(int index)> urlOf, Callback<void(int index, Object& row)> fill,
                  const Fillers& fillers = {});
    // For lists whose rows can move while the player is tapping: call this after every Fill. If rows have moved, the
    // list briefly ignores taps that cost the player something.
    //     m_List->SetRowIds(mails, &Mail::id);
    template <class Values, class IdOf>
    void SetRowIds(const Values& values, IdOf idOf) {
        std::vector<uint64_t> ids;
        for (const auto& value : values) ids.push_back(std::invoke(idOf, value));
        ChangeRowIds(std::move(ids));
    }

    // --- Filling by hand. Set renderer and provider before the count.
    std::string itemUrl;                               // URL of the items' component, if `provider` is not set
    Callback<void(int index, Object& item)> renderer;  // fills an item, after the function passed to Fill, if any
    Callback<std::string(int index)> provider;         // returns the URL of the item's component
    int ItemCount() const { return mIsVirtual ? mItemCount : ChildCount(); }
    void SetItemCount(int count);  // fills all items now, even if the count is unchanged
    void Refresh() { SetItemCount(ItemCount()); }

    // --- Items from the pool, without a renderer. They keep the state in which they were removed.
    Object* AddItemFromPool(const std::string& url = "");
    Object* AddItemFromPoolAt(int index, const std::string& url = "");
    void RemoveChildToPool(Object* item);
    void RemoveChildToPoolAt(int index) { RemoveChildToPool(GetChildAt(index)); }
    void RemoveChildrenToPool();

    // --- Virtual lists: objects are reused for other items as the list scrolls.
    void SetVirtual();
    bool IsVirtual() const { return mIsVirtual; }
    int ItemIndexOf(const Object* item) const;  // -1 if it is not an item of this list
    Object* ItemAt(int itemIndex) const;        // null if the item is not shown now
    int ChildIndexToItemIndex(int childIndex) const { return mFirstItem + childIndex; }
    int ItemIndexToChildIndex(int itemIndex) const { return itemIndex - mFirstItem; }

    // --- Selection, by item index. Changes made by code raise no event.
    Selection selection = Selection::None;
    int SelectedIndex() const { return mSelected.empty() ? -1 : mSelected.front(); }
    void SetSelectedIndex(int index);  // deselects all others; -1: selects none
    const std::vector<int>& SelectedIndices() const { return mSelected; }
    void AddSelection(int index);
    void ClearSelection() { SetSelectedIndex(-1); }

    // Raised by each click on an item, after the selection was updated. The event's data is the item, an Object*.
    TouchEvent onItemClick;

    // --- Layout
    const ListLayout& Layout() const { return mLayout; }
    void SetLayout(const ListLayout& layout);
    void ScrollToItem(int index, bool animated = false, bool asFirst = false);
    void ResizeToFit(int lines = -1);  // makes the list as long as its items, or as its first `lines` lines

    // --- For the toolkit
    void OnScrolled() override;
    void OnChildResized() override;
    void BeforeChildClick(Object& item, EventContext& context) override;
    void Dispose() override;

protected:
    void OnChildrenChanged(int index, int change) override;
    void OnSized() override;

private:
    int Along() const { return mLayout.flow == Flow::Row ? 0 : 1; }  // axis of the scroll direction: 0 is x, 1 is y
    int Columns() const;
    const std::string& UrlOf(int index);
    void ShowItem(int index, Object* item);
    void ChangeRowIds(std::vector<uint64_t> ids);
    void Select(int index, bool selected);

    void FillAll(int count);
    void Arrange();
    void PlaceLine(Object* const* items, int count, float at);
    void SetContentLength(float length);

    void UpdateSeen(bool refill);
    void ChangeRange(int first, int end, bool refill);
    bool MeasureSeen();
    void MeasureLines(int from);
    float ContentLength() const;
    int LineAt(float place) const;
    Object* TakeFor(int index);

    Callback<void(int index, Object& item)> mFill;
    ObjectPool mPool;
    ListLayout mLayout;
    std::vector<int> mSelected;
    std::vector<uint64_t> mRowIds;
    std::string mUrl;
    bool mBusy = false;  // true while the list itself changes its children

    bool mIsVirtual = false;
    int mItemCount = 0, mFirstItem = 0;
    std::vector<float> mLineLengths, mLineStarts;
    std::vector<Object*> mFree;  // items for reuse in ChangeRange
};

}  // namespace ui
