// The cards for special and limited-time actions among the battle modes.
#include "config/loc.h"
#include "config/special_action_info_raw.h"
#include "services/battle/super_raid_service.h"
#include "services/service_manager.h"
#include "ui/lobby/UI_Button_BattleMode_Item.h"
#include "ui/modes/battle_mode_card.h"
#include "ui/special_action/level_select_window.h"
#include "ui/special_action/operator_offers.h"
#include "ui/special_action/special_action_window.h"
#include "ui/special_action/special_action_window_proxy.h"

namespace {

// The strip logic is shared with the limited-time card below. Subclasses change which actions
// count by overriding IsOfThisCard, which both offer searches use.
class SpecialActionViewImpl : public UIBattleModeItemViewController {
protected:
    void UpdateItem(const mode_list_raw& mode, ListTransitionController& list) override {
        UIBattleModeItemViewController::UpdateItem(mode, list);
        mItem->m_CampainLevel_Jump->onClick.Add(this, &SpecialActionViewImpl::OnSpecialActionJump);
        UpdateSpecialActionItem();
    }

    // Repeats the whole update, not just the countdown text, so that an offer that starts or ends
    // in the meantime changes the strip too.
    void OnTimerUpdate() override { UpdateSpecialActionItem(); }

    virtual void UpdateSpecialActionItem() {
        using Strip = lobby::UI_CampainLevel_Jump;
        Strip& strip = *mItem->m_CampainLevel_Jump;
        const auto fever = FirstDropFever();
        // The service passes only an id. It may have no config row, and IsOfThisCard answers false
        // for null.
        const auto raid = SuperRaidService::GetOneSuperRaidActivity(protocol::AsrstSpecialAction, [this](int action) {
            return IsOfThisCard(special_action_info_raw::GetData(action));
        });
        // A drop fever takes precedence: if a super raid runs at the same time, the strip shows
        // only the fever.
        const ActivityInfo* shown = fever.config ? fever.activity : raid.config ? raid.activity : nullptr;
        mItem->m_c2->SetSelectedIndex(IsUnlocked() && shown);
        // Past this point there is an offer, so if it is not a fever, the raid's config is set and
        // can be read below.
        if (!IsUnlocked() || !shown) return;
        strip.m_c1->SetSelectedPage(fever.config ? Strip::Page_c1::drop_fever : Strip::Page_c1::super_raid);
        strip.m_CountDown->SetText(OfferEndsIn(*shown));
        if (fever.config) {
            strip.m_DropRate->SetText(Loc("LOC_DROP_FEVER_RATE", fever.config->value()));
            strip.m_SetIconLoader->SetUrl(IconOfDropFever(*fever.config));
        } else {
            strip.m_SuperRaidTimes->SetText(Loc("LOC_SUPER_RAID_TIMES", raid.config->rate()));
        }
    }

private:
    virtual bool IsOfThisCard(const special_action_info_raw* action) const {
        return action && !IsLimitTimeAction(*action);
    }

    // The first match in config order wins. Without one, the result is empty and its config is
    // null, which callers test.
    SpecialActionService::DropFever FirstDropFever() const {
        for (const special_action_info_raw* action : special_action_info_raw::GetDataList())
            if (auto fever = Service<SpecialActionService>().GetActivityCrewConfig(action->id);
                fever.config && IsOfThisCard(action))
                return fever;
        return {};
    }

    void OnSpecialActionJump(ui::EventContext& context) {
        // Looked up anew on each click, because the fever shown at the last update may be over.
        const auto fever = FirstDropFever();
        // For a super raid the click is left to propagate, so it is handled as a click on the card
        // beneath.
        if (!fever.config) return;
        // Otherwise the card beneath would receive the same click as well and could open its own
        // window.
        context.StopPropagation();
        // The fever's tag_id is the id of the action it belongs to.
        UISpecialActionLevelSelectWindow::Show(
            Need(special_action_info_raw::GetData(static_cast<int>(fever.config->tag_id())), "action of a drop fever"));
    }

    void TryShowWindow() override { UISpecialActionWindow::Show(SpecialActionSubType::Normal); }
};

class LimitTimeSpecialActionViewImpl : public SpecialActionViewImpl {
    bool IsOfThisCard(const special_action_info_raw* action) const override {
        return action && IsLimitTimeAction(*action);
    }

    void UpdateSpecialActionItem() override {
        constexpr int kPage = 11;
        // The shared update runs first and sets the strip; the lines after it add only what is
        // special to this card.
        SpecialActionViewImpl::UpdateSpecialActionItem();
        mItem->m_c1->SetSelectedIndex(kPage);
        const auto running = SpecialActionService::GetValidLimitTimeSpecialActionActivities();
        // The countdown follows the first running activity. With none running it is hidden, and
        // front() must not be called on the empty list.
        mItem->m_CountDown->SetVisible(!running.empty());
        if (!running.empty()) mItem->m_CountDown->m_title->SetText(OfferEndsIn(*running.front()));
    }

    void TryShowWindow() override { UISpecialActionWindow::Show(SpecialActionSubType::LimitTime); }
};

// Both cards belong to the same battle mode, so the second is registered with its sub type to tell
// them apart.
GATHERED(BattleModeCards& cards) {
    cards.Add<SpecialActionViewImpl>(protocol::BattleModeSpecialAction);
    cards.Add<LimitTimeSpecialActionViewImpl>(protocol::BattleModeSpecialAction,
                                              static_cast<int>(SpecialActionSubType::LimitTime));
}

}  // namespace
