/*
 * Switches a component between pages and tells listeners. A change stores the index, lets the
 * owner apply it to its children and raises onApplied; onChanged comes last, so its listeners find
 * the new page in place. An onChanged listener may select another page: that is applied at once,
 * but onChanged is raised for it in the next round of the outer call.
 */
#include "engine/ui/controller.h"

#include <algorithm>

#include "engine/ui/component.h"

namespace ui {

Controller::Controller(Component& owner, std::string name, std::vector<std::string> pages)
    : mOwner(owner), mName(std::move(name)), mPages(std::move(pages)) {}

const std::string& Controller::PageName(int index) const {
    static const std::string none;
    return index >= 0 && index < PageCount() ? mPages[index] : none;
}

int Controller::PageIndex(std::string_view name) const {
    const auto found = std::ranges::find(mPages, name);
    return found == mPages.end() ? -1 : static_cast<int>(found - mPages.begin());
}

void Controller::SetSelectedIndex(int index) {
    if (index == mSelected) return;
    SetSelectedIndexSilently(index);
    mChangedAgain = true;
    if (mRaising) return;
    mRaising = true;
    const Ref<Controller> self = this;
    // The limit of ten rounds ends the loop when listeners keep switching the page back and forth.
    for (int round = 0; round < 10 && self && mChangedAgain; ++round) {
        mChangedAgain = false;
        RunAndLogErrors([this] { onChanged.Raise(); });
    }
    mRaising = false;
}

void Controller::SetSelectedPage(std::string_view name) {
    if (const int index = PageIndex(name); index >= 0) SetSelectedIndex(index);
}

void Controller::SetSelectedIndexSilently(int index) {
    if (index == mSelected) return;
    mSelected = index;
    mOwner.ApplyController(*this);
    onApplied.Raise();
}

}  // namespace ui
