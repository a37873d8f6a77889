/*
 * Loads a dialog's config and plays its actions one after another in a coroutine. ShowDialog
 * obtains the character list, shows the window and starts InitDialogAndStart, which prepares the
 * stage and waits for each action before taking the next. The helpers turn the callbacks of the
 * text, portrait and background parts into something the coroutine can await. Choices change
 * mCurrentBranchId, and the loop reads it to decide which actions to play. If the config can't be
 * loaded, the coroutine goes straight to EndDialog.
 */
#include "ui/story/dialog_window.h"

#include "base/under_way.h"
#include "config/l_dialog_raw.h"
#include "config/loc.h"
#include "engine/ui/stage.h"
#include "framework/assets/asset_paths.h"
#include "framework/time_manager.h"
#include "ui/common/UI_Dialog_Main.h"
#include "ui/common/rewards/claim_items_window.h"
#include "ui/common/ui_common_screen_fade_window.h"
#include "ui/common/ui_loading.h"
#include "ui/framework/ui_window_manager.h"

namespace {

Task<> CoverScreen() {
    co_await WaitFor([](auto done) { UICommonScreenFadeWindow::FadeIn(done); });
}

// Returns whether the strip of received items is shown, which would cover the speakers.
bool IsStripShown() {
    const auto* strip = UIWindowManager::Instance().GetWindow<UIClaimItemsWindow>();
    return strip && strip->Visible();
}

// An animation action or a value outside the enum ends the dialog, and the actions after it aren't
// played. The range check relies on NormalDialog being the first enumerator and HideIllustration
// the last, so a type added after that one needs a change here.
bool EndsDialog(EActionType type) {
    return type == EActionType::CharacterAnimation || type < EActionType::NormalDialog ||
           type > EActionType::HideIllustration;
}

}  // namespace

void UIDialogWindow::ShowDialog(AssetLoadKit& loader, const std::string& path, bool testMode, Callback<void()> onEnd,
                                Callback<void(UIDialogWindow*)> onShow) {
    const auto show = Unguarded([=](CharacterConfigListAsset* loaded) {
        // Copies the list, because the pointer may refer to the window's own mCharacters or to an
        // asset that is released later. Without a list the window still opens, and
        // InitDialogAndStart then goes on to EndDialog.
        const auto characters = loaded ? std::optional(*loaded) : std::nullopt;
        const auto start = Unguarded([=](UIDialogWindow* window) {
            onShow(window);
            window->mCharacters = characters;
            window->mOnDialogEnd = onEnd;
            Tasks::Instance().StopAllOf(*window);  // stops a dialog that is still playing
            window->InitDialogAndStart(path, testMode);
        });
        UIWindowManager::Instance().ShowWindow<UIDialogWindow>(start);
    });
    auto* window = UIWindowManager::Instance().GetWindow<UIDialogWindow>();
    // The list from an earlier dialog is reused, so the asset needs loading just for the first
    // one.
    if (window && window->mCharacters) show(&*window->mCharacters);
    else loader.LoadAsync<CharacterConfigListAsset>(GlobalDefine::UI_CHARACTER_CONFIG_PATH, show);
}

UIDialogWindow::UIDialogWindow() {
    // Keeps the window, and the character list in it, for the next dialog.
    mShouldDestroyOnHide = false;
    DeviceBackButtonEnabled = false;
}

void UIDialogWindow::Init() {
    UIWindow::Init();
    common::UI_DialogComponent* text = mMain->m_DialogComponent;
    text->onClick.Add(text, &common::UI_DialogComponent::OnClickCallback);
    ShowIllustration("");
}

void UIDialogWindow::OnShow() {
    UIWindow::OnShow();
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::loading);
    mBusyTimer = 0;
}

void UIDialogWindow::OnHide() {
    UIWindow::OnHide();
    Clear();
    mOnDialogEnd = {};
    UILoading::Hide();
}

