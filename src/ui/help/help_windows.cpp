#include "ui/help/help_windows.h"

#include "ui/common/UI_Button_Close.h"
#include "ui/lobby/UI_Help_Title.h"

void UIHelpWindow::Init() {
    UIWindow::Init();
    if (auto* title = dynamic_cast<lobby::UI_Help_Title*>(mComponent->GetChild("TitleHelp"))) title->m_Back->onClick.Add(this, [this] { Hide(); });
}
