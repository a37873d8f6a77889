/*
 * Switches between pages that share one room. AddTab only records the button and how to make its
 * page; Select makes the page when it is first needed, swaps it with the last one and then raises
 * onChanged.
 */
#include "ui/framework/tabs.h"

#include "engine/ui/packages.h"

void Tabs::AddTab(ui::Button& button, std::string url, Wrap wrap) {
    button.onClick.Add(this, [this, index = static_cast<int>(mTabs.size())] { Select(index); });
    mTabs.push_back({&button, std::move(url), std::move(wrap), {}});
}

void Tabs::Select(int index) {
    const bool exists = index >= 0 && index < std::ssize(mTabs);
    // Marks the buttons even when nothing changes, so that a refused tap leaves the current tab's
    // button selected.
    if (!exists || index == mSelected || isLocked(index)) return MarkSelected();
    Tab& tab = mTabs[index];
    // Made before the last page is hidden: if this throws, the current page stays visible and
    // selected.
    if (!tab.page) MakePage(tab);
    if (UIView* last = mSelected >= 0 ? mTabs[mSelected].page : nullptr) last->SetVisible(false);
    mSelected = index;
    MarkSelected();
    tab.page->SetVisible(true);
    onChanged.Raise(index);
}

void Tabs::MakePage(Tab& tab) {
    auto* component = ui::CreateAs<ui::Component>(tab.url);
    if (!component) throw std::logic_error("the page of a tab cannot be made: " + tab.url);
    component->SetVisible(false);
    component->SetSize(mRoom.Size());
    mRoom.AddChild(component);
    component->AddRelation(&mRoom, ui::Relation::Size);
    tab.page = tab.wrap(*component);
    tab.page->SetParent(mOwner, true);
}

void Tabs::MarkSelected() {
    for (int i = 0; i < std::ssize(mTabs); ++i) mTabs[i].button->SetSelected(i == mSelected);
}
