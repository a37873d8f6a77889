// A controller with the pages of its layout as an enumeration, so that a wrong page does not compile.
//
//     mMain->m_status->SetSelectedPage(Layout::Page_status::empty);
#pragma once

#include "base/names.h"
#include "engine/ui/controller.h"

namespace ui {

template <class Page, int kCount>
class Pages {
public:
    Pages(Controller* controller = nullptr) : mController(controller) {}
    operator Controller*() const { return mController; }  // for functions that take any controller
    const Pages* operator->() const { return this; }

    Page SelectedPage() const { return static_cast<Page>(SelectedIndex()); }
    void SetSelectedPage(Page page) const { mController->SetSelectedIndex(static_cast<int>(page)); }

    // For pages chosen by a number, such as a rarity.
    int SelectedIndex() const { return mController->SelectedIndex(); }
    void SetSelectedIndex(int index) const
        __attribute__((diagnose_if(index < 0 || index >= kCount, "there is no such page", "error"))) {
        mController->SetSelectedIndex(index);
    }

    // Selects the page that has the same name as the enumerator.
    template <class Enum>
    void SetSelectedPageNamedLike(Enum value) const {
        const int index = mController->PageIndex(EnumName(value));
        if (index >= 0) mController->SetSelectedIndex(index);
        else LogError("The controller {} has no page {}", mController->Name(), EnumName(value));
    }

    Event<>& OnChanged() const { return mController->onChanged; }

private:
    Controller* mController;
};

}  // namespace ui
