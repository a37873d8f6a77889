// The profile's first page.
#pragma once

#include "protocol/ret_code.pb.h"
#include "ui/framework/ui_view.h"

struct UserData;

namespace lobby {
class UI_UserInfo_Page;
}

// Handles the server's answers to changes of the name and avatar, even while the page is hidden.
class UserInfoViewProxy : public GameProxy {
public:
    using GameProxy::GameProxy;
    void Init() override;

    // Asks UserService at each call and keeps no copy in the proxy, so a caller that reads again
    // after a success event gets what the service holds by then.
    const UserData& UserInfo() const;
    Event<> OnChangeNameSuccess, OnChangeIconSuccess, OnChangeIconFrameSuccess;

private:
    void OnChangeNameRsp(protocol::RetCode retCode);
    void OnChangeIconRsp(protocol::RetCode retCode);
    void OnChangeIconFrameRsp(protocol::RetCode retCode);
};

class UIUserInfoView : public ViewOf<lobby::UI_UserInfo_Page> {
public:
    static std::string GetPowerStr(float power, bool useUnit);

private:
    void Init() override;
    void OnShow() override;
    void OnRegisterProxyEvent(UserInfoViewProxy* proxy);
    void OnChangeNameSuccess();
    void OnChangeIconSuccess();
    // The frame is drawn together with the icon by the same SetData call, so both events need the
    // same redraw.
    void OnChangeIconFrameSuccess() { OnChangeIconSuccess(); }
    void OnChangeNameButtonClick();
    void OnChangeAvatar();
    void CopyIdToClipboard();

    // Null until Init creates the proxy; the other methods use it without a check.
    UserInfoViewProxy* mProxy = nullptr;
};
