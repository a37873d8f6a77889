// The pages of a component: one is selected, and the children look as the package says for it.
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
    const std::string& PageName(int index) const;  // empty beyond the pages
    int PageIndex(std::string_view name) const;    // -1: no such page

    // The page's rules are applied before listeners hear of the change. A number beyond the pages is kept, no rule is
    // for it; a name without a page changes nothing.
    int SelectedIndex() const { return mSelected; }
    void SetSelectedIndex(int index);
    const std::string& SelectedPage() const { return PageName(mSelected); }
    void SetSelectedPage(std::string_view name);

    // The same without telling the listeners.
    void SetSelectedIndexSilently(int index);

    Event<> onChanged;
    Event<> onApplied;  // for parts of the component that belong to a page; a silent change raises it too

private:
    Component& mOwner;
    const std::string mName;
    const std::vector<std::string> mPages;
    int mSelected = 0;
    bool mRaising = false, mChangedAgain = false;
};

}  // namespace ui
