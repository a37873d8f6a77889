// A bulletin as one picture over the screen.
#pragma once

#include "ui/framework/ui_window.h"

namespace protocol {
class BulletinConfig;
}

namespace lobby {
class UI_Component_Slapface_Bulletin_Transition;
class UI_Slapface_Picture;
}  // namespace lobby

class UISlapFaceBulletinWindow : public WindowOf<lobby::UI_Component_Slapface_Bulletin_Transition> {
public:
    void SetData(std::any bulletinConfig) override;  // a protocol::BulletinConfig
    void Hide() override;                            // does nothing until the picture has loaded or failed

private:
    void Init() override;
    void OnExternalLoaded();
    void OnPictureClick(ui::EventContext& context);

    lobby::UI_Slapface_Picture* mPicture = nullptr;
    std::string mJumpUrl;
    bool waiting = false;
};
