// A story dialog's portraits. The speaker is highlighted.
#pragma once

#include <array>
#include <map>
#include <memory>

#include "ui/common/UI_DialogAvatarList_Layout.h"
#include "ui/story/dialog_config.h"

// This header passes the kit by reference, so the declaration is enough and including the kit's
// own header isn't needed.
class AssetLoadKit;

// A character's portrait. Its functions also work while its figure is loading, or if there is none.
class DialogAvatar : public Tracked {
public:
    static constexpr float FADE_DISTANCE = 50;

    DialogAvatar(ui::Component& parent, const CharacterConfig& character, AssetLoadKit& loader);
    ~DialogAvatar();

    bool Visible() const { return mVisible; }
    void SetSpeaker(bool isSpeaker);
    void FadeIn(ECharacterFadeInDirection direction, const Vector2& target, float time, Callback<void()> callback);
    void FadeOut(ECharacterFadeInDirection direction, float time, Callback<void()> callback, bool inverse);

    ECharacterPositionType CurrentPosition = ECharacterPositionType::Left;

private:
    void LoadFigure(const CharacterAssetsConfig* art);
    void Slide(float toX, float toAlpha, float time, Callback<void()> callback);
    void Draw();

    Ref<ui::Component> mParent, mFigure;
    Vector2 mXY{0, 0};  // position of the feet
    // Starts opaque while mVisible starts false, so the alpha alone doesn't tell whether the
    // portrait is shown. Ask Visible() for that.
    float mAlpha = 1;
    bool mIsSpeaker = false, mVisible = false;
};

namespace common {

class UI_DialogAvatarList : public UI_DialogAvatarList_Layout {
public:
    static constexpr float OVERLAP_OFFSET = 100;  // horizontal offset of each further portrait at the same position

    void InitAvatarList(const std::vector<int>& characterIdList, const CharacterConfigListAsset& characterConfigs,
                        AssetLoadKit& loader);
    void SetSpeaker(int characterId);
    void CharacterMoveAction(const DialogCharacterMove& moveConfig, Callback<void()> callback);
    void Clear();

private:
    DialogAvatar* FindAvatar(int characterId) const;
    // Uses the enum value as an index: Left is 0, Mid 1 and Right 2. A new position therefore
    // needs a larger mCharacterCounts, or at() throws. Returns a reference so that a caller can
    // change the count in place.
    int& CountAt(ECharacterPositionType position) { return mCharacterCounts.at(static_cast<size_t>(position)); }
    Vector2 StagePosition(ECharacterPositionType position);
    void FadeIn(const DialogCharacterMove& move, Callback<void()> callback);
    void FadeOut(const DialogCharacterMove& move, Callback<void()> callback);

    // Owns the portraits by character id. FindAvatar and mCurrentSpeaker just refer to them, so
    // erasing an entry destroys the portrait behind those references.
    std::map<int, std::unique_ptr<DialogAvatar>> mDialogAvatars;
    // The braces set the counts to zero; without them, the array would start with indeterminate
    // values.
    std::array<int, 3> mCharacterCounts{};
    Ref<DialogAvatar> mCurrentSpeaker;
};

}  // namespace common
