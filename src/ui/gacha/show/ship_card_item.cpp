/*
 * Fills one summon card and turns it over, with or without presenting its ship first. The owner
 * sets the callbacks, calls TryInitShipCard and SetHideState, and later TryShowCard, which picks
 * the path by whether the model has a reveal action. When the owner's window returns,
 * ShowCardsWhenBackToWindow restores the card's colour, effect and side. The methods share
 * mEffect, the effect last shown, to tell whether a colour change has already been played.
 */
#include "ui/gacha/show/ship_card_item.h"

#include "config/ship_info_raw.h"
#include "config/skill_aura_raw.h"
#include "engine/ui/scene_holder.h"
#include "framework/time_manager.h"
#include "items/ship_item_data.h"
#include "scenes/gacha/gacha_scene_manager.h"
#include "services/analytics/track_analysis_manager.h"
#include "services/audio/audio_manager.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/ui_effect.h"
#include "ui/lobby/UI_NewShipCard.h"

namespace {

using CardFace = lobby::UI_NewShipCard::Page_c1;

constexpr int kRarestEffect = 6;
constexpr float kCardStarSize = 30;

// Rarities above 6 share the last frame effect: 5 gives "Card_New05", 7 gives "Card_New06".
std::string FrameEffectOf(int rarity) { return fmt::format("Card_New{:02}", std::min(rarity, kRarestEffect)); }
// Starts one rarity lower, to match the back that SetHideState shows: 5 gives "Card_New04to05".
std::string ChangeEffectOf(int rarity) { return fmt::format("Card_New{:02}to{:02}", rarity - 1, rarity); }

// Takes a pointer to one of the scene's durations, so that the value is read only if a scene
// exists. Without a scene the delay is 0.
void AfterSceneTime(float GachaSceneManager::*seconds, Callback<void()> call) {
    const auto* scene = GachaSceneManager::Instance();
    TimeManager::Instance().DoOnce(scene ? static_cast<int64_t>(scene->*seconds * 1000) : 0, std::move(call));
}

}  // namespace

int UIShipCardItem::Rarity() const { return mShipCardModel.ShipItemData->Rarity(); }

bool UIShipCardItem::TryInitShipCard(ShipCardModel shipCardModel) {
    mShipCardModel = std::move(shipCardModel);
    lobby::UI_NewShipCard& card = *mShipCardModel.ShipButton;
    const ShipItemData& ship = *mShipCardModel.ShipItemData;
    card.m_ShipColorIcon->SetUrl(ship.ShipInfoRaw()->ShipColorIconPath());
    card.m_shiptype->SetUrl(ship.ShipInfoRaw()->ShipTypeIconPath());
    card.m_ShipPoster->SetUrl(ship.IconPath());
    card.m_ShipName->SetText(ship.LocalizationName());
    if (!ShowAura()) return false;

    card.m_c2->SetSelectedIndex(mShipCardModel.IsNew);
    card.m_ShipStars->RemoveChildrenToPool();
    for (int i = 0; i < ship.LevelRankAttribute().Rank(); ++i) {
        // For rank 5, ascension 3 and blessing 1, the first star gets both flags, the next two
        // just the ascension flag and the last two neither.
        const std::string star = GlobalDefine::GetShipStarURL(i < ship.AscensionLevel(), i < ship.BlessingLv());
        card.m_ShipStars->AddItemFromPool(star)->SetSize({kCardStarSize, kCardStarSize});
    }
    return true;
}

// Shows the icon of the ship's first unlocked flagship aura (aura_type 0), if any.
bool UIShipCardItem::ShowAura() const {
    std::string icon;
    for (const auto& skill : mShipCardModel.ShipItemData->Skills()) {
        if (!skill->IsUnlockedAuraSkill()) continue;
        const skill_aura_raw* aura = skill_aura_raw::GetData(skill->SkillRawData()->aura_id);
        if (!aura) {
            TrackAnalysisManager::Instance().TrackError(
                fmt::format("aura is null :{}", skill->SkillRawData()->aura_id));
            OnError();
            return false;
        }
        // Auras of other types are passed over and the search goes on, whereas a missing aura row
        // fails the whole card.
        if (aura->aura_type != 0) continue;
        icon = skill->IconPath() + "_s";
        break;
    }
    mShipCardModel.ShipButton->m_AuraLoader->SetUrl(icon);
    return true;
}

void UIShipCardItem::SetHideState() const {
    // Pages count from 0, so a ship of rarity 5 belongs on page 4; while its colour is hidden it
    // shows page 3.
    mShipCardModel.ShipButton->m_rarity->SetSelectedIndex(Rarity() - (mShipCardModel.IsHidingColor ? 2 : 1));
    mShipCardModel.ShipButton->m_c1->SetSelectedPage(CardFace::back);
}

