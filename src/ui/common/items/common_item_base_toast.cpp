/*
 * Shows short tips about an item next to the object that was touched. ShowFor drives it: the
 * content is filled first, because that sets the panel's height and starts the timer, then the
 * panel is placed beside the target, and only then does the caller's callback run, free to move
 * the panel or stop the timer. The target is held by reference and watched on every stage update.
 * SetCommonItemData picks a page by item type, and the position methods all end in Place, which
 * keeps the panel within the window.
 */
#include "ui/common/items/common_item_base_toast.h"

#include <algorithm>

#include "config/crew_enchant_generation_raw.h"
#include "config/crew_generation_raw.h"
#include "config/loc.h"
#include "engine/ui/stage.h"
#include "framework/text/number_text.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "protocol/item/item_types.pb.h"
#include "ui/common/UI_Component_Tips_N_Crew.h"
#include "ui/common/UI_Component_Tips_N_Window.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/item_texts.h"
#include "ui/crews/crew_texts.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float OFFSET = 15;  // distance between target and tips
constexpr int kShownFor = 5000;

using NoticePage = common::UI_Component_Tips_N::Page_c1;

std::string RarityName(int rarity) { return rarity > 0 ? Loc(fmt::format("LOC_RARITY_{}", rarity)) : ""; }

std::string SlotName(int slot) { return slot > 0 ? CrewSlotName(slot) : ""; }

// Gives "100-200" for a random amount, "x5" for five pieces, and nothing for a single one, whose
// line is then hidden.
std::string AmountText(const CommonItemData& item) {
    if (HasRandomAmount(item))
        return Utils::ToThousand(item.ItemBaseData()->p1) + "-" + Utils::ToThousand(item.ItemBaseData()->p2);
    return item.Amount > 1 ? "x" + Utils::ToThousand(item.Amount) : "";
}

}  // namespace

UICommonItemBaseToast::UICommonItemBaseToast() {
    // The window outlives hiding and is used for one item after another, so the content methods
    // must overwrite what the last item left.
    mShouldDestroyOnHide = false;
    EnableTouchableOnPlayTransition = true;
    IsOverlay = true;
}

void UICommonItemBaseToast::ShowFor(std::shared_ptr<CommonItemData> item, const ui::Object& target,
                                    Callback<void(UICommonItemBaseToast*)> onPlaced) {
    UIWindowManager::Instance().ShowWindow<UICommonItemBaseToast>(
        Unguarded([item, target = Ref<const ui::Object>(&target), onPlaced](UICommonItemBaseToast* notice) {
            notice->SetCommonItemData(*item);
            if (notice->SetTargetObject(target)) onPlaced(notice);
        }));
}

void UICommonItemBaseToast::Init() {
    UIToastWindowBase::Init();
    mPanel = mMain->m_message_box;
}

// The target may disappear, for example with its window. Then hide the tips.
void UICommonItemBaseToast::OnShow() {
    UIToastWindowBase::OnShow();
    Listen(ui::Stage::Instance().onUpdate, [this] {
        if (!mTargetObject || !mTargetObject->IsActiveInHierarchy()) Hide();
    });
}

void UICommonItemBaseToast::StartTimer() { After(kShownFor, &UIWindow::Hide); }

// Names the same method as StartTimer, which is how the running timer is found.
void UICommonItemBaseToast::KillTimer() { StopTimer(&UIWindow::Hide); }

// --- Position

Rect UICommonItemBaseToast::TargetRect() const {
    // Converts the target's bounds to the coordinates of this window, in which the panel is
    // placed. Without a target the rectangle is empty.
    return mTargetObject ? mTargetObject->TransformRect(mTargetObject->Bounds(), *mComponent) : Rect{};
}

void UICommonItemBaseToast::Place(const Vector2& center) {
    // A panel 400 wide in a window 1000 wide can have its centre from 200 to 800. The max keeps
    // the upper limit from falling below the lower one when the panel is larger than the window.
    const Vector2 half = mPanel->Size() * 0.5f, most = glm::max(half, mComponent->Size() - half);
    mPanel->SetPosition(glm::clamp(center, half, most));
}

