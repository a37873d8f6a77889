// The player's mail, with a tab for each type of sender. The first tab shows the temporary bag, which players know as
// "Deliveries".
#pragma once

#include "ui/framework/ui_navigation_window.h"
#include "ui/lobby/common_top_bar.h"
#include "ui/red_point/red_points.h"

class MailWindowProxy;
class UITempBagView;
struct MailItemModel;

namespace lobby {
class UI_Mail_Main;
class UI_Mail_Tab;
}  // namespace lobby

class UIMailWindow : public NavigationWindowOf<lobby::UI_Mail_Main>, public ICommonTopBar {
public:
    static void Open();  // opens the window with the tab of the temporary bag
    void ShowTempBagTab();
    void SetTabSelectLastMailType();  // selects the last shown type of sender, or the first one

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
    void ShowWhetherToClaim();
    void OnListScroll();
    void OnMailItemClick();

    // --- The open mail
    void SetMailContent(const MailItemModel& model);
    void UpdateMailContentReward();
    void OnRecieveButtonClick();
    void OnMailContentClick(ui::EventContext& context);
    void OpenLink(const std::string& url);

    MailWindowProxy* mProxy = nullptr;
    UITempBagView* mTempBag = nullptr;
    std::vector<int> mMailTypeOfTab;
    std::vector<std::shared_ptr<MailItemModel>> mMails;
    std::shared_ptr<MailItemModel> mCurrentMailItemModel;  // null if no mail is open
    bool mTabChanged = false;                              // if true, the next list is scrolled to its top
    RedPoints mRedPoints;
};
