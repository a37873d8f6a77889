/*
 * Drives the cutscene at the start of a battle and the aura cards for both sides. The constructor
 * puts the layout on its idle page, StartCutsceneUI chooses the page for the battle's mode and
 * plays the animation, and StopCutsceneUI returns to idle. InitAuraAnimList fills one side's list
 * from the skills of its ships.
 */
#include "ui/battle/battle_entry_cutscene_ui.h"

#include "battle/battle.h"
#include "battle/records/battle_info.h"
#include "config/l_ship_skills_raw.h"
#include "config/loc.h"
#include "items/ship_skill_data.h"
#include "ui/battle/UI_Aura_Battle_Enemy.h"
#include "ui/battle/UI_Aura_Battle_MyTeam.h"
#include "ui/battle/UI_Battle_Cutscene_UI.h"

namespace {

using EntryPage = battle::UI_Battle_Cutscene_UI::Page_c2;

// A template because the two card classes are separate types whose fields merely share names. The
// list must create cells of the matching class, or the cast throws.
template <class Card>
void InitAuraItem(ui::Object& item, const ShipObject& host, const ShipAuraSkillData& aura) {
    auto& card = dynamic_cast<Card&>(item);
    card.m_icon->SetUrl(aura.IconPath());
    card.m_AuraTypeName->SetText(Loc<l_ship_skills_raw>(aura.AuraType() == 0 ? "LOC_AURA_TYPE_0" : "LOC_AURA_TYPE_1"));
    card.m_ShipName->SetText(host.Data().LocShipName());
    card.m_AuraDesc->SetText(aura.SkillDesc());
}

}  // namespace

BattleEntryCutsceneUI::BattleEntryCutsceneUI(battle::UI_Battle_Cutscene_UI& mainUI) : mMain(mainUI) {
    mMain.m_CutScene->followsGameTime = true;
    mMain.m_c2->SetSelectedPage(EntryPage::idle);
}

void BattleEntryCutsceneUI::StartCutsceneUI() {
    mMain.m_c2->SetSelectedPage(Battle().Info().IsPveMode() ? EntryPage::pve : EntryPage::pvp);
    // Both lists are hidden before the animation starts, so cards from earlier can't appear in its
    // first frame.
    mMain.m_AuraList_Myteam->SetVisible(false);
    mMain.m_AuraList_Enemy->SetVisible(false);
    mMain.m_CutScene->Play();
}

void BattleEntryCutsceneUI::StopCutsceneUI() {
    mMain.m_CutScene->Stop();
    mMain.m_c2->SetSelectedPage(EntryPage::idle);
}

void BattleEntryCutsceneUI::InitAuraAnimList(const Ships& ships, bool isPlayer) {
    ui::List& cards = isPlayer ? *mMain.m_AuraList_Myteam : *mMain.m_AuraList_Enemy;
    if (cards.ItemCount() > 0) return;
    // Both instances have the same signature, so one function pointer can hold either.
    const auto fill =
        isPlayer ? InitAuraItem<battle::UI_Aura_Battle_MyTeam> : InitAuraItem<battle::UI_Aura_Battle_Enemy>;
    for (int position = 0; position < std::ssize(ships); ++position)
        for (const BattleSkillData* skill : ships[position]->SkillManager().BattleSkills()) {
            // Skills that are not auras give null here and are skipped.
            const auto* aura = dynamic_cast<const ShipAuraSkillData*>(&skill->SkillData());
            // Availability depends on the ship's zero-based place in the list, so the order of
            // `ships` matters.
            if (aura && aura->IsAuraAvailable(position, Battle().Info().ModeType, Battle().Info().IsLimitTimeAction))
                fill(*cards.AddItemFromPool(), *ships[position], *aura);
        }
}
