// The profile's first page: the player's look, name, level, id and powers.
#pragma once

#include "ui/framework/ui_view.h"

namespace lobby {
class UI_UserInfo_Page;
}

class UIUserInfoView : public ViewOf<lobby::UI_UserInfo_Page> {
public:
    static std::string GetPowerStr(float power, bool useUnit);

private:
    void Init() override;
    void OnShow() override;
    void ShowNameAndLook();
    void OnChangeNameButtonClick();
    void OnChangeAvatar();
    void CopyIdToClipboard();
};
