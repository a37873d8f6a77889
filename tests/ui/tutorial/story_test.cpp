// Story dialogs and stories: branches, portraits, missing files, and their end.
#include "config/campaign_info_raw.h"
#include "config/campaign_level_raw.h"
#include "config/system_config.h"
#include "engine/audio/music.h"
#include "services/owner_test.h"
#include "ui/campaign/campaign_stories.h"
#include "ui/common/UI_Dialog_Main.h"
#include "ui/story/dialog_window.h"
#include "ui/story/story_info_window.h"
#include "ui/tutorial/written_asset.h"

namespace {

struct StoryTest : ClientTest {
    StoryTest() { Do("player fresh \n scene Port"); }

    Callback<void()> CountEnd() {
        return Guard(this, [this] { ++ends; });
    }

    AssetLoadKit kit;
    int ends = 0;
};

struct StoryDialogTest : GameTest {
    void Play(const std::string& fields) {
        WriteOver<DialogConfigAsset>(kit, "Prefab/Dialog/MailGuide/Tab.asset", fields);
        Open("MailGuide/Tab.asset");
    }
    void Open(const std::string& path) {
        UIDialogWindow::ShowDialog(kit, path, false, Guard(this, [this] { ++ends; }));
        Step();
    }
    static common::UI_Dialog_Main& Main() {
        return *UIWindowManager::Instance().GetWindow<UIDialogWindow>()->GetComponent<common::UI_Dialog_Main>();
    }

