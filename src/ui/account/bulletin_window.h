// An announcement from the operators, shown before the game starts.
#pragma once

#include "ui/framework/ui_window.h"

namespace login {
class UI_Bulletin_Main;
}

struct Bulletin {
    std::string Title, Content;
};

class UIBulletinWindow : public WindowOf<login::UI_Bulletin_Main> {
public:
    static void Show(const Bulletin& bulletin);

    UIBulletinWindow();
    void SetData(std::any bulletin) override;

private:
    void Init() override;
    void OnOkBtn();
};
