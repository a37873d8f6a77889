#include "battle/presentation/hint_effects.h"

#include "engine/asset_types.h"
#include "engine/text_scene.h"

using HintEffects = TextScene;

TEST_F(HintEffects, ATargetMarkFollowsItsShipAndShowsTheEffectiveness) {
    AddAssetTypes();
    SceneObject& ship = Make(R"(object "Ship" { position = (1, 0, 2) })");
    SceneObject& mark = Make(R"(object "Mark" { TargetHintEffect { } })");
    auto& hint = *mark.GetComponent<TargetHintEffect>();

    hint.SetTargetTrans(&ship);
    EXPECT_AT(mark.Position(), 1, 0, 2);
    ship.SetPosition({1, 0, 5});
    Step(0.1);
    EXPECT_AT(mark.Position(), 1, 0, 5);
    hint.SetTargetTrans(nullptr);
    ship.SetPosition({1, 0, 9});
    Step(0.1);
    EXPECT_AT(mark.Position(), 1, 0, 5);

    for (Ref<SceneObject>* look : {&hint.NormalObj, &hint.EffectiveObj, &hint.WeakObj})
        *look = &Make(R"(object "Look" { })");
    hint.SetEffectType(AttackEffectiveType::Weak);
    hint.SetEffectType(AttackEffectiveType::Effective);
    EXPECT_TRUE(hint.EffectiveObj->IsActive());
    EXPECT_FALSE(hint.NormalObj->IsActive() || hint.WeakObj->IsActive());
}
