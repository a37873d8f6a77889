/*
 * Shows the characters of a dialog as portraits that slide, fade and dim. The list maps character
 * ids to portraits, picks their places on the stage and tracks the speaker; each portrait loads
 * its figure asynchronously and animates itself. Position, alpha, visibility and speaker state
 * live in the portrait's fields, so moves may begin before the figure has loaded and are drawn
 * once it arrives. Each move reports its end through a callback, which lets a change of place run
 * as a fade-out followed by a fade-in.
 */
#include "ui/story/dialog_avatars.h"

#include "engine/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/packages.h"
#include "engine/ui/transition.h"
#include "framework/assets/asset_load_kit.h"
#include "framework/device/notch_screen_ui_adaptor.h"

namespace {

// With the common display gamma of about 2.2, 0.73 to that power is about 0.5.
constexpr float kHalfTheLight = 0.73f;  // colour factor that halves the brightness; colour values are not linear

// Left gives a negative offset and right a positive one. With another direction the offset is 0,
// so the portrait fades without sliding.
float FadeOffset(ECharacterFadeInDirection direction) {
    if (direction == ECharacterFadeInDirection::Left) return -DialogAvatar::FADE_DISTANCE;
    return direction == ECharacterFadeInDirection::Right ? DialogAvatar::FADE_DISTANCE : 0;
}

// Descends into nested components and colours just the leaves, so a container's tint isn't applied
// on top of that of its parts.
void TintFigure(ui::Component& figure, const Color& color) {
    for (ui::Object* part : figure.Children())
        if (auto* limb = dynamic_cast<ui::Component*>(part)) TintFigure(*limb, color);
        else part->SetColor(color);
}

std::string PackageOfFigure(const std::string& url) {
    const size_t start = std::min(url.size(), std::string_view("ui://").size());
    return url.substr(start, url.find('/', start) - start);
}

}  // namespace

// --- One portrait

DialogAvatar::DialogAvatar(ui::Component& parent, const CharacterConfig& character, AssetLoadKit& loader)
    : mParent(&parent) {
    loader.LoadAsync<CharacterAssetsConfig>(character.CharacterConfigAssetPath(),
                                            Guard(this, &DialogAvatar::LoadFigure));
}

DialogAvatar::~DialogAvatar() {
    if (mFigure) mFigure->Dispose();
}

void DialogAvatar::LoadFigure(const CharacterAssetsConfig* art) {
    if (!art) return;
    // Copies the art into the closure, because the figure is created later, when its package has
    // loaded, and the pointer may not last until then.
    const auto show = [this, art = *art] {
        if (mParent) mFigure = ui::CreateAs<ui::Component>(art.SkeletonData);
        if (!mFigure) return;
        mFigure->SetPivot(0.5f, 1, true);
        mFigure->SetScale(art.SkeletonScale / art.kScaleAsDrawn);
        mParent->AddChildAt(mFigure, 0);
        if (ui::Transition* idle = mFigure->GetTransition(art.DefaultAnim)) idle->Play(ui::Transition::kForever, 0);
        // Applies the tint, position, alpha and visibility recorded while there was no figure to
        // draw.
        SetSpeaker(mIsSpeaker);
    };
    ui::Packages::Instance().loader(PackageOfFigure(art->SkeletonData), Guard(this, show));
}

void DialogAvatar::SetSpeaker(bool isSpeaker) {
    // Stored before the check, so that LoadFigure() can apply it later.
    mIsSpeaker = isSpeaker;
    if (!mFigure) return;
    const float light = isSpeaker ? 1 : kHalfTheLight;
    TintFigure(*mFigure, {light, light, light, 1});
    if (isSpeaker) mParent->AddChild(mFigure);
    Draw();
}

void DialogAvatar::Draw() {
    if (!mFigure) return;
    mFigure->SetPosition(mXY);
    mFigure->SetAlpha(mAlpha);
    mFigure->SetVisible(mVisible);
}

// A portrait already on stage stays where it is and reports back at once. Otherwise it starts
// beside the target, transparent, and slides in: from the left with a target x of 500, it starts
// at 500 - FADE_DISTANCE.
void DialogAvatar::FadeIn(ECharacterFadeInDirection direction, const Vector2& target, float time,
                          Callback<void()> callback) {
    if (mVisible) return callback();
    mVisible = true;
    mXY = {target.x + FadeOffset(direction), target.y};
    mAlpha = 0;
    Slide(target.x, 1, time, std::move(callback));
}

// With inverse set the offset changes sign, so a portrait with direction Left leaves to the right
// and one with Right leaves to the left.
void DialogAvatar::FadeOut(ECharacterFadeInDirection direction, float time, Callback<void()> callback, bool inverse) {
    if (!mVisible) return callback();
    Slide(mXY.x + FadeOffset(direction) * (inverse ? -1 : 1), 0, time, Guard(this, [this, callback] {
              // Cleared before the callback, because a following FadeIn() would return early if
              // the portrait still counted as visible.
              mVisible = false;
              Draw();
              callback();
          }));
}

