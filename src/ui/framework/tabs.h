// Tab buttons that show their pages in the same place. A page is a view, created when it is first selected.
//
//     mTabs.emplace(*this, *mMain->m_Pages);  // in Init; m_Pages is a loader, or any empty component
//     mTabs->Add<ShipLvUpView>(*mMain->m_TabLevel, Guard(this, [this](ShipLvUpView& page) { page.SetShip(mShip); }));
//     mTabs->Select(0);                       // in OnShow
#pragma once

#include "engine/ui/button.h"
#include "ui/framework/ui_view_manager.h"

class Tabs : public Tracked {
public:
    Tabs(UIView& owner, ui::Component& room) : mOwner(owner), mRoom(room) {}

    // Load the package of the page's layout first. Calls onMade before the page is first shown.
    template <class Page>
    void Add(ui::Button& button, std::type_identity_t<Callback<void(Page&)>> onMade = {}) {
        AddTab(button, Page::Layout::kUrl, Unguarded([onMade](ui::Component& component) -> UIView* {
                   Page& page = UIViewManager::Instance().CreateView<Page>(&component);
                   onMade(page);
                   return &page;
               }));
    }

    void Select(int index);                     // acts like a tap; the index is the order of the Add calls
    int Selected() const { return mSelected; }  // -1 until a tab is selected

    template <class Page>
    Page* Find() const {  // null until the page was first selected
        for (const Tab& tab : mTabs)
            if (auto* page = dynamic_cast<Page*>(static_cast<UIView*>(tab.page))) return page;
        return nullptr;
    }

    Callback<bool(int index)> isLocked;  // return true to keep the current page
    Event<int> onChanged;

private:
    using Wrap = Callback<UIView*(ui::Component&)>;
    struct Tab {
        Ref<ui::Button> button;
        std::string url;
        Wrap wrap;
        Ref<UIView> page;
    };

    void AddTab(ui::Button& button, std::string url, Wrap wrap);
    void MakePage(Tab& tab);
    void MarkSelected();

    UIView& mOwner;
    ui::Component& mRoom;
    std::vector<Tab> mTabs;
    int mSelected = -1;
};
