#include "ui/common/items/common_item_base_toast.h"

#include <algorithm>

#include "config/crew_enchant_generation_raw.h"
#include "config/crew_generation_raw.h"
#include "config/item_package_raw.h"
#include "config/l_crew_raw.h"
#include "config/localization_manager.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "framework/number_text.h"
#include "framework/time_manager.h"
#include "items/crew_item_data.h"
#include "items/item_kinds.h"
#include "items/item_packages.h"
#include "protocol/battle/battle_team.pb.h"
#include "protocol/enums.pb.h"
#include "ui/common/UI_Component_Tips_N.h"
#include "ui/common/UI_Component_Tips_N_Crew.h"
#include "ui/common/UI_Component_Tips_N_Window.h"
#include "ui/common/items/button_utils.h"
#include "ui/common/items/item_texts.h"
#include "ui/framework/ui_window_manager.h"

namespace {

constexpr float OFFSET = 15;  // between target and notice
constexpr int kShownFor = 5000;

enum Layout {
    RarityAndSet,
    OneRarity,
    SetAndSlot,
    SeveralRarities,
    PlainItem,
    SpecialCrew,
    TextOnly,
    EnchantStars,
    Accessory,
    NationAccessory,
    Crews
};

std::string Common(const std::string& key) { return LocalizationManager::Instance().GetLocalizedStringInCommon(key); }

int Fixed(const std::vector<int32_t>& values) { return values.size() == 1 ? values[0] : 0; }

std::string RarityName(int rarity) { return rarity > 0 ? Common(fmt::format("LOC_RARITY_{}", rarity)) : ""; }

std::string CrewText(const std::string& key) {
    return LocalizationManager::Instance().GetLocalizedString<l_crew_raw>(key);
}
std::string SlotName(int slot) { return slot > 0 ? CrewText(fmt::format("LOC_CREW_SLOT_{}", slot)) : ""; }

std::string AmountText(const CommonItemData& item) {
    if (HasRandomAmount(item))
        return Utils::ToThousand(item.ItemBaseData()->p1) + "-" + Utils::ToThousand(item.ItemBaseData()->p2);
    return item.Amount > 1 ? "x" + Utils::ToThousand(item.Amount) : "";
}

CommonItemList ContentsOf(const item_package_raw* package) {
    return package ? GetPackageCommonItemDataList(*package, 1) : CommonItemList();
}

}  // namespace

UICommonItemBaseToast::UICommonItemBaseToast(std::string url) : UIToastWindowBase(std::move(url)) {
    mShouldDestroyOnHide = false;
    EnableTouchableOnPlayTransition = true;
    DeviceBackButtonEnabled = false;
}

void UICommonItemBaseToast::ShowFor(std::shared_ptr<CommonItemData> item, const ui::Object& target,
                                    Callback<void(UICommonItemBaseToast*)> onPlaced) {
    UIWindowManager::Instance().ShowWindow<UICommonItemBaseToast>(
        {}, Unguarded([item, target = Ref<const ui::Object>(&target), onPlaced](UICommonItemBaseToast* notice) {
            notice->SetCommonItemData(*item);
            if (notice->SetTargetObject(target)) onPlaced(notice);
        }));
}

void UICommonItemBaseToast::Init() {
    UIToastWindowBase::Init();
    mMain = GetComponent<common::UI_Component_Tips_N_Window>()->m_message_box;
}

void UICommonItemBaseToast::OnHide() {
    UIToastWindowBase::OnHide();
    KillTimer();
}

void UICommonItemBaseToast::OnBlankClicked(ui::EventContext& context) {
    if (!mMain->Contains(context.position)) Hide();
}

void UICommonItemBaseToast::StartTimer() {
    KillTimer();
    mTimerId = TimeManager::Instance().DoOnce(kShownFor, Guard(this, [this] { Hide(); }));
}

void UICommonItemBaseToast::KillTimer() { TimeManager::Instance().ClearTimer(std::exchange(mTimerId, 0)); }

// --- Where it stands

Rect UICommonItemBaseToast::TargetRect() const {
    return mTargetObject ? mTargetObject->TransformRect(mTargetObject->Bounds(), *mComponent) : Rect{};
}

// Never over the edge of the screen.
void UICommonItemBaseToast::Place(const Vector2& center) {
    const Vector2 half = mMain->Size() * 0.5f, most = glm::max(half, mComponent->Size() - half);
    mMain->SetPosition(glm::clamp(center, half, most));
}

bool UICommonItemBaseToast::SetTargetObject(const ui::Object* target) {
    mTargetObject = target;
    if (!target || !target->IsOnStage()) return Hide(), false;
    const Rect rect = TargetRect();
    const Vector2 center = rect.Center();
    const float distance = (mMain->Width() + rect.width) / 2 + OFFSET;
    const float left = center.x - distance;
    Place({mMain->Width() > left ? center.x + distance : left, center.y});
    return true;
}

void UICommonItemBaseToast::SetTopPosition() {
    const Rect rect = TargetRect();
    Place({rect.Center().x, rect.Center().y - (rect.height + mMain->Height()) / 2 - OFFSET});
}

void UICommonItemBaseToast::SetCenterPosition() { Place(TargetRect().Center()); }

// --- What it tells

void UICommonItemBaseToast::SetRarity(int rarity) { mMain->m_c2->SetSelectedIndex(std::max(0, rarity - 1)); }

