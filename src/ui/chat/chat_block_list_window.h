/*
 * Keeps the cards of the blocked players and shows each as a row with a button that takes the
 * player off the list.
 */
#pragma once

#include "ui/framework/ui_window.h"

struct PlayerCardInfoData;

namespace common {
class UI_Block_List_Main_Transition;
}

class UIChatBlockListWindow : public WindowOf<common::UI_Block_List_Main_Transition> {
    using Card = std::shared_ptr<PlayerCardInfoData>;

    void Init() override;
    void OnShow() override;
    void FillList();
    void ShowWhetherEmpty();
    void Unblock(const Card& card);

    std::vector<Card> mBlockUserList;
};
