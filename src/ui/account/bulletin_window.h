// What the operators have to say before the game begins: a title, and a text with links.
#pragma once

#include "ui/framework/ui_window.h"

struct Bulletin {
    std::string Title, Content;
};

class UIBulletinWindow : public UIWindow {
public:
    static void Show(const Bulletin& bulletin);

    explicit UIBulletinWindow(std::string url) : UIWindow(std::move(url)) { DeviceBackButtonEnabled = false; }
    void SetData(std::any bulletin) override;

private:
    void Init() override;
    void OnOkBtn();
};
