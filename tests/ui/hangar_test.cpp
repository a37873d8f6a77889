// Cases of ships, loads and taps in the hangar and the shipyard that a script cannot produce.
#include "client/script/things.h"
#include "config/crews_info_raw.h"
#include "config/ship_info_raw.h"
#include "config/ship_special_attributes_raw.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/packages.h"
#include "engine/ui/scroll_pane.h"
#include "engine/ui/text.h"
#include "scenes/ships/lobby_ship_manager.h"
#include "services/crews/crew_service.h"
#include "services/hangar/ship_hints.h"
#include "services/owner_test.h"
#include "ui/framework/ui_view_manager.h"
#include "ui/hangar/attributes/ship_attr_list_view.h"
#include "ui/hangar/attributes/ship_detail_attribute_info_window.h"
#include "ui/hangar/attributes/ship_info_panel_view.h"
#include "ui/hangar/ship_develop_main_window.h"
#include "ui/hangar/ship_slot_base.h"
#include "ui/hangar/ships_main_window.h"
#include "ui/lobby/UI_ItemSlot_Skill.h"
#include "ui/lobby/UI_ShipAttrList.h"
#include "ui/lobby/UI_ShipInfo_Panel.h"
#include "ui/tasks/task_guide_controller.h"

namespace {

// Changes a field of a row as long as the object exists.
template <class T>
struct Changed {
    // The type_identity_t keeps the value out of the deduction, so T comes from the field alone.
    // Without it, a std::string field with the value "Sunk" would give two different types and not
    // compile.
    Changed(T& field, std::type_identity_t<T> value) : field(field), usual(std::exchange(field, value)) {}
    // The rows belong to tables that all tests of the process share. A destructor puts the value
    // back even when an ASSERT leaves the test early.
    ~Changed() { field = usual; }

    T& field;
    T usual;
};

struct HangarWindows : ClientTest {
    HangarWindows() { Do("player admiral \n scene Port \n see Button_Mail"); }

