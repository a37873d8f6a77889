// The pages behind the tabs of the hangar and of the development window. A page is a view that implements
// ISetShipItemData, and registers itself in the last line of its .cpp file:
//
//     SHIP_PAGE(UIShipSkillPanelView, Skills)
//
// It is created when its tab is first selected, with the size of its host: 560 x 860 in the hangar, 680 x 860 in the
// development window, and higher on a narrow screen. The window draws the frame behind the page. A page that derives
// from UIShipMaterialPage shows its materials in the window's list.
#pragma once

#include <map>

#include "base/gathered.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/hangar/set_ship_item_data.h"

namespace ui {
class Loader;
}  // namespace ui

enum class ShipPage { Crews, Skills, Mastery, Level, Rank, SkillLevel, Blessing, Ascension };

class ShipPages {
public:
    explicit ShipPages(UIView& window);

    template <class Page>
    void Add(ShipPage page) {
        mPages[page] = {Page::Layout::kUrl, [](ui::Component* shown) -> UIView& {
                            return UIViewManager::Instance().CreateView<Page>(shown);
                        }};
    }

    void Show(ShipPage page, ui::Loader& host);
    void HideCurrent();

    // Returns the page, or null if it is not created yet or is not of this class.
    template <class Page = ISetShipItemData>
    Page* Find(ShipPage page) const {
        const auto found = mPages.find(page);
        return found == mPages.end() ? nullptr : dynamic_cast<Page*>(static_cast<UIView*>(found->second.view));
    }
    template <class Page = ISetShipItemData>
    Page* Current() const {
        return dynamic_cast<Page*>(static_cast<UIView*>(mCurrent));
    }

    Callback<void(UIView&)> onMade;  // called before a new page is first shown

private:
    struct Entry {
        std::string url;
        UIView& (*wrap)(ui::Component*);
        Ref<UIView> view = nullptr;
    };

    void Make(Entry& page, ui::Loader& host);

    UIView& mWindow;
    std::map<ShipPage, Entry> mPages;
    Ref<UIView> mCurrent;
};

#define SHIP_PAGE(Class, page) \
    GATHERED(ShipPages& pages) { pages.Add<Class>(ShipPage::page); }