    AssetLoadKit kit;
    int ends = 0;
};

TEST_F(StoryDialogTest, ABranchIsOnlyPlayedWhenChosen) {
    Open("MailGuide/Quay.asset");
    Do(R"(see "Morning*"
          tap DialogBox
          see "Post!*"
          tap DialogBox
          tap DialogBox
          tap DialogBox
          tap OptionList/1
          see "This way.*"
          tap DialogBox
          see no DialogBox)");
    EXPECT_EQ(ends, 1);
}

TEST_F(StoryDialogTest, InvalidActionsDoNotBlockADialog) {
    ExpectError("has no speaker 77");
    AllowError("Nowhere");
    Play(R"(CharacterList = [ 77 ], ClickToNext = false, AutoStartNextAction = true, DialogActionList = [
        { ActionCharacterId = 77, DialogLocId = "LOC_DIALOG_MAIL_YES" }
        { ActionType = CharacterMove }
        { ActionType = CharacterMove, DialogCharacterMoves = [ { ActionCharacterId = 77 } ] }
        { ActionType = ShowPlayerOptions }
        { ActionType = ChangeBackground, DialogBackgroundSetting = { BackgroundImage = "Nowhere.png" } }
        { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_MORNING" }
        { ActionType = CharacterAnimation }
        { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_YES" } ])");
    Tap(Main());
    Step(1);
    EXPECT_EQ(ends, 0);
    Step(1);
    EXPECT_EQ(ends, 1);

    Open("Nowhere.asset");
    Open("");
    EXPECT_EQ(ends, 3);
    Do("expect no Dialog_Main");
}

TEST_F(StoryDialogTest, PortraitsMoveAndTheSpeakerIsHighlighted) {
    Play(R"(CharacterList = [ 1, 2, 3 ], DialogActionList = [
        { ActionType = CharacterMove, DialogCharacterMoves = [ { ActionCharacterId = 1 }, { ActionCharacterId = 2 } ] }
        { ActionCharacterId = 2, DialogLocId = "LOC_DIALOG_MAIL_YES" }
        { ActionType = CharacterMove, DialogCharacterMoves = [ { ActionCharacterId = 2, MoveType = CharacterDisappear } ] }
        { ActionType = CharacterMove, DialogCharacterMoves = [
            { ActionCharacterId = 3, FadeInDirection = Left }
            { ActionCharacterId = 1, MoveType = CharacterMove, AppearPosition = Mid, FadeTime = 0 } ] }
        { ActionType = ChangeBackground, DialogBackgroundSetting = {
            BackgroundImage = "Assets/InnerResources/Textures/DialogBackground/Quay.png", AppearType = BlackFadeOutFadeIn } }
        { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_MORNING" } ])");
    const auto seen = [] {  // position and brightness, from back to front
        std::vector<std::pair<float, float>> figures;
        for (ui::Object* child : Main().m_AvatarList->Children())
            if (auto* figure = dynamic_cast<ui::Component*>(child); figure && figure->Visible())
                figures.emplace_back(figure->X(), figure->GetChild("Body")->GetColor().r);
        return figures;
    };
    Step();
    EXPECT_EQ(seen(), (decltype(seen()){{400, 0.73f}, {500, 1}}));
    Do("tap DialogBox \n see \"Morning*\"");
    EXPECT_EQ(seen(), (decltype(seen()){{960, 0.73f}, {500, 1}}));
}

TEST_F(StoryDialogTest, ADialogShowsPicturesAndMayStartAnother) {
    WriteOver<DialogConfigAsset>(kit, "Prefab/Dialog/MailGuide/Tab.asset", R"(DialogActionList = [
        { ActionType = ChangeBackground, DialogBackgroundSetting = {
            BackgroundImage = "Assets/InnerResources/Textures/DialogBackground/Quay.png", AppearType = LeftIn } }
        { ActionType = ShowIllustration, IllustrationUrl = "ui://Common/guide_hand" }
        { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_YES" }
        { ActionType = HideIllustration }
        { ActionType = Narrator, DialogLocId = "LOC_DIALOG_MAIL_YES" } ])");
    UIDialogWindow::ShowDialog(kit, "MailGuide/Tab.asset", false, Guard(this, [this] {
                                   UIDialogWindow::ShowDialog(kit, "MailGuide/Quay.asset", false, {});
                               }));
    Do("see DialogBox \n see Illustration");
    EXPECT_EQ(dynamic_cast<ui::Component&>(*Main().m_BackgroundAnchor->Children().back()).GetChild("Background")->X(),
              0);
    Do("tap DialogBox \n expect no Illustration \n tap DialogBox \n see \"Morning*\"");
}

TEST_F(StoryTest, TheEndStoryOfAChapterIsShownOnce) {
    campaign_info_raw::GetData(1)->end_story = "Homecoming";
    SystemConfig::StoryPlayTimeScale = 2;
    const auto win = [&](int level) {
        return UIStoryInfoWindow::TryShowCampaignEndDialog(*campaign_level_raw::GetData(level), CountEnd());
    };
    EXPECT_FALSE(win(1107));
    EXPECT_TRUE(win(1108));
    Step(2.6);
    EXPECT_NE(FindText("\"The light is lit*\""), "");
    Do("quickly tap SkipButton \n see no Story_Info");
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(Clock::Instance().timeScale, 1);
    EXPECT_FALSE(win(1108));

    UIStoryInfoWindow::ShowDialog(kit, "Homecoming", CountEnd(), {}, false, false);
    Do("see \"Every voyage*\" \n expect no SkipButton \n see no Story_Info");
    EXPECT_EQ(ends, 2);

    AllowError("Nowhere");
    UIStoryInfoWindow::ShowDialog("Nowhere", CountEnd());
    Do("tap Button_Continue \n see no Story_Info");
    EXPECT_EQ(ends, 3);
}

TEST_F(StoryTest, TheMusicReturnsWhenAStoryIsInterrupted) {
    campaign_info_raw::GetData(1)->begin_story = "Homecoming";
    Music& music = Music::Instance();
    const float volume = music.WantedVolume();
    ASSERT_GT(volume, 0);
    ASSERT_TRUE(UIStoryWindow::TryShowStory(*campaign_info_raw::GetData(1)));
    Do("tap Button_Start \n see \"Every voyage*\"");
    EXPECT_EQ(music.WantedVolume(), 0);
    UIWindowManager::Instance().UnloadAllWindows();  // as at a logout
    Step();
    EXPECT_EQ(music.WantedVolume(), volume);
}

}  // namespace