    // The player must own at least one ship of this kind, since front() of an empty list is
    // undefined.
    static auto Own(int kind) { return Service<ShipBagService>().GetShipsByShipCfgId(kind).front(); }
};

TEST_F(HangarWindows, AMissingModelOrSceneDoesNotBlockTheHangar) {
    AdditiveSceneManager::Instance().LoadScene("Nation_2", true);  // prevents the hangar's scene from loading
    UIWindowManager::Instance().NavToShowWindow<UIShipsMainWindow>();
    Do("tap Btn_Skill");
    EXPECT_TRUE(AdditiveSceneManager::Instance().GetSceneLoader("Nation_6"));

    // Announced before the tap, because the error appears as soon as the ship's model is looked
    // for.
    ExpectError("Body/Sunk");
    const Changed sunk(ship_info_raw::GetData(102)->prefab_name, "Sunk");
    // The short wait lets the load of the missing model begin before another ship is chosen. The
    // hangar must then show the new ship's name and not hang on the failed one.
    Do(R"(tap List_ShipSlot/"Ironbrook" )"
       "\n wait 0.2 \n"
       R"(tap List_ShipSlot/"Greywake")");
    EXPECT_EQ(FindText("Shipname/title"), "Greywake");

    // Leaves while a ship is loading.
    Do("wait 0.2");
    UIWindowManager::Instance().GetWindow<UIShipsMainWindow>()->SetShip(Own(305));
    UIWindowManager::Instance().GetWindow<UIShipsMainWindow>()->Back();
    // Entering again and opening the filter proves that the load left behind did not block the
    // window.
    Do("tap LOC_LOBBY_SHIPS \n tap Filter \n see ApplyButton");
}

TEST_F(HangarWindows, TheShipyardOpensOnceItsSceneIsActive) {
    std::string sceneThen;
    // The callback notes which scene is active at the moment it runs. An empty name means that it
    // has not run yet, which is what RunUntil waits for.
    UIWindowManager::Instance().NavToShowWindow<UIShipDevelopMainWindow>(
        Guard(&listener, [&] { sceneThen = Scenes::Instance().Active().Name(); }));
    EXPECT_TRUE(RunUntil([&] { return !sceneThen.empty(); }));
    EXPECT_EQ(sceneThen, "Shipyard_light");
}

TEST_F(HangarWindows, ExperienceShipsCannotBeDeveloped) {
    // Kind 101 is Greywake, and the type lasts until the end of the test.
    const Changed teacher(ship_info_raw::GetData(101)->ship_type, 8);
    // Taps on Equipment and Mastery are refused for Greywake and leave the Skill tab selected.
    // With Ironbrook the same Equipment button works, so the refusal depends on the ship. In the
    // shipyard Greywake is not offered at all, and on the Ascend tab a chosen ship disappears from
    // the list while others stay.
    Do(R"(tap LOC_LOBBY_SHIPS
          tap List_ShipSlot/"Greywake"
          expect no BtnStrengthen
          expect Btn_Equipment is selected
          tap Btn_Skill
          tap Btn_Equipment
          expect Btn_Skill is selected
          tap Btn_Mastery
          expect Btn_Skill is selected
          tap List_ShipSlot/"Ironbrook"
          tap Btn_Equipment
          expect Btn_Equipment is selected
          wait 0.2
          tap BtnStrengthen
          tap SelectShip/Change
          see List_Item/"Ironbrook"
          expect no List_Item/"Greywake"
          tap Btn_UpgradeAscend
          tap List_Item/"Ironbrook"
          expect no List_Item/"Ironbrook"
          see List_Item/"Stormhold")");
}

TEST_F(HangarWindows, LeavingTheShipyardResetsItsShipAndTab) {
    // Leaves three traces in the shipyard: a chosen ship, the Rank tab and a pressed order button.
    // None of them may be there when the window opens again from the port.
    Do(R"(tap LOC_LOBBY_SHIPS
          tap BtnStrengthen
          tap Btn_UpgradeRank
          tap OrderButton
          tap Button_ResTitle_Back
          see Button_Mail)");
    UIWindowManager::Instance().NavToShowWindow<UIShipDevelopMainWindow>();  // like a link to the window
    Do(R"(see LOC_DEVELOP_CHOOSE_SHIP
          expect Btn_UpgradeLv is selected
          expect OrderButton is not selected
          tap List_Item/"Heronwing"
          expect SelectShip/ShipInfoItem/ShipName reads "Heronwing")");
}

using HangarTest = ClientTest;

TEST_F(HangarTest, TheShipListOfTheShipyardKeepsItsScrollPosition) {
    Do(R"(player collector
          call steps/port
          call steps/develop "Northern Oath" Btn_UpgradeSkill
          tap Btn_UpgradeRank
          tap Btn_UpgradeLv
          tap SelectShip/Change)");
    // The same list is used for the whole test. This works only as long as the tabs share one list
    // instead of making their own.
    auto& picker = dynamic_cast<ui::List&>(Thing("List_Item").WaitUntilSeen());
    // Halfway down, so that a jump to either end would be noticed.
    picker.GetScrollPane()->SetShareY(0.5f);
    // On two of these tabs the previous ship was still selected.
    for (const std::string tab : {"Rank", "Skill", "Ascend", "Blessing", "Lv"}) {
        // The number of rows is checked first, because the share of the scroll position means
        // something else when the list has another length.
        Do("tap Btn_Upgrade" + tab + "\n expect List_Item has 300 rows");
        EXPECT_NEAR(picker.GetScrollPane()->ShareY(), 0.5f, 0.01f) << tab;
    }
}

TEST_F(HangarWindows, TheBackKeyFirstEndsTheFullScreen) {
    // One press of the key must only bring the title bar back. That the filter still opens
    // afterwards shows that the hangar itself was not left.
    Do(R"(tap LOC_LOBBY_SHIPS
          tap BtnFullScreen
          see no Button_ResTitle_Back
          back
          see Button_ResTitle_Back
          tap Filter
          see ApplyButton)");
}

TEST_F(HangarWindows, AnEmptyBlessingLeadsToTheBlessingSelection) {
    // Cancel has to stay in the hangar, so no SelectShip may appear. Only Confirm goes on to the
    // shipyard. The tap at 100,900 lies outside the selection and closes it, and the tab and the
    // ship must still be those that the hangar passed on.
    Do(R"(call steps/ship "Coral Lantern"
          tap Btn_Skill
          tap Skills/LOC_HANGAR_NO_BLESSING
          tap LOC_GOTO_BLESSING_CANCEL
          expect no SelectShip
          tap Skills/LOC_HANGAR_NO_BLESSING
          tap Component_MessageBox/Confirm
          see blessingSelect
          tap 100,900
          see no blessingSelect
          expect Btn_UpgradeBlessing is selected
          expect SelectShip/ShipInfoItem/ShipName reads "Coral Lantern")");
}

TEST_F(HangarWindows, ABlessingNeedsAnAscendedShip) {
    // The hint leads to the Ascend tab, not to the blessings. The Blessing tab can still be opened
    // by hand, but there the choice ends in a message, and closing it leaves the ship without a
    // blessing.
    Do(R"(call steps/ship "Heronwing"
          tap Btn_Skill
          tap Skills/LOC_HANGAR_BLESSING_NEEDS_ASCENSION
          tap LOC_GOTO_BLESSING_CONFIRM
          expect Btn_UpgradeAscend is selected
          tap Btn_UpgradeBlessing
          tap blessingIcon
          tap btnCommon
          see LOC_BLESSING_NEED_HIGHER_ASCENSION_LEVEL_CONFIRM_DESC
          tap Component_MessageBox/Close
          see LOC_BLESSING_NONE)");
}

TEST_F(HangarWindows, BackLeadsToThePortAfterEnteringFromABattleResult) {
    // The hangar is entered from the result of a battle that is over, so back has to go to the
    // port instead. An advertisement may open there, and it is closed only if it does.
    Do(R"(quickly start level 1101 with 305
          wait for the player's turn
          quickly tap Btn_PauseGame
          tap btn_endgame
          tap Component_MessageBox/LOC_BATTLE_QUIT
          tap Campaign_Result/Button_Ship
          tap List_ShipSlot/"Greywake"
          expect Shipname/title reads "Greywake"
          wait 0.2
          tap Button_ResTitle_Back
          wait 2
          tap BundleAdvertise_Main/Button_Close if there
          see Button_Mail)");
}

TEST_F(HangarWindows, ATaskLeadsFromTheMasteryTreeToAnUpgradableCrew) {
    constexpr int kRaiseCrews = 12;
    // Starts inside the mastery window, so the guide first has to find its way out of it.
    Do(R"(call steps/ship "Stormhold"
          tap Btn_Mastery
          tap Button_Mastery
          see Mastery_Main)");
    // With the first crew at its highest level, the guide has nothing to raise there and must go
    // on to the second, as "ListCrew/2 is selected" checks. The changed copy is handed back
    // through SetCrewInfo, and only the client's data changes.
    CrewItemData& first = *Service<CrewService>().GetShipSlotCrew(Own(103)->Id(), 1);
    protocol::CrewInfo veteran = first.CrewInfo();
    veteran.set_lv(first.CrewsInfoRaw()->level_max);
    first.SetCrewInfo(veteran);
    TaskGuideController::Start(kRaiseCrews);  // as after tapping a banner
    Do("follow the guide to Button_Upgrade \n expect ListCrew/2 is selected");
}

TEST_F(HangarWindows, BuyingABerthResetsTheShipFilter) {
    // With the filter, row 2 has no ship any more, and a tap on the empty row 6 must not move the
    // selection from row 1. Row -1 counts from the end and opens the purchase. Row 9 shows a ship
    // again afterwards, which is possible only without the filter.
    Do(R"(tap LOC_LOBBY_SHIPS
          tap Filter
          tap NationList/LOC_NATION_3
          tap ApplyButton
          expect no List_ShipSlot/2/ShipCard_S
          tap List_ShipSlot/6
          expect List_ShipSlot/1 is selected
          tap List_ShipSlot/-1
          tap Buy_UseSliver
          see no BuyShipSlot_Main
          see List_ShipSlot/9/ShipCard_S)");
}

// Counts the calls of SetEffect instead of showing anything, which tells how often the slot has
// set up a model. The using declaration opens a member of the base class to the test.
struct GlowingSlot : UIShipSlotBase {
    void SetEffect() override { ++models; }
    using UIShipSlotBase::mEffectYellowTrans;
    int models = 0;
};

TEST_F(HangarWindows, ASlotLoadsAShipOnceAndScalesItsEffect) {
    SceneObject &holder = SceneObject::Create("Holder"), &effect = SceneObject::Create("Effect");
    const auto add = [&](const std::string& name) -> SceneObject& {
        SceneObject& part = SceneObject::Create(name);
        part.SetParent(&effect, KeepPlace::Local);
        return part;
    };
    add("FX_UI_shiptrain_lvup");
    // The scales differ so that the test can tell which part the slot took: 7 for ship 103 and 2
    // for ship 101.
    add("FX_Size_S").SetLocalScale(Vector3(2));
    add("FX_Size_XL").SetLocalScale(Vector3(7));
    GlowingSlot slot;
    slot.Init(0, &holder, &effect, &SceneObject::Create("Berth"));
    // Joins the first five letters of each active child after one step. Two models shown together
    // would give "StormGreyw", so the comparisons also prove that the earlier model is gone.
    const auto shown = [&] {
        Step();
        std::string names;
        for (const auto& child : holder.Children())
            if (child->IsActive()) names += child->Name().substr(0, 5);
        return names;
    };

    slot.SetShipItemData(nullptr);
    EXPECT_EQ(shown(), "Berth");
    slot.SetShipItemData(Own(103));
    EXPECT_EQ(shown(), "Storm");
    // The same ship again must keep its model, so the count stays at 1.
    slot.SetShipItemData(Own(103));
    EXPECT_EQ(shown(), "Storm");
    EXPECT_EQ(slot.models, 1);
    EXPECT_EQ(slot.mEffectYellowTrans->LocalScale().x, 7);
    slot.SetShipItemData(Own(101));
    EXPECT_EQ(shown(), "Greyw");
    EXPECT_EQ(slot.mEffectYellowTrans->LocalScale().x, 2);
    // Disposing of the slot must also remove the berth's own model, which leaves the holder empty.
    slot.Dispose();
    Step();
    EXPECT_EQ(holder.ChildCount(), 0);
}

struct HangarAttributes : OwnerTest {
    HangarAttributes() {
        Enter("admiral");
        Show<UIShipDetailAttributeInfoWindow>()->Hide();  // loads the package
    }