void UIDialogWindow::Clear() {
    mBackground.Dispose();
    mConfig = nullptr;
    mMain->m_DialogComponent->Clear();
    mMain->m_AvatarList->Clear();
    ShowIllustration("");
    // Comes last, after the portraits and the config that were loaded through the kit have been
    // let go.
    mAssetLoadKit.Dispose();
}

void UIDialogWindow::OnUpdate() {
    mMain->m_DialogComponent->UpdateDialog(static_cast<float>(TimeManager::DeltaTime()));
    if (!mMain->m_DialogComponent->AwaitsPlayer()) underWay.work = "a dialog on its way to the next line";
    mBusyTimer += static_cast<float>(TimeManager::DeltaTime());
    if (mBusyTimer < 1) return;
    mBusyTimer = 0;
    UILoading::Hide();  // the busy indicator would block taps
}

// --- Start and end

Task<> UIDialogWindow::InitDialogAndStart(std::string path, bool testMode) {
    // ShowDialog can restart a window that is still open, so remove what the former dialog left.
    // This must precede mBackground.Initialize, because Clear disposes the background's layers.
    Clear();
    mCurrentBranchId = 0;
    mTestMode = testMode;
    mBackground.Initialize(*mMain->m_BackgroundAnchor);
    // In test mode OnUpdate isn't attached here, so this window doesn't advance the text with
    // time.
    if (!testMode) Listen(ui::Stage::Instance().onUpdate, &UIDialogWindow::OnUpdate);
    // With no characters or an empty path, mConfig stays null from Clear. The stage and the
    // actions are then skipped, but EndDialog still reports the end.
    if (mCharacters && !path.empty())
        mConfig = co_await WaitFor<DialogConfigAsset*>([&](auto done) {
            mAssetLoadKit.LoadAsync<DialogConfigAsset>(GlobalDefine::DIALOG_CONFIG_ROOT_PATH + path, done);
        });
    while (IsStripShown()) co_await NextFrame();
    if (mConfig) {
        co_await SetStage();
        for (const DialogActionConfig& action : mConfig->DialogActionList) {
            // An action with CheckBranch and BranchId 2 is skipped while the current branch is 0
            // and played once a choice has set it to 2. Actions without CheckBranch play in any
            // branch. This test comes before EndsDialog, so an action of another branch can't end
            // the dialog.
            if (action.CheckBranch && action.BranchId != mCurrentBranchId) continue;
            if (EndsDialog(action.ActionType)) break;
            co_await PlayDialogAction(action);
        }
    }
    EndDialog();
}

Task<> UIDialogWindow::SetStage() {
    const DialogConfigAsset& config = *mConfig;
    mMain->m_c1->SetSelectedPage(Layout::Page_c1::playing);
    mBackground.SetVisible(false);
    // Starts loading now and is awaited further down, so the picture loads while the texts and
    // portraits are set up and the screen is being covered.
    const Task<> background = ChangeBackground({.BackgroundImage = config.BackgroundImage});
    mMain->m_DialogComponent->InitDialogComponent(config.ClickToEnd, config.ClickToNext, config.AutoStartNextAction,
                                                  config.AutoStartNextActionWaitTime);
    mMain->m_AvatarList->InitAvatarList(config.CharacterList, *mCharacters, mAssetLoadKit);
    if (config.FadeInFadeOut) co_await CoverScreen();
    // Wait for the picture before showing the background and uncovering the screen; otherwise the
    // player would see the stage without it.
    co_await background;
    mBackground.SetVisible(true);
    if (config.FadeInFadeOut) UICommonScreenFadeWindow::FadeOut();
    co_await Seconds(0.1f);
}

// Hides the window before the callback, which may start the next dialog.
Task<> UIDialogWindow::EndDialog() {
    if (mConfig && mConfig->FadeInFadeOut) {
        co_await CoverScreen();
        // The fade-out is not awaited: the window is hidden right away, while the screen is still
        // dark.
        UICommonScreenFadeWindow::FadeOut();
    }
    // Copy the callback first, because hiding the window runs OnHide, which empties mOnDialogEnd.
    const Callback<void()> onEnd = mOnDialogEnd;
    Hide();
    onEnd();
}

