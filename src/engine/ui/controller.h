// The pages of a component. One is selected, and the package defines how the children look on it.
#pragma once

#include <string>
#include <vector>

#include "base/event.h"
#include "base/log.h"

namespace ui {

class Component;

class Controller : public Tracked {
public:
    Controller(Component& owner, std::string name, std::vector<std::string> pages);

    const std::string& Name() const { return mName; }
    Component& Owner() const { return mOwner; }

    int PageCount() const { return static_cast<int>(mPages.size()); }
    const std::string& PageName(int index) const;  // empty for an invalid index
    int PageIndex(std::string_view name) const;    // -1 if there is no such page

    // Setting a page changes the children by its rules (see page_rules.h) before calling listeners. An index beyond the
    // pages is stored, but has no rules; an unknown name changes nothing.
    int SelectedIndex() const { return mSelected; }
    void SetSelectedIndex(int index);
    const std::string& SelectedPage() const { return PageName(mSelected); }
    void SetSelectedPage(std::string_view name);

    // Applies the page without raising onChanged.
    void SetSelectedIndexSilently(int index);

    Event<> onChanged;
    Event<> onApplied;  // raised before onChanged, and also by silent changes; for buttons tied to a page

private:
    Component& mOwner;
    const std::string mName;
    const std::vector<std::string> mPages;
    int mSelected = 0;
    bool mRaising = false, mChangedAgain = false;
};

}  // namespace ui
