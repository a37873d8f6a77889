/*
 * Plays a pooled effect at each touch. OnTouchBegin takes an effect, places it on the top layer
 * and plays it; the end of the animation hands it back to the pool.
 */
#include "ui/common/notices/top_finger_click_effect.h"

#include "engine/ui/touches.h"
#include "engine/ui/transition.h"
#include "ui/common/UI_TapEffect.h"
#include "ui/framework/tween_manager_interface.h"
#include "ui/framework/ui_layers.h"

void UITopFingerClickEffect::Initialize() {
    ui::Touches::Instance().onBegin.Add(this, &UITopFingerClickEffect::OnTouchBegin);
}

void UITopFingerClickEffect::OnTouchBegin(ui::EventContext& context) {
    if (TweenManagerInterface::IsGlobalPaused()) return;
    ui::Component* layer = UILayerManager::Instance().GetLayer(UILayerOrder::TOP_FINGER_EFFECT);
    auto* effect = static_cast<common::UI_TapEffect*>(mEffectPool.Take(std::string(common::UI_TapEffect::kUrl)));
    if (!effect) return;  // the UI package is not loaded during a restart
    // Otherwise the effect could catch taps meant for the windows below it.
    effect->SetTouchable(false);
    effect->SetVisible(true);
    // Centres the effect: at size 100 by 100, a touch at (300, 200) puts it at (250, 150).
    effect->SetPosition(layer->StageToLocal(context.position) - effect->Size() * 0.5f);
    layer->AddChild(effect);
    effect->m_TapMg->ignoresPause = true;  // otherwise a tap on the pause button would freeze the effect
    // The Ref becomes null if the effect is destroyed while it plays.
    effect->m_TapMg->Play(Guard(this, [this, effect = Ref<ui::Object>(effect)] {
        if (!effect) return;
        effect->SetVisible(false);
        effect->Parent()->RemoveChild(effect);
        mEffectPool.Return(effect);
    }));
}
