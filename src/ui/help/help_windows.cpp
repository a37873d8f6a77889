#include "ui/help/help_windows.h"

#include <algorithm>

#include "engine/ui/rich_text.h"
#include "ui/common/UI_Button_Close.h"
#include "ui/lobby/UI_Help_Page.h"
#include "ui/lobby/UI_Help_Title.h"

void UIHelpWindow::Init() {
    UIWindow::Init();
    auto* title = dynamic_cast<lobby::UI_Help_Title*>(mComponent->GetChild("TitleHelp"));
    if (!title) return;
    title->m_Back->onClick.Add(this, [this] { Hide(); });
    for (ui::Object* child : mComponent->Children())  // the panel is as high as its text
        if (auto* page = dynamic_cast<lobby::UI_Help_Page*>(child)) {
            const float spare = std::max(0.0f, page->Height() - page->m_title->Height());
            page->SetHeight(page->Height() - spare);
            title->SetHeight(title->Height() - spare);
        }
}