bool UICommonItemBaseToast::SetTargetObject(const ui::Object* target) {
    mTargetObject = target;
    if (!target || !target->IsOnStage()) {
        Hide();
        return false;
    }
    const Rect rect = TargetRect();
    const Vector2 center = rect.Center();
    const float distance = (mPanel->Width() + rect.width) / 2 + OFFSET;
    const float left = center.x - distance;
    // The left side is preferred. With a panel of 400 and a target 100 wide at x 900, the distance
    // is 265 and the centre goes to 635. With the target at 600 the left centre would be 335, less
    // than the panel's width, so it goes to 865.
    Place({mPanel->Width() > left ? center.x + distance : left, center.y});
    return true;
}

void UICommonItemBaseToast::SetTopPosition() {
    const Rect rect = TargetRect();
    // Half of both heights plus OFFSET puts the panel's lower edge 15 above the target, unless
    // Place has to push it back into the window.
    Place({rect.Center().x, rect.Center().y - (rect.height + mPanel->Height()) / 2 - OFFSET});
}

// Has the parameters of a tips listener, so it can serve as one; windows of other kinds are
// ignored.
void UICommonItemBaseToast::StandAbove(CommonItemTipsType, UIWindow* tips) {
    if (auto* toast = dynamic_cast<UICommonItemBaseToast*>(tips)) toast->SetTopPosition();
}

void UICommonItemBaseToast::SetCenterPosition() { Place(TargetRect().Center()); }

// --- Content

void UICommonItemBaseToast::SetRarity(int rarity) { mPanel->m_c2->SetSelectedIndex(std::max(0, rarity - 1)); }

void UICommonItemBaseToast::ShowText(const std::string& text) {
    mPanel->m_c1->SetSelectedPage(NoticePage::TextOnly);
    mPanel->m_ItemName->SetText(text);
}

void UICommonItemBaseToast::HideAmountText() { mPanel->m_ItemNum->SetVisible(false); }

void UICommonItemBaseToast::SetCommonItemData(const CommonItemData& item) {
    const item_raw* row = item.ItemBaseData();
    // Packages, coins and pools set no rarity of their own, so the frame of the previous item must
    // be reset first.
    SetRarity(0);
    switch (item.ItemType()) {
        case protocol::ITEM_TYPE_CrewGeneration:
            ShowRandomCrew(dynamic_cast<const GenerationCrewItemData&>(item));
            break;
        case protocol::ITEM_TYPE_CrewEnchantGeneration: {
            const auto* stars = dynamic_cast<const GenerationCrewEnchantItemData&>(item).CrewEnchantGenerationRaw();
            mPanel->m_c1->SetSelectedPage(NoticePage::EnchantStars);
            if (stars && !stars->star.empty()) mPanel->m_StarRange->SetText(UI_Button_Utils::Range(stars->star));
            break;
        }
        case protocol::ITEM_TYPE_Package: ShowPackage(item); break;
        case protocol::ITEM_TYPE_ExpGoldItem: ShowText(ExpCoinText(*row)); break;
        case protocol::ITEM_TYPE_Pool: ShowText(item.LocalizationDesc()); break;
        default: ShowItem(item);
    }
    // Empty texts are hidden so that they take no room. This has to happen before the height is
    // measured.
    for (ui::Object* line : mPanel->m_Lines->Members())
        if (dynamic_cast<ui::Text*>(line)) line->SetVisible(!line->GetText().empty());
    mPanel->m_Lines->EnsureBounds();
    mPanel->SetHeight(mPanel->m_Lines->Height() + 2 * mPanel->m_Lines->Y());
    StartTimer();
}

void UICommonItemBaseToast::ShowItem(const CommonItemData& item) {
    mPanel->m_c1->SetSelectedPage(NoticePage::PlainItem);
    SetRarity(item.Rarity());
    mPanel->m_ItemName->SetText(ItemTitle(item));
    mPanel->m_ItemNum->SetText(AmountText(item));
}

