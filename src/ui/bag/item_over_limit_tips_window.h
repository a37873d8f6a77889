// Asks for confirmation before the player claims raid points above the limit. After a confirmation, the caller must
// close the window.
#pragma once

#include "ui/framework/ui_window.h"

namespace common {
class UI_ItemOverLimitTips_Main_Transition;
}

namespace protocol {
class TempBagItem;
}

struct item_raw;

class UIItemOverLimitTipsWindow : public WindowOf<common::UI_ItemOverLimitTips_Main_Transition> {
public:
    void SetItem(const item_raw& itemRaw, int overNum, Callback<void()> confirmCallBack);
    void SetTempBag(const protocol::TempBagItem& tempBagItem, Callback<void()> confirmCallBack);
    void SetItemInfo(const item_raw& itemRaw, int overNum);
    void HideWindow() { Hide(); }

private:
    void Init() override;

    Callback<void()> mOnConfirmClick;
};