void UIShipCardItem::ShowTrueColor() const { mShipCardModel.ShipButton->m_rarity->SetSelectedIndex(Rarity() - 1); }

void UIShipCardItem::ShowFace() const {
    lobby::UI_NewShipCard& card = *mShipCardModel.ShipButton;
    // The turn plays only from the back, so calling this for a card that is already open doesn't
    // repeat it.
    if (card.m_c1->SelectedIndex() == static_cast<int>(CardFace::back)) card.m_Turn->Play();
    card.m_c1->SetSelectedPage(CardFace::face);
}

bool UIShipCardItem::TryShowCard() {
    AudioManager::Instance().PlayUIOneShotSound(Rarity() > 4 ? "show_ship_card02" : "show_ship_card01");
    return mShipCardModel.ShowShipAnimEvent ? TryShowCurrentShipWithAnimation() : TryShowCurrentShipWithoutAnimation();
}

bool UIShipCardItem::TryShowCurrentShipWithAnimation() {
    OnShowAnimationStart();
    if (!mShipCardModel.IsHidingColor) {
        PlayShowShipAnimation();
        return true;
    }
    ShowGeneralCardEffect(ChangeEffectOf(Rarity()), Guard(this, &UIShipCardItem::ShowTrueColor));
    // The presentation waits for the colour change: rarity 4 uses the low time, rarity 5 the high
    // one.
    AfterSceneTime(Rarity() < 5 ? &GachaSceneManager::LowRarityChangeTime : &GachaSceneManager::HighRarityChangeTime,
                   Guard(this, &UIShipCardItem::PlayShowShipAnimation));
    return true;
}

void UIShipCardItem::PlayShowShipAnimation() {
    const auto onEnd = Guard(this, [this] {
        // The owner hears of the end first, because it makes the table visible again before the
        // card turns on it.
        OnShowAnimationEnd(mShipCardModel.ShipIndex);
        ShowGeneralCardEffect(FrameEffectOf(Rarity()));
        ShowFace();
    });
    mShipCardModel.ShowShipAnimEvent(onEnd, OnShowAnimationLoaded);
}

bool UIShipCardItem::TryShowCurrentShipWithoutAnimation() {
    SkipWithoutShowingShip();
    OnShowWithoutAnimationEnd();
    return true;
}

// Turns the card without telling the owner, so a skip can call it for many cards in a row.
// TryShowCurrentShipWithoutAnimation adds the notification.
void UIShipCardItem::SkipWithoutShowingShip() {
    ShowTrueColor();
    ShowGeneralCardEffect(mShipCardModel.IsHidingColor ? ChangeEffectOf(Rarity()) : FrameEffectOf(Rarity()));
    ShowFace();
}

void UIShipCardItem::ShowCardsWhenBackToWindow(int currentShowIndex) {
    ShowTrueColor();
    RefreshShipsEffects();
    RefreshShipsCardState(currentShowIndex);
}

void UIShipCardItem::RefreshShipsEffects() {
    // If the holder still contains the effect this card showed, the colour change has been played,
    // and the plain frame effect follows instead of a repeat.
    const bool hasChanged = mEffect && mShipCardModel.ShipButton->m_Holder->Holder().Target() == mEffect;
    ShowGeneralCardEffect(mShipCardModel.IsHidingColor && !hasChanged ? ChangeEffectOf(Rarity())
                                                                      : FrameEffectOf(Rarity()));
}

void UIShipCardItem::RefreshShipsCardState(int currentShowIndex) {
    // Holds back just the card whose ship was presented last: with currentShowIndex 4 that is the
    // card with ShipIndex 3. It stays face down for the scene's pause, while the others open at
    // once.
    if (currentShowIndex != mShipCardModel.ShipIndex + 1 || !mShipCardModel.ShowShipAnimEvent) return ShowFace();
    mShipCardModel.ShipButton->m_c1->SetSelectedPage(CardFace::back);
    AfterSceneTime(&GachaSceneManager::InternalTimeCurShip, Guard(this, [this] {
        ShowGeneralCardEffect(FrameEffectOf(Rarity()));
        ShowFace();
    }));
}

void UIShipCardItem::ShowGeneralCardEffect(const std::string& name, Callback<void()> extraCallback) {
    const auto onShown = Guard(this, [this, extraCallback](SceneObject& effect) {
        effect.SetActive(true);
        // Remembered for RefreshShipsEffects, which compares it with the holder's content, and for
        // ClearEffect.
        mEffect = &effect;
        extraCallback();
    });
    ShowUIEffect(*mShipCardModel.ShipButton->m_Holder, name, onShown);
}

void UIShipCardItem::ClearEffect() const {
    if (mEffect) mEffect->SetActive(false);
}
