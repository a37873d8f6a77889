// Selects one of a component's pages, which determines how its children look.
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
    const std::string& PageName(int index) const;
    int PageIndex(std::string_view name) const;  // -1 if there is no such page

    int SelectedIndex() const { return mSelected; }
    // Changes the children by the page's rules (see page_rules.h) before calling listeners.
    void SetSelectedIndex(int index);
    const std::string& SelectedPage() const { return PageName(mSelected); }
    void SetSelectedPage(std::string_view name);  // an unknown name changes nothing

    // Does not raise onChanged.
    void SetSelectedIndexSilently(int index);

    Event<> onChanged;
    Event<> onApplied;  // like onChanged, but raised earlier, and also by SetSelectedIndexSilently

private:
    Component& mOwner;
    const std::string mName;
    const std::vector<std::string> mPages;
    int mSelected = 0;
    bool mRaising = false, mChangedAgain = false;
};

}  // namespace ui
