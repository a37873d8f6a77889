/*
 * Keeps one component per layer under the stage's root, named after its enum value, and finds it
 * again by that name, so Init must run before windows are put into layers.
 */
#include "ui/framework/ui_layers.h"

#include "engine/ui/stage.h"

void UILayerManager::Init() {
    ui::Component& root = ui::Stage::Instance().Root();
    for (const auto& [name, order] : NamesOf(UILayerOrder())) {
        // Skipping existing layers lets Init run again without adding duplicates.
        if (root.GetChild(name)) continue;
        auto* layer = ui::Make<ui::Component>();
        layer->SetName(name);
        layer->SetSize(root.Size());
        root.AddChild(layer);
        layer->AddRelation(&root, ui::Relation::Size);
    }
}

ui::Component* UILayerManager::GetLayer(UILayerOrder order) const {
    return dynamic_cast<ui::Component*>(ui::Stage::Instance().Root().GetChild(EnumName(order)));
}

void UILayerManager::SetLayerVisible(UILayerOrder order, bool visible) {
    if (ui::Component* layer = GetLayer(order)) layer->SetVisible(visible);
}
