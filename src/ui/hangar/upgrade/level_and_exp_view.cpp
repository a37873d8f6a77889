/*
 * Shows a ship's level and experience bar and animates a preview of added experience. SetShip
 * stores the ship with its training experience and resets the preview. AddExp and ShowStep work on
 * clones, so mShipItemData stays the starting point, while mLastAddExp holds the amount on
 * display, from which the next tween sets out.
 */
#include "ui/hangar/upgrade/level_and_exp_view.h"

#include <cmath>
#include <numbers>

#include "config/loc.h"
#include "config/ship_levelup_raw.h"
#include "engine/tween.h"
#include "engine/ui/controller.h"
#include "engine/ui/text.h"
#include "framework/text/number_text.h"
#include "items/ship_item_data.h"
#include "services/hangar/ship_training_service.h"
#include "services/service_manager.h"
#include "ui/common/show_progress.h"
#include "ui/lobby/UI_ShipExp.h"

UIShipLevelAndExpView::UIShipLevelAndExpView() = default;

void UIShipLevelAndExpView::SetShip(const std::shared_ptr<ShipItemData>& ship) {
    StopTween();
    mLastAddExp = 0;
    mShipItemData = ship ? Service<ShipTrainingService>().WithTrainExp(*ship) : nullptr;
    mMain->m_c1->SetSelectedIndex(0);
    if (!ship) return;
    ShowLevelAndExp(*mShipItemData);
    mMain->m_Exp_Current->SetValue(0);
}

// The argument is the whole amount to preview, not an addition to the last call: if the ship can
// take it all, AddExp(150) after AddExp(100) moves the bar from 100 to 150. The returned copy has
// the final values at once, while the tween is still running.
std::shared_ptr<ShipItemData> UIShipLevelAndExpView::AddExp(int exp) {
    constexpr float kSeconds = 1.5f;
    if (!mShipItemData) return nullptr;
    const auto target = mShipItemData->Clone();
    const int absorbed = target->AddExp(exp);
    const auto finish = [this, absorbed, target] {
        mLastAddExp = absorbed;
        ShowLevelAndExp(*target);
    };
    StopTween();
    if (mLastAddExp == absorbed) {
        finish();
        return target;
    }
    const auto step = [this, from = static_cast<float>(mLastAddExp),
                       to = static_cast<float>(absorbed)](float progress) {
        // The sine makes the bar start fast and slow down: from 0 to 100, half the time already
        // shows 70. The tween is linear so that no second easing is added.
        ShowStep(static_cast<int>(std::lerp(from, to, std::sin(progress * std::numbers::pi_v<float> / 2))));
    };
    mTweener =
        &Tweens::Instance().Add(kSeconds, Guard(this, step)).SetEase(Ease::Linear).OnComplete(Guard(this, finish));
    return target;
}

void UIShipLevelAndExpView::ShowStep(int addedExp) {
    const auto ship = mShipItemData->Clone();
    mLastAddExp = ship->AddExp(addedExp);
    ShowLevelAndExp(*ship);
}

void UIShipLevelAndExpView::ShowLevelAndExp(const ShipItemData& ship) {
    const ShipLevelRankAttribute& level = ship.LevelRankAttribute();
    const int need = Need(level.ShipNextLevelUpRaw, "row of the next level").exp;
    // At the level limit the bar is shown full, whatever experience the ship holds.
    const int shown = level.IsLevelMax ? need : ship.Exp();
    mMain->m_c1->SetSelectedIndex(level.IsLevelMax);
    mMain->m_Current_Level->SetText(Loc("LOC_LV_WITH_NUM", fmt::format("{}/{}", level.Level(), level.LevelLimit)));
    mMain->m_Exp->SetText(fmt::format("{}/{}", Utils::ToThousand(shown), Utils::ToThousand(need)));
    ShowProgress(*mMain->m_Exp_Pre, shown, need);
}

void UIShipLevelAndExpView::StopTween() {
    if (mTweener) mTweener->Kill();
}
