// One crew or accessory with all that is known of it: only to look at, to be sold at once, or to be bought.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_window.h"

class CrewItemData;
class UniversalItemData;

namespace common {
class UI_CrewSellTips;
class UI_CrewSellTipsMain;
}  // namespace common

class UICrewSellTipsWindow : public WindowOf<common::UI_CrewSellTipsMain> {
public:
    Event<> OnClickBuyButtonListener;
    Event<> OnWindowClose;  // both lose their listeners when it hides

    void SetData(std::any crew) override;  // a shared_ptr of CrewItemData or CommonItemData; it is only shown
    void SetWindowType(bool isSellCrewWindow, bool isShowItem);         // with neither, it is offered
    void SetBuyPrice(const std::shared_ptr<UniversalItemData>& price);  // another than that of its kind
    void CloseWindow() { Hide(); }
    bool CheckAndSellTempBagCrewItem(const CrewItemData& crew);  // false: it is not among the new entries

private:
    void Init() override;
    void OnHide() override;
    void ShowSet();
    void ShowAttributes();
    Task<> OnButtonSellClick();
    void OnInfoButtonClick();
    template <class Reply>
    Task<> AwaitSale(Reply reply);

    common::UI_CrewSellTips* mPanel = nullptr;
    std::shared_ptr<CrewItemData> mCrew;
    bool mIsSellCrewWindow = true;
};
