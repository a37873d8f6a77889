// The mail: a tab for each sender type, with its list and the letter that is open. It draws what its proxy tells it,
// and passes the taps on. The first tab is a view of its own: the temporary bag, which the player knows as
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
    static void Open();  // on the deliveries
    void ShowTempBagTab();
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
    void ShowWhetherToClaim();
    void OnListScroll();
    void OnMailItemClick();

    // --- The letter
    void SetMailContent(const MailItemModel& model);
    void UpdateMailContentReward();
    void OnRecieveButtonClick();
    void OnMailContentClick(ui::EventContext& context);
    void OpenLink(const std::string& url);

    MailWindowProxy* mProxy = nullptr;
    UITempBagView* mTempBag = nullptr;
    std::vector<int> mMailTypeOfTab;
    std::vector<std::shared_ptr<MailItemModel>> mMails;
    std::shared_ptr<MailItemModel> mCurrentMailItemModel;  // null while no letter is open
    bool mTabChanged = false;                              // the next list begins at its top
    RedPoints mRedPoints;
};