    template <class View>
    View& Make() {
        // Builds a view without the window it usually belongs to. Its component goes on the board
        // first, so that steps and FindText can find its parts by name.
        auto* component = ui::CreateAs<ui::Component>(View::Layout::kUrl);
        Board().AddChild(component);
        return UIViewManager::Instance().CreateView<View>(component);
    }

    static Color ColorOf(const std::string& thing) { return Thing(thing).Shown()->GetColor(); }
};

TEST_F(HangarAttributes, RaisedValuesCountUpInGreen) {
    const std::string attack = "List_Attributes/2/Value", speed = "List_Attributes/4/Value";
    auto& panel = Make<UIShipInfoPanelView>();
    const auto ship = Ships().GetShipsByShipCfgId(201).front();
    panel.SetShip(ship);
    // Right after SetShip the counting has only begun, so the text is 0; after 1.2 seconds it has
    // reached 235.
    EXPECT_EQ(FindText(attack), "0");
    const Color usual = ColorOf(attack);
    Step(1.2);
    EXPECT_EQ(FindText(attack), "235");
    EXPECT_EQ(FindText("List_Attributes/8/Value"), "15%");

    // A clone with another level stands for the raised ship, so the owned one stays as it is.
    // Counting starts from the 235 shown and not from 0 again.
    panel.SetShip(ship->Clone({.level = 10}));
    EXPECT_EQ(FindText(attack), "235");
    // At 0.7 seconds the value is still on its way and green. Speed keeps its colour, as it does
    // not rise with the level. After 0.6 seconds more the count is over and the usual colour is
    // back.
    Step(0.7);
    EXPECT_GT(std::stoi(FindText(attack)), 235);
    EXPECT_EQ(ColorOf(attack), (Color{0, 1, 0, 1}));
    EXPECT_EQ(ColorOf(speed), usual);
    Step(0.6);
    EXPECT_EQ(ColorOf(attack), usual);

    // Without a ship the rows and the button of the tip must go, too.
    panel.SetShip(nullptr);
    Do("expect List_Attributes has 0 rows \n expect no Button_I");
}

TEST_F(HangarAttributes, TheTipListsEverySourceOfAnAttribute) {
    auto& panel = Make<UIShipInfoPanelView>();
    panel.SetShip(Ships().GetShipsByShipCfgId(204).front());
    Step(1);
    Shot("ship_attributes");
    Do("tap Button_I \n see AttrDetail/List_Total");
    Shot("ship_attribute_sources");
    // Keeps only the digits, so "+ 12" gives 12. A source that adds nothing has an empty text and
    // counts as 0, because stoi would throw.
    const auto number = [](const std::string& thing) {
        std::string digits = FindText(thing);
        std::erase_if(digits, [](char letter) { return !std::isdigit(letter); });
        return digits.empty() ? 0 : std::stoi(digits);
    };
    // The total must equal the base value plus the four sources; Mastery is empty for this ship
    // and adds 0.
    int sum = number("List_Base/1/Value");
    for (const std::string source : {"Crew", "GreatHall", "Raid", "Mastery"})
        sum += number("List_" + source + "/1/Num");
    EXPECT_TRUE(FindText("List_Crew/1/Num").starts_with("+ "));
    EXPECT_EQ(FindText("List_Mastery/1/Num"), "");
    EXPECT_EQ(number("List_Total/1/Num"), sum);
    Do("tap Btn_AttrDesc \n see LOC_ATTRIBUTES_INFO_HULL_DESC");
    Shot("ship_attribute_meanings");
    Do("tap Button_Close");

    // With these flags the tip opens directly on the meanings of the attributes and offers no way
    // to the totals.
    panel.SetShip(Ships().GetShipsByShipCfgId(204).front(), true, false);
    Do("tap Button_I \n see LOC_ATTRIBUTES_INFO_HULL_DESC \n expect no Btn_TotalAttr");
}

TEST_F(HangarAttributes, ATapOnAMaterialShipReportsIt) {
    auto& blocks = Make<UIShipAttrListView>();
    const auto food = Ships().GetShipsByShipCfgId(101).front();
    std::shared_ptr<ShipItemData> tapped;
    blocks.onShipLvUpItemClick.Add(&listener, [&](const auto& ship) { tapped = ship; });
    blocks.SetShip(Ships().GetShipsByShipCfgId(204).front());
    blocks.SetLvSkills(false);
    // Set twice, with two ships and then with one, to check that the second call replaces the
    // first. The list must have 2 rows and not grow with each call.
    blocks.SetShipLvUpItems(false, true, {food, food});
    blocks.SetShipLvUpItems(false, true, {food});
    Do("expect List_Skills has 4 rows \n expect ShipAttrList/list has 2 rows \n tap Button_ShipWithXp");
    EXPECT_EQ(tapped, food);
}

TEST_F(HangarAttributes, AsManyMaterialSlotsAreOpenAsSkillLevelsAreLeft) {
    auto& blocks = Make<UIShipAttrListView>();
    const auto ship = Ships().GetShipsByShipCfgId(101).front();
    // Writes one character for each slot, with x for a slot that holds an item, so that a whole
    // row can be compared as text.
    const auto slots = [] {
        std::string states;  // 0 open, 1 closed, 2 next
        const auto& list = dynamic_cast<ui::List&>(*Thing("SkillConsume/list").Shown());
        for (int i = 0; i < list.ItemCount(); ++i) {
            const auto* empty = dynamic_cast<lobby::UI_ItemSlot_Skill*>(list.ItemAt(i));
            states += empty ? std::to_string(empty->m_c1->SelectedIndex()) : "x";
        }
        return states;
    };
    std::shared_ptr<CommonItemData> tapped;
    blocks.onSkillLvUpItemClick.Add(&listener, [&](const auto& item) { tapped = item; });
    blocks.SetShip(ship);
    ASSERT_EQ(GetAvaSkillUpCount(*ship), 8);
    // With false all ten slots are closed, whatever number of levels is left.
    blocks.SetSkillLvUpItems(ship.get(), false, {});
    EXPECT_EQ(slots(), "1111111111");
    blocks.SetSkillLvUpItems(ship.get(), true, {ship});
    // Eight levels are left: one slot is filled, one is next and six are open, which makes 8. The
    // last two of the ten stay closed.
    EXPECT_EQ(slots(), "x200000011");
    Do("tap SkillConsume/list/1");
    EXPECT_EQ(tapped, ship);
}

TEST_F(HangarAttributes, ARankUpShowsItsTraitAndNoEmptyPrice) {
    auto& blocks = Make<UIShipAttrListView>();
    ship_special_attributes_raw trait;
    trait.icon = "none";
    trait.name = "LOC_BUFF_ATTACK_UP";
    trait.desc = "LOC_BUFF_ATTACK_UP_DESC";
    ExpectError("none");  // the tables have no traits, so there is no picture of one
    blocks.SetShip(Ships().GetShipsByShipCfgId(101).front());
    // This step up costs nothing here, and the list of the price must then be empty instead of
    // showing a slot without an item.
    blocks.SetShipRankUpConsume(1);
    blocks.SetRankSpecialAttributes({2, &trait});
    Do(R"(expect ShipTrait/attrsitemname reads "Full salvo"
          expect ShipTrait/title reads "Attack is 30% higher."
          expect ShipRankUpConsume/list has 0 rows)");
}

}  // namespace
