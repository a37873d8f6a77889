/*
 * Creates a tab's page when it is first selected and keeps it, so later selections only switch
 * visibility. A page that nobody registered just hides the current one.
 */
#include "ui/hangar/ship_pages.h"

#include "engine/ui/loader.h"

ShipPages::ShipPages(UIView& window) : mWindow(window) { RunGathered(*this); }

void ShipPages::Show(ShipPage page, ui::Loader& host) {
    const auto found = mPages.find(page);
    if (found == mPages.end()) return HideCurrent();
    Entry& entry = found->second;
    if (!entry.view) Make(entry, host);
    // Selecting the current page again does not hide it first.
    if (mCurrent != static_cast<UIView*>(entry.view)) HideCurrent();
    mCurrent = entry.view;
    mCurrent->SetVisible(true);
}

void ShipPages::HideCurrent() {
    if (UIView* last = std::exchange(mCurrent, nullptr)) last->SetVisible(false);
}

void ShipPages::Make(Entry& page, ui::Loader& host) {
    host.SetUrl(page.url);
    ui::Component& content = Need(host.Content(), page.url.c_str());
    // Stays hidden until Show has hidden the previous page.
    content.SetVisible(false);
    content.SetSize(host.Size());
    content.AddRelation(&host, ui::Relation::Size);
    page.view = &page.wrap(&content);
    onMade(*page.view);
    page.view->SetParent(mWindow, true);
}
