// The player's card in the lobby's corner. A tap on it opens the profile.
#pragma once

#include "ui/framework/ui_view.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_MainUI_UserInfo;
}

class UIPlayerInfoView : public ViewOf<lobby::UI_MainUI_UserInfo> {
public:
    void SetPlayer(const PlayerCardInfoData& player);

private:
    void Init() override;
    void OnShow() override;
    void OnShowUserInfo();
    void OnPlayerDataUpdate(const PlayerCardInfoData* player);
};
