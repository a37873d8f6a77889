// The portal's page for fragments, with a tab for each ship that can be built.
#pragma once

#include "base/task.h"
#include "ui/framework/ui_view.h"
#include "ui/red_point/red_points.h"

class FragmentHull;
class ShipItemData;
struct fragment_info_raw;
struct item_raw;

namespace lobby {
class UI_Fragment_Panel;
class UI_Fragment_Tab;
}  // namespace lobby

class UIFragmentPanelView : public ViewOf<lobby::UI_Fragment_Panel> {
public:
    UIFragmentPanelView();
    void TabSelected();
    void SetSelectedTab(int itemId);  // the fragment's item id
    bool IsShipLoaded() const { return mIsShipLoaded; }

private:
    struct FragmentTabInfo {
        const item_raw* ItemRaw = nullptr;
        int64_t Amount = 0;
        const fragment_info_raw* FragmentInfoRaw = nullptr;
        std::shared_ptr<::ShipItemData> ShipItemData;
        std::shared_ptr<FragmentHull> Hull;  // null until the ship is first shown
    };
    using Tab = std::shared_ptr<FragmentTabInfo>;

    void Init() override;
    void OnShow() override;
    void OnHide() override;
    void OnDestroy() override { mRedDotList.Clear(); }

    void CreateFragmentTabList();
    void SetTab(lobby::UI_Fragment_Tab& item, const Tab& tab);
    void ShowBerths() const;
    void OnFragmentTabItemClick(const Tab& tab);
    Task<> LoadShip(Tab tab);
    Task<> OnBuildClick();
    void OnButtonInfoClick() const;

    std::vector<Tab> mFragmentTabInfoList;
    Tab mCurrentFragmentTabInfo;
    RedPoints mRedDotList;
    bool mIsShipLoaded = true;
};
