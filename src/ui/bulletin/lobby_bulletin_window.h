// The operators' bulletins, with tabs for events and notices.
#pragma once

#include "protocol/operator_data/event_config.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Bulletin_Main_Transition;
class UI_Bulletin_Text;
}  // namespace lobby

class UILobbyBulletinWindow : public WindowOf<lobby::UI_Bulletin_Main_Transition> {
public:
    void SetData(std::any bulletinConfig) override;  // the protocol::BulletinConfig to open

private:
    struct Kind {
        protocol::BulletinType type;
        // Copies, because the service may rebuild its lists at any time.
        std::vector<protocol::BulletinConfig> bulletins;
    };

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void ShowKind(size_t index);
    void ShowBulletin(size_t index);
    void MarkRead();
    void ShowContent(const protocol::BulletinConfig& bulletin);
    void RefreshTabs();

    lobby::UI_Bulletin_Text* mContent = nullptr;
    std::vector<Kind> mKinds;
    size_t mCurrentKind = 0, mCurrentBulletin = 0;
};
