// The page for ascending a ship by one or more stars.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/hangar/set_ship_item_data.h"

namespace common {
class UI_Button_ShipInfo_SkillsItem;
}

namespace lobby {
class UI_ShipAscend_Consume;
class UI_ShipAscend_Main;
}  // namespace lobby

class ShipSkillData;
struct item_raw;

class UIShipAscendView : public ViewOf<lobby::UI_ShipAscend_Main>, public ISetShipItemData {
public:
    // Accepts null, which shows the page for no ship.
    void SetShip(const std::shared_ptr<ShipItemData>& ship) override;

private:
    // One material of the price, summed over all planned levels. IsShort reads the item, so it
    // must not be null.
    struct Cost {
        const item_raw* item = nullptr;
        int64_t amount = 0;
        bool IsShort() const;
    };
    using Skill = std::shared_ptr<ShipSkillData>;

    void Init() override;
    void OnShow() override;
    void OnHide() override;

    void RefreshAscendFilter();
    void OnAscendFilterChanged(int level);
    void RefreshUI();
    bool IsGained(int ascensionLevel) const;  // whether the planned ascension includes this level
    std::vector<Cost> GetConsumeItemCount() const;
    void ConsumeItemRender(lobby::UI_ShipAscend_Consume& entry, const Cost& cost);
    static void OnConsumeItemClick(const item_raw* item);
    void SetAscendTips();
    // isChanged marks the skill as it will be after ascending, and is also passed on to the tips
    // opened from this item.
    void SetSkillItem(common::UI_Button_ShipInfo_SkillsItem& item, const Skill& skill, bool needsUnlock,
                      bool isChanged);

    void ShowSkillTips(const Skill& skill, bool isChanged);
    void OnSkillTipsRead();
    void OnSkillItemTouchEnd();
    void HideSkillTips();

    void OnMergeClcik();
    Task<> OnAscendClick();
    void ShowResult();
    void OnAscendCompleteFadeOut();

    std::shared_ptr<ShipItemData> mShipItemData;
    // The target is the last level to gain, as picked in the filter. The level before is stored
    // when an ascension is requested and serves the result window's comparison.
    int mTargetAscensionLevel = 0, mAscendLevelBefore = 0;
    // The first flag says that tips are wanted, which can be true before their window exists. The
    // other two hold the conditions for closing them.
    bool mIsShowSkillTips = false, mIsSkillItemTouching = false, mAreSkillTipsRead = false;
    // Set once the server accepts an ascension, and blocks further clicks until the main window is
    // back or the page is shown anew.
    bool mIsPlayingAscendUpAnim = false;
};
