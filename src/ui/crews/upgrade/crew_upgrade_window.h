// Raises the level or the expertise of a crew or accessory.
#pragma once

#include <optional>

#include "base/task.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window.h"
#include "ui/lobby/common_top_bar.h"

// Forward declarations are enough for types used here through pointers, references and shared_ptr.
// BusyIndicator is held by value in an optional, so it needs its full definition.
class CrewEnchantItemData;
class CrewItemData;
class CrewUpgradeWindowProxy;
class UICrewExpertisePanelView;
class UILobbyWindowResList;
class UniversalItemData;
struct CrewAttribute;

namespace lobby {
class UI_Crew_Upgrade_MinorAttrItem;
class UI_CrewUpgrade_Main;
}  // namespace lobby

// Holds only what the display needs; the crew, the price and the count of failed attempts live in
// the proxy.
class UICrewUpgradeWindow : public WindowOf<lobby::UI_CrewUpgrade_Main> {
public:
    void SetData(const std::shared_ptr<CrewItemData>& crew);  // must be the object stored in CrewService, not a copy
    // Takes a shared pointer to CrewItemData and ignores a value of another type.
    void SetData(std::any crew) override;
    void Hide() override;
    void OnClickDeviceBackButton() override;
    LobbyCommonTopBar TopBar();

private:
    void Init() override;
    void InitTopBar();
    void OnShow() override;
    void OnHide() override;
    void PlayFadeInAnimation(Callback<void()> callback) override;
    void PlayFadeOutAnimation(Callback<void()> callback) override;

    void OnUpgradeTabClick();
    void OnEnchantTabClick();
    void OnHelpButtonClick();

    // --- The crew
    void OnCurrCrewUpdate(const std::shared_ptr<CrewItemData>& crew);
    void SetCrewUpgradeMainAttr(const std::shared_ptr<CrewItemData>& crew);
    void SetMinorAttrList(const CrewItemData& crew);
    void SetMinorAttr(lobby::UI_Crew_Upgrade_MinorAttrItem& row, const CrewItemData& crew, const CrewAttribute& minor);
    void SetPrice();

    // --- Expertise
    void InitExpertise();
    void OnCrewEnchantItemSelected(const std::shared_ptr<CrewEnchantItemData>& book);
    Task<> OnExpertiseButtonClick();
    void SetEnchanting(bool isEnchanting);

    // --- In crew_upgrade_attempts.cpp
    enum class Attempt { None, Failing, Succeeding, Asking };

    void InitAttempts();
    void OnQuickLvUpSelectionChanged();
    void OnQuickLvUpInfoClicked();
    void OnQuickLvUpUnlockTipsClicked();
    void OnUpgradeButtonClick();
    void OnUpgradeCrewToLvButtonClick() { UpgradeCrewOnce(); }
    // Only raises a flag, so an attempt that is already running is not interrupted by the click.
    void OnCrewUpgradeCancelButtonClick() { mIsCancelUpgrade = true; }
    void UpgradeCrewOnce();
    void PlayLvUp();
    void OnAttemptPlayed();
    Task<> AskForLevel();
    // Builds the indicator in place, replacing one that is already there. It lasts until mBusy is
    // reset or the window is destroyed.
    void ShowWait() { mBusy.emplace(); }
    void CancelUpgrade();
    void EndRun();
    void EndRunOnHide();
    void SetControlsEnabled(bool enabled);
    void ResetCrewUpgradeBeforeUI();
    void OnChoiceUpgradeLv();
    void OnCrewUpgradeLvSelectPanelClick(ui::EventContext& context);
    void OnScreenClick() { SetUpgradeLvPanelVisible(false); }
    void SetUpgradeLvPanelVisible(bool visible);
    void ResetChoiceLvToDefault();

    // Null until Init creates the proxy, so SetData must not be called earlier.
    CrewUpgradeWindowProxy* mProxy = nullptr;
    UICrewExpertisePanelView* mCrewExpertisePanelView = nullptr;
    UILobbyWindowResList* mLobbyWindowResList = nullptr;
    // Shared with the expertise button. Its Amount is the cost of the picked book, or 0 when none
    // is picked.
    std::shared_ptr<UniversalItemData> mEnchantCostPrice;
    std::string mDefaultChoiceLvButtonTitle;
    // While this is not None, the device's back button asks for a stop instead of closing the
    // window.
    Attempt mAttempt = Attempt::None;
    std::optional<BusyIndicator> mBusy;
    bool mIsCancelUpgrade = false;  // whether to stop the series before the next attempt
};