// --- Actions

Task<> UIDialogWindow::PlayDialogAction(DialogActionConfig action) {
    switch (action.ActionType) {
        case EActionType::NormalDialog: {
            const auto speaker = mCharacters->CharacterDictionary.find(action.ActionCharacterId);
            // An unknown speaker is logged and costs just this line; the dialog goes on with the
            // next action.
            if (speaker == mCharacters->CharacterDictionary.end())
                co_return LogError("The dialog {} has no speaker {}", mConfig->name, action.ActionCharacterId);
            mMain->m_AvatarList->SetSpeaker(action.ActionCharacterId);
            co_return co_await Say(action.DialogLocId, speaker->second.CharacterLocName);
        }
        case EActionType::Narrator: co_return co_await Say(action.DialogLocId, "");
        case EActionType::CharacterMove: co_return co_await MoveCharacters(action.DialogCharacterMoves);
        case EActionType::ShowPlayerOptions: {
            const int branch = co_await WaitFor<int>(
                [&](auto done) { mMain->m_DialogComponent->ShowDialogOptions(action.DialogOptions, done); });
            // -1 keeps the current branch, 0 returns to the main line, and 3, for example, enters
            // branch 3.
            if (branch >= 0) mCurrentBranchId = branch;
            co_return;
        }
        case EActionType::ExitBranch: mCurrentBranchId = 0; co_return;
        case EActionType::ChangeBackground: co_return co_await ChangeBackground(action.DialogBackgroundSetting);
        case EActionType::ShowIllustration: co_return ShowIllustration(action.IllustrationUrl);
        case EActionType::HideIllustration: co_return ShowIllustration("");
        default: co_return;
    }
}

Task<> UIDialogWindow::Say(std::string key, std::string speakerKey) {
    // An empty id stays empty instead of being looked up, so the empty speaker key of a narrator
    // selects the narrator page in StartDialog.
    const auto words = [&](const std::string& id) { return mTestMode || id.empty() ? id : Loc<l_dialog_raw>(id); };
    co_await WaitFor([&](auto done) {
        mMain->m_DialogComponent->StartDialog(words(key), mConfig->TextSpeed(), words(speakerKey), done);
    });
}

Task<> UIDialogWindow::MoveCharacters(std::vector<DialogCharacterMove> moves) {
    // Without moves, the count below would never reach zero and the dialog would wait forever.
    if (moves.empty()) co_return;
    co_await WaitFor([&](Callback<void()> done) {
        // The moves run at the same time, and the last to finish calls done. The copies of this
        // callback share one counter through the shared_ptr: with three moves it goes 2, 1, 0.
        const auto count = Unguarded([done, left = std::make_shared<size_t>(moves.size())] {
            if (--*left == 0) done();
        });
        for (const DialogCharacterMove& move : moves) mMain->m_AvatarList->CharacterMoveAction(move, count);
    });
}

Task<> UIDialogWindow::ChangeBackground(DialogBackgroundSetting setting) {
    co_await WaitFor([&](auto done) {
        // The last callback hides the text while the screen is black, so the old line is gone when
        // the new picture appears. StartDialog or ShowDialogOptions shows the component again.
        mBackground.SetBackground(mAssetLoadKit, setting.BackgroundImage, setting.AppearType, done,
                                  Guard(mMain->m_DialogComponent, &common::UI_DialogComponent::HideDialog));
    });
}

void UIDialogWindow::ShowIllustration(const std::string& url) {
    mMain->m_Illustration->SetVisible(!url.empty());
    mMain->m_Illustration->SetUrl(url);
}

GATHERED(TextTypes& types) {
    types.AddRecord<DialogConfigAsset>("DialogConfigAsset");
    types.AddRecord<CharacterConfigListAsset>("CharacterConfigListAsset");
    types.AddRecord<CharacterAssetsConfig>("CharacterAssetsConfig");
}

WINDOW(UIDialogWindow, .layer = UILayerOrder::TUTORIAL)
