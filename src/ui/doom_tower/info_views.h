// The markers on the tower's floors. They shrink and fade with the distance.
#pragma once

#include "ui/doom_tower/doom_tower_window_proxy.h"
#include "ui/framework/ui_view.h"

namespace lobby {
class UI_ExpeditionBoss_Item;
class UI_ExpeditionCommon_Item;
class UI_ExpeditionSpecial_Item;
}  // namespace lobby
struct IDoomTowerInfoView {
    virtual ~IDoomTowerInfoView() = default;
    virtual const DoomTowerItemModel& LevelModel() const = 0;
    virtual void LateUpdate() = 0;
};

template <class Layout>
class UIDoomTowerInfoView : public ViewOf<Layout>, public IDoomTowerInfoView {
public:
    Callback<void(const DoomTowerItemModel&)> OnClick;

    void SetData(const DoomTowerItemModel& itemModel);
    const DoomTowerItemModel& LevelModel() const override { return mLevelModel; }
    void LateUpdate() override;

private:
    void Init() override;
    void UpdateState();
    void OnItemClick(ui::EventContext& context);
    void InitData(const DoomTowerItemModel& itemModel);

    DoomTowerItemModel mLevelModel;
};

using UIDoomTowerInfoCommonView = UIDoomTowerInfoView<lobby::UI_ExpeditionCommon_Item>;
using UIDoomTowerInfoBossView = UIDoomTowerInfoView<lobby::UI_ExpeditionBoss_Item>;
using UIDoomTowerInfoSpecialView = UIDoomTowerInfoView<lobby::UI_ExpeditionSpecial_Item>;

// A marker's size and opacity at a distance from the camera, measured along the view direction.
struct MarkerLook {
    float scale, alpha;
};
MarkerLook LookAtDistance(float distance);
