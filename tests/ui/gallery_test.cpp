// Draws the common controls side by side and saves them as ui_gallery.png in the build's folder, for visual checks.
#include <gtest/gtest.h>

#include "base/gathered.h"
#include "engine/draw/graphics_device.h"
#include "engine/ui/children.h"
#include "engine/ui/common_package.h"
#include "ui/common/UI_Panel.h"

TEST(Gallery, CommonComponentsAreDrawn) {
    // The packages have to be loaded before the first control is made, since controls are created
    // from them by name.
    RunGathered(ui::Packages::Instance());
    LoadCommonPackage();
    ui::Stage& stage = ui::Stage::Instance();
    auto* background = ui::Make<ui::Graph>();
    background->SetFrame({.top = {0.2f, 0.4f, 0.6f, 1}, .bottom = {0.02f, 0.05f, 0.1f, 1}});
    background->SetSize(1920, 1080);
    stage.Root().AddChild(background);

    auto* panel = common::UI_Panel::CreateInstance();
    panel->SetSize(1780, 980);
    panel->SetPosition(70, 50);
    panel->m_title->SetText("Shipyard");
    stage.Root().AddChild(panel);

    Vector2 place{60, 120};
    for (const std::string name :
         {"Button_Brass", "Button_Close", "Button_Common", "Button_Tab", "CheckBox", "ComboBox", "ComboBox_List",
          "LoadingLogo", "ProgressBar", "Slider", "InputBOX", "ScrollBar"}) {
        // The second round shows the other state: a selected button, or a bar at 80 instead of 30.
        for (const bool second : {false, true}) {
            auto* example = dynamic_cast<ui::Component*>(ui::Packages::Instance().Create("ui://Common/" + name));
            ASSERT_TRUE(example) << name;
            example->SetText(name);
            auto* button = dynamic_cast<ui::Button*>(example);
            auto* bar = dynamic_cast<ui::ProgressBar*>(example);
            // Leaves only the inner loop, so the next control follows.
            if (second && !button && !bar) break;  // it would look the same
            if (button) button->SetSelected(second);
            if (bar) bar->SetValue(second ? 80 : 30);
            // Lists start without rows, so a control that contains one gets four, the second of
            // them selected.
            if (auto* list = dynamic_cast<ui::List*>(example->GetChild("list"))) {
                list->renderer =
                    Unguarded([](int index, ui::Object& row) { row.SetText(fmt::format("Choice {}", index + 1)); });
                list->SetItemCount(4);
                list->SetSelectedIndex(1);
            }
            // Starts a new column when a control would reach below 950. At y = 900 one of height
            // 60 would end at 960, so it moves from x = 60 to x = 600, y = 120.
            if (place.y + example->Height() > 950) place = {place.x + 540, 120};
            example->SetPosition(place);
            panel->AddChild(example);
            place.y += example->Height() + 16;
        }
    }

    const auto device = GraphicsDevice::WithoutDisplay(1920, 1080);
    device->BeginFrame();
    device->Draw(stage.Draw());
    device->EndFrame();
    device->ReadFrame()->SavePng((Folders::Instance().readOnly.parent_path() / "ui_gallery.png").string());
    // Drawing has to combine neighbouring shapes to stay within this limit; one call for each
    // control would exceed it.
    EXPECT_LE(device->Counters().drawCalls, 10);
    // The stage and the packages are shared by the whole process, so they are removed for the
    // tests that follow.
    DestroySingletons();
}
