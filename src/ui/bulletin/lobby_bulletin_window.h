// The operators' bulletins: events and notices, a tab for each, and the one that is open. Opening one marks it read.
#pragma once

#include "protocol/operator_data/event_config.pb.h"
#include "ui/framework/ui_window.h"

namespace lobby {
class UI_Bulletin_Main_Transition;
class UI_Bulletin_Text;
}  // namespace lobby

class UILobbyBulletinWindow : public WindowOf<lobby::UI_Bulletin_Main_Transition> {
public:
    void SetData(std::any bulletinConfig) override;  // the one to open

private:
    struct Kind {
        protocol::BulletinType type;
        std::vector<protocol::BulletinConfig> bulletins;  // copies: the service fills its lists anew at any time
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
    std::vector<Kind> mKinds;  // those that have any
    size_t mCurrentKind = 0, mCurrentBulletin = 0;
};
