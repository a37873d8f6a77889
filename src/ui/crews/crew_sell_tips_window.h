// Shows the details of a crew or accessory.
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
    // Hiding the window removes the listeners of OnClickBuyButtonListener and OnWindowClose.
    Event<> OnClickBuyButtonListener;
    Event<> OnWindowClose;

    void SetData(std::any crew) override;                        // a shared_ptr to CrewItemData or CommonItemData
    void SetWindowType(bool isSellCrewWindow, bool isShowItem);  // if both are false, the window offers to buy the crew
    void SetBuyPrice(const std::shared_ptr<UniversalItemData>& price);  // call after SetWindowType, which resets it
    void CloseWindow() { Hide(); }
    bool CheckAndSellTempBagCrewItem(const CrewItemData& crew);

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
