// The mail: a tab for the temporary bag, which the player knows as "Deliveries", and one for each sender type, with its
// list and the letter that is open. It draws what its proxy tells it, and passes the taps on.
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

class MailWindowProxy;
class TempBagRedPointController;
struct MailItemModel;
struct TempBagItemModel;

namespace lobby {
class UI_Mail_Main;
class UI_Mail_Tab;
class UI_MailItem;
class UI_TempBagItem;
}  // namespace lobby

class UIMailWindow : public NavigationWindowOf<lobby::UI_Mail_Main>, public ICommonTopBar {
public:
    void ShowTempBagTab();            // as it does whenever it opens
    void SetTabSelectLastMailType();  // or the first

    LobbyCommonTopBar TopBar() override;
    std::string BackPageUrl() const override;
    void Back() override;

private:
    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnTimerUpdate();

    // --- Tabs
    void InitMailTypeTabList();
    lobby::UI_Mail_Tab& Tab(int index) const;
    void SelectTab(int index);

    // --- The list
    void OnMailsUpdate(const std::vector<std::shared_ptr<MailItemModel>>& mails);
    void OnMailItemUpdate(int index, const MailItemModel& model);
    void OnListScroll();
    void OnMailItemClick();

    // --- The letter
    void SetMailContent(const MailItemModel& model);
    void UpdateMailContentReward();
    void OnRecieveButtonClick();
    void OnMailContentClick(ui::EventContext& context);
    void OpenLink(const std::string& url);

    // --- The temporary bag, in temp_bag_tab.cpp
    void InitTempBag();
    void FillTempBagFilter();
    void ShowTempBag();
    void OnTempBagUpdate();
    void TempBagItemRenderer(lobby::UI_TempBagItem& row, const TempBagItemModel& model);
    void OnTempBagItemTypeChooseChanged();
    void OnTempBagOrderButtonClick();
    void OnTempBagItemClaimButtonClick(const TempBagItemModel& model);
    void AskOverLimit(const TempBagItemModel& model);

    MailWindowProxy* mProxy = nullptr;
    std::vector<int> mMailTypeOfTab;
    std::vector<std::shared_ptr<MailItemModel>> mMails;
    std::shared_ptr<MailItemModel> mCurrentMailItemModel;  // null while no letter is open
    bool mTabChanged = false;                              // the next list begins at its top
    RedPoints mRedPoints;
    Ref<TempBagRedPointController> mTempBagRedPointController;
};