// Packs x and alpha into one vector, so that a single tween drives both and they finish together.
void DialogAvatar::Slide(float toX, float toAlpha, float time, Callback<void()> callback) {
    const Vector2 from{mXY.x, mAlpha}, to{toX, toAlpha};
    Tween& tween = TweenValue(from, to, time, Guard(this, [this](Vector2 now) {
                                  mXY.x = now.x;
                                  mAlpha = now.y;
                                  Draw();
                              }));
    tween.OnComplete(Guard(this, [callback] { callback(); }));
    // Shows the starting state now instead of at the tween's first step.
    Draw();
    // Such a short move is finished on the spot, so the callback may run before Slide() returns.
    if (time <= 0.01f) tween.Complete();
}

// --- All portraits

namespace common {

// Ids without a config are skipped, and a character who already has a portrait keeps it.
void UI_DialogAvatarList::InitAvatarList(const std::vector<int>& characterIdList,
                                         const CharacterConfigListAsset& characterConfigs, AssetLoadKit& loader) {
    for (const int id : characterIdList)
        if (characterConfigs.CharacterDictionary.contains(id) && !FindAvatar(id))
            mDialogAvatars[id] =
                std::make_unique<DialogAvatar>(*this, characterConfigs.CharacterDictionary.at(id), loader);
}

void UI_DialogAvatarList::Clear() {
    mDialogAvatars.clear();
    // Reset together with the portraits; otherwise the next ones would be shifted as if the old
    // ones still stood there.
    mCharacterCounts = {};
}

DialogAvatar* UI_DialogAvatarList::FindAvatar(int characterId) const {
    const auto found = mDialogAvatars.find(characterId);
    return found == mDialogAvatars.end() ? nullptr : found->second.get();
}

void UI_DialogAvatarList::SetSpeaker(int characterId) {
    DialogAvatar* speaker = FindAvatar(characterId);
    // An unknown or absent character changes nothing, so the previous speaker stays lit.
    if (!speaker || !speaker->Visible()) return;
    for (const auto& [id, avatar] : mDialogAvatars) avatar->SetSpeaker(id == characterId);
    mCurrentSpeaker = speaker;
}

// Shifts a newcomer by the number of portraits already counted there: the first gets no shift, the
// second one OVERLAP_OFFSET, the third two. The safe-area offset moves the left and right places
// inwards and leaves the middle alone.
Vector2 UI_DialogAvatarList::StagePosition(ECharacterPositionType position) {
    const Vector2 overlap{OVERLAP_OFFSET * CountAt(position), 0};
    const Vector2 notch{NotchScreenUIAdaptor::Instance().UISafeAreaLeftOffset(), 0};
    if (position == ECharacterPositionType::Left) return m_Left->Position() + overlap + notch;
    if (position == ECharacterPositionType::Right) return m_Right->Position() + overlap - notch;
    return m_Mid->Position() + overlap;
}

// An absent character can only appear; other moves for it end at once. A present one fades out,
// and unless the move is a disappearance it then fades in at the new place. The callback runs in
// each case, so the dialog isn't left waiting.
void UI_DialogAvatarList::CharacterMoveAction(const DialogCharacterMove& move, Callback<void()> callback) {
    const DialogAvatar* avatar = FindAvatar(move.ActionCharacterId);
    if (!avatar) return callback();
    if (!avatar->Visible()) return move.MoveType == EMoveType::CharacterAppear ? FadeIn(move, callback) : callback();
    if (move.MoveType == EMoveType::CharacterDisappear) return FadeOut(move, callback);
    FadeOut(move, Guard(this, [this, move, callback] { FadeIn(move, callback); }));
}

void UI_DialogAvatarList::FadeIn(const DialogCharacterMove& move, Callback<void()> callback) {
    const Ref<DialogAvatar> avatar = FindAvatar(move.ActionCharacterId);
    // Computed before the count goes up, or the newcomer would be shifted by its own presence.
    const Vector2 place = StagePosition(move.AppearPosition);
    ++CountAt(move.AppearPosition);
    avatar->CurrentPosition = move.AppearPosition;
    avatar->FadeIn(move.FadeInDirection, place, move.FadeTime, std::move(callback));
    // The portrait is checked again because a very short fade can run the callback immediately,
    // and that may have cleared the list.
    if (avatar && !mCurrentSpeaker) SetSpeaker(move.ActionCharacterId);
}

void UI_DialogAvatarList::FadeOut(const DialogCharacterMove& move, Callback<void()> callback) {
    DialogAvatar* avatar = FindAvatar(move.ActionCharacterId);
    int& count = CountAt(avatar->CurrentPosition);
    // Lowered when the fade begins, so a portrait that returns to the same side doesn't count
    // itself: with two on the left, one leaves a count of 1 and comes back with one shift.
    count = std::max(count - 1, 0);
    const auto onGone = Guard(avatar, [this, avatar, callback] {
        avatar->SetSpeaker(false);
        // Happens before the callback, so when a speaker merely changes place, the FadeIn() that
        // follows finds no speaker and lights it again.
        if (mCurrentSpeaker == avatar) mCurrentSpeaker = nullptr;
        callback();
    });
    avatar->FadeOut(move.FadeInDirection, move.FadeTime, onGone, true);
}

}  // namespace common
