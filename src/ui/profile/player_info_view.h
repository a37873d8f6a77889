// The player's card in the lobby's corner.
#pragma once

#include "ui/framework/ui_view.h"

struct PlayerCardInfoData;

namespace lobby {
class UI_MainUI_UserInfo;
}

// Stands between the user service and the view, so the view never subscribes to the service
// itself.
class PlayerInfoViewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    const PlayerCardInfoData* Player() const;  // null until it is loaded
    // Returns 0 while no player is loaded.
    uint32_t GetUserPower() const;
    Event<const PlayerCardInfoData&> OnPlayerDataUpdate;

private:
    void OnPlayerCardInfoUpdate(const PlayerCardInfoData* player);
};

class UIPlayerInfoView : public ViewOf<lobby::UI_MainUI_UserInfo> {
public:
    void SetPlayer(const PlayerCardInfoData& player);

private:
    void Init() override;
    void OnShow() override;
    void OnShowUserInfo();
    void OnRegisterProxyEvent(PlayerInfoViewProxy* proxy);
    void OnPlayerDataUpdate(const PlayerCardInfoData& player) { SetPlayer(player); }

    // Set in Init and used without a check in OnShow and SetPlayer, so neither may run before
    // Init.
    PlayerInfoViewProxy* mProxy = nullptr;
};
