// Buttons that each show a page of their own in the same place. A page is a view, and is made when it is first chosen.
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

    // The page's layout is of a package that is loaded. The callback comes before the page is first shown.
    template <class Page>
    void Add(ui::Button& button, std::type_identity_t<Callback<void(Page&)>> onMade = {}) {
        AddTab(button, Page::Layout::kUrl, Unguarded([onMade](ui::Component& component) -> UIView* {
                   Page& page = UIViewManager::Instance().CreateView<Page>(&component);
                   onMade(page);
                   return &page;
               }));
    }

    void Select(int index);                     // as a tap does; tabs count in the order in which they were added
    int Selected() const { return mSelected; }  // -1: none yet

    template <class Page>
    Page* Find() const {  // null before it is made
        for (const Tab& tab : mTabs)
            if (auto* page = dynamic_cast<Page*>(static_cast<UIView*>(tab.page))) return page;
        return nullptr;
    }

    Callback<bool(int index)> isLocked;  // then the page that is shown stays; it may tell the player why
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
