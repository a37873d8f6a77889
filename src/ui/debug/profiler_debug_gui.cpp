/*
 * Builds a grid of buttons from DisplayItems when the component is enabled and disposes of the
 * whole grid when it is disabled. A press flips the objects of one item and then raises OnClick
 * with that item's name.
 */
#include "ui/debug/profiler_debug_gui.h"

#include "base/gathered.h"
#include "engine/scene/prefab.h"
#include "engine/ui/graph.h"
#include "engine/ui/stage.h"
#include "engine/ui/text.h"

namespace {

constexpr int kButtonsInColumn = 5;
constexpr Rect kFirstButton{300, 10, 240, 120};
constexpr Vector2 kNextButton{250, 130};

}  // namespace

// Flips each object by its own state, so a group with mixed states swaps rather than becoming
// uniform. Null entries are skipped.
void ProfilerDebugDisplayItem::Click() const {
    for (SceneObject* object : GameObjectArray)
        if (object) object->SetActive(!object->IsActiveSelf());
}

void ProfilerDebugGUI::OnEnable() {
    mButtons = ui::Make<ui::Component>();
    for (int i = 0; i < static_cast<int>(DisplayItems.size()); ++i) AddButton(i);
    ui::Stage::Instance().Root().AddChild(mButtons);
}

void ProfilerDebugGUI::OnDisable() {
    if (mButtons) mButtons->Dispose();
}

void ProfilerDebugGUI::AddButton(int index) {
    auto* button = ui::Make<ui::Component>();
    // Fills a column from top to bottom before starting the next. Index 7 gives column 7 / 5 = 1
    // and row 7 % 5 = 2, so x = 300 + 250 = 550 and y = 10 + 260 = 270.
    button->SetPosition(kFirstButton.x + kNextButton.x * static_cast<float>(index / kButtonsInColumn),
                        kFirstButton.y + kNextButton.y * static_cast<float>(index % kButtonsInColumn));
    button->SetSize(kFirstButton.width, kFirstButton.height);
    button->SetCatchesTouches(true);
    auto* ground = ui::Make<ui::Graph>();
    ground->SetShape(ui::Shape::Rect, {0.1f, 0.1f, 0.1f, 0.8f});
    ground->SetSize(button->Size());
    button->AddChild(ground);
    auto* title = ui::Make<ui::Text>();
    title->SetText(DisplayItems[index].Name);
    title->SetPosition(10, 10);
    button->AddChild(title);
    // Captures the index and looks the item up at each press, so DisplayItems must not shrink
    // while the buttons exist.
    button->onClick.Add(this, [this, index] {
        DisplayItems[index].Click();
        OnClick.Raise(DisplayItems[index].Name);
    });
    mButtons->AddChild(button);
}

GATHERED(TextTypes& types) { types.AddComponent<ProfilerDebugGUI>("ProfilerDebugGUI"); }