void UICommonItemBaseToast::ShowText(const std::string& text) {
    mMain->m_c1->SetSelectedIndex(TextOnly);
    mMain->m_ItemName->SetText(text);
}

void UICommonItemBaseToast::HideAmountText() { mMain->m_ItemNum->SetVisible(false); }

void UICommonItemBaseToast::SetCommonItemData(const CommonItemData& item) {
    const item_raw* row = item.ItemBaseData();
    SetRarity(0);
    switch (item.ItemType()) {
        case protocol::ITEM_TYPE_CrewGeneration:
            ShowRandomCrew(dynamic_cast<const GenerationCrewItemData&>(item));
            break;
        case protocol::ITEM_TYPE_CrewEnchantGeneration: {
            const auto* stars = dynamic_cast<const GenerationCrewEnchantItemData&>(item).CrewEnchantGenerationRaw();
            mMain->m_c1->SetSelectedIndex(EnchantStars);
            if (stars && !stars->star.empty()) mMain->m_StarRange->SetText(UI_Button_Utils::Range(stars->star));
            break;
        }
        case protocol::ITEM_TYPE_Package: ShowPackage(item); break;
        case protocol::ITEM_TYPE_ExpGoldItem: ShowText(ExpCoinText(*row)); break;
        case protocol::ITEM_TYPE_Pool: ShowText(item.LocalizationDesc()); break;
        default: ShowItem(item);
    }
    for (ui::Object* line : mMain->m_Lines->Members())
        if (dynamic_cast<ui::Text*>(line)) line->SetVisible(!line->GetText().empty());
    mMain->m_Lines->EnsureBounds();
    mMain->SetHeight(mMain->m_Lines->Height() + 2 * mMain->m_Lines->Y());
    StartTimer();
}

void UICommonItemBaseToast::ShowItem(const CommonItemData& item) {
    mMain->m_c1->SetSelectedIndex(PlainItem);
    SetRarity(item.Rarity());
    mMain->m_ItemName->SetText(ItemTitle(item));
    mMain->m_ItemNum->SetText(AmountText(item));
}

// Crews one below the other, other things as a sentence.
void UICommonItemBaseToast::ShowPackage(const CommonItemData& item) {
    const CommonItemList contents = ContentsOf(item_package_raw::GetData(item.ItemBaseData()->relate_id));
    if (contents.empty() || contents[0]->ItemType() != protocol::ITEM_TYPE_Crew) {
        std::string text;
        for (const auto& content : contents)
            text += fmt::format("{}{} x {}", text.empty() ? "" : ",", content->LocalizationName(), content->Amount);
        return ShowText(text.empty() ? item.LocalizationName() : text);
    }
    mMain->m_c1->SetSelectedIndex(Crews);
    mMain->m_CrewItemList->RemoveChildrenToPool();
    for (const auto& crew : contents) {
        auto* line = dynamic_cast<common::UI_Component_Tips_N_Crew*>(mMain->m_CrewItemList->AddItemFromPool());
        line->m_rarity->SetSelectedIndex(std::max(0, crew->Rarity() - 1));
        line->m_RarityName->SetText(RarityName(crew->Rarity()));
        line->m_Name->SetText(crew->LocalizationName());
        line->m_Star->SetText(std::to_string(crew->Star()));
        line->m_last->SetSelectedIndex(crew == contents.back());
    }
    mMain->m_CrewItemList->ResizeToFit();
}

// Tells what is certain about a crew that is still to be rolled.
void UICommonItemBaseToast::ShowRandomCrew(const GenerationCrewItemData& crew) {
    const crew_generation_raw* row = crew.CrewGenerationRaw();
    if (!row) return;
    const int rarity = Fixed(row->rarity), set = Fixed(row->set_type), slot = Fixed(row->slot),
              nation = Fixed(row->nation);
    SetRarity(rarity);
    mMain->m_RarityName->SetText(RarityName(rarity));
    mMain->m_StarRange->SetText(UI_Button_Utils::Range(row->star));
    mMain->m_TypeName->SetText(Common(crew.IsAccessory() ? "LOC_ITEM_TYPE_TIPS_2" : "LOC_ITEM_TYPE_TIPS_1"));
    mMain->m_SlotName->SetText(SlotName(slot));
    if (crew.IsAccessory()) {
        mMain->m_c1->SetSelectedIndex(nation > 0 ? NationAccessory : Accessory);
        mMain->m_NationName->SetText(nation > 0 ? Common(fmt::format("LOC_NATION_{}", nation)) : "");
        return;
    }
    if (row->slot.size() > 1) mMain->m_SlotName->SetText(Common("LOC_ITEM_TYPE_TIPS_1"));
    mMain->m_SetName->SetText(set > 0 ? LocalizationManager::Instance().GetLocalizedCrewSetString(set) : "");
    mMain->m_SpecialSetName->SetText(crew.LocalizationName());
    if (crew.ItemSubType() == protocol::ItemSubSpecialCrew) mMain->m_c1->SetSelectedIndex(SpecialCrew);
    else if (rarity && set) mMain->m_c1->SetSelectedIndex(RarityAndSet);
    else if (set && slot) mMain->m_c1->SetSelectedIndex(SetAndSlot);
    else if (row->rarity.size() > 1) mMain->m_c1->SetSelectedIndex(SeveralRarities);
    else if (rarity) mMain->m_c1->SetSelectedIndex(OneRarity);
}
