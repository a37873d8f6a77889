// The menu that opens for the sender of a message: shows their profile, or blocks them.
#pragma once

#include "ui/framework/ui_view.h"

namespace common {
class UI_PlayerOperateList;
}
namespace protocol {
class PlayerBriefInfo;
}

class UIChatPlayerOperateListView : public ViewOf<common::UI_PlayerOperateList> {
public:
    void SetPlayer(const protocol::PlayerBriefInfo& player);
    void OnReportUserClick() { SetVisible(false); }  // no button calls this yet

private:
    void Init() override;
    void OnShow() override;
    void OnCheckInfoClick();
    void OnBlockClick();

    uint64_t mPlayerId = 0;
    std::string mPlayerName;
};