void UICommonItemBaseToast::ShowPackage(const CommonItemData& item) {
    const CommonItemList contents = ItemsOfPackage(item.ItemBaseData()->relate_id);
    // The first item decides for the whole package: a crew there means a list of crews, anything
    // else one line of text such as "A x 2,B x 3". An empty package shows its own name.
    if (contents.empty() || contents[0]->ItemType() != protocol::ITEM_TYPE_Crew) {
        std::string text;
        for (const auto& content : contents)
            text += fmt::format("{}{} x {}", text.empty() ? "" : ",", content->LocalizationName(), content->Amount);
        return ShowText(text.empty() ? item.LocalizationName() : text);
    }
    mPanel->m_c1->SetSelectedPage(NoticePage::Crews);
    using Line = common::UI_Component_Tips_N_Crew;
    // Keeps a copy of the last pointer to compare with, so the final line can be marked without
    // knowing its index.
    const auto render = [last = contents.back()](Line& line, const auto& crew) {
        line.m_rarity->SetSelectedIndex(std::max(0, crew->Rarity() - 1));
        line.m_RarityName->SetText(RarityName(crew->Rarity()));
        line.m_Name->SetText(crew->LocalizationName());
        line.m_Star->SetText(std::to_string(crew->Star()));
        line.m_last->SetSelectedIndex(crew == last);
    };
    mPanel->m_CrewItemList->Fill<Line>(contents, Unguarded(render));
    mPanel->m_CrewItemList->ResizeToFit();
}

void UICommonItemBaseToast::ShowRandomCrew(const GenerationCrewItemData& crew) {
    const crew_generation_raw* row = crew.CrewGenerationRaw();
    if (!row) return;
    // As on the button, 0 means that several values, or none, are possible; the names for 0 come
    // out empty.
    const int rarity = UI_Button_Utils::Certain(row->rarity), set = UI_Button_Utils::Certain(row->set_type),
              slot = UI_Button_Utils::Certain(row->slot), nation = UI_Button_Utils::Certain(row->nation);
    SetRarity(rarity);
    mPanel->m_RarityName->SetText(RarityName(rarity));
    mPanel->m_StarRange->SetText(UI_Button_Utils::Range(row->star));
    mPanel->m_TypeName->SetText(Loc(crew.IsAccessory() ? "LOC_ITEM_TYPE_TIPS_2" : "LOC_ITEM_TYPE_TIPS_1"));
    mPanel->m_SlotName->SetText(SlotName(slot));
    if (crew.IsAccessory()) {
        mPanel->m_c1->SetSelectedPage(nation > 0 ? NoticePage::NationAccessory : NoticePage::Accessory);
        mPanel->m_NationName->SetText(nation > 0 ? Loc(fmt::format("LOC_NATION_{}", nation)) : "");
        return;
    }
    // With several possible slots the general type name replaces the slot name, which is empty at
    // this point.
    if (row->slot.size() > 1) mPanel->m_SlotName->SetText(Loc("LOC_ITEM_TYPE_TIPS_1"));
    mPanel->m_SetName->SetText(set > 0 ? CrewSetName(set) : "");
    mPanel->m_SpecialSetName->SetText(crew.LocalizationName());
    // The order matters, as several conditions can hold at once. Rarities {3, 4} with one set and
    // one slot reach SetAndSlot, because a rarity of 0 fails the test before it; with the slot
    // open as well they reach SeveralRarities.
    if (crew.ItemSubType() == protocol::ItemSubSpecialCrew) mPanel->m_c1->SetSelectedPage(NoticePage::SpecialCrew);
    else if (rarity && set) mPanel->m_c1->SetSelectedPage(NoticePage::RarityAndSet);
    else if (set && slot) mPanel->m_c1->SetSelectedPage(NoticePage::SetAndSlot);
    else if (row->rarity.size() > 1) mPanel->m_c1->SetSelectedPage(NoticePage::SeveralRarities);
    else if (rarity) mPanel->m_c1->SetSelectedPage(NoticePage::OneRarity);
}

WINDOW(UICommonItemBaseToast, .layer = UILayerOrder::POP)
