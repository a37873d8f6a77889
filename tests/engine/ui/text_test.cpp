// Tests markup, keys of the text tables, and text input.
#include "engine/ui/text.h"

#include "engine/clipboard.h"
#include "engine/ui/combo_box.h"
#include "engine/ui/input.h"
#include "engine/ui/list.h"
#include "engine/ui/markup.h"
#include "engine/ui/rich_text.h"
#include "engine/ui/slider.h"
#include "engine/ui/texts.h"
#include "engine/ui/ui_test.h"

using TextTest = UiTest;

TEST_F(TextTest, MarkupIsParsedAndUnknownTagsStay) {
    // The replacement contains markup and its own tag again. The bold part must be applied, but
    // the inner [loc] has to stay as plain text, or the replacement would go on without end.
    ui::Texts::Instance().tags["loc"] =
        Unguarded([](const std::string& key) { return key + " [b]bold[/b] [loc]X[/loc]"; });
    std::string told;
    for (const TextRun& run :
         ui::ReadMarkup("a[color=#ff0000]b[size=50]c[/size][/color] [x] [/b] 1<2 [loc]K[/loc][url=u1]go[/url]", {})) {
        // Writes each run in brackets, followed by its styles and its link. The link has no space
        // before it, so "go" with the link u1 becomes (gou1).
        told += "(" + run.text;
        if (run.style.color.g == 0) told += " red";
        if (run.style.size == 50) told += " large";
        if (run.style.bold) told += " bold";
        told += run.style.link + ")";
    }
    EXPECT_EQ(told, "(a)(b red)(c red large)( [x] [/b] 1<2 )(K )(bold bold)( [loc]X[/loc])(gou1)");
}

TEST_F(TextTest, OnlyLinksOfRichTextsTakeTouches) {
    auto* text = ui::Make<ui::RichText>();
    text->SetText("read [url=http://x]this[/url]");
    stage.Root().AddChild(text);
    std::string link;
    text->onLinkClick.Add(&stage, [&](ui::EventContext& context) { link = std::any_cast<std::string>(context.data); });
    // A touch on the plain words finds nothing and would reach whatever lies behind the text.
    EXPECT_EQ(stage.Root().HitTest({3, 10}), nullptr);
    // The link is the last word, so a point 5 units before the right edge lies on it.
    Tap({text->Width() - 5, text->Height() / 2});
    EXPECT_EQ(link, "http://x");
}

TEST_F(TextTest, TextKeysAreTranslatedAgainAfterALanguageChange) {
    std::string language = "en";
    // Captures the language by reference, so assigning a new one below changes the result of later
    // calls without installing the function again.
    ui::Texts::Instance().localize = Unguarded([&](const std::string& key) { return language + ":" + key; });
    AddPackage(
        "<component name='Box' size='9,9'><text name='ok' text='LOC_OK'/><text name='set' text='LOC_B'/></component>");
    auto* box = Show("Box");
    EXPECT_EQ(box->GetChild("ok")->GetText(), "en:LOC_OK");
    // A text set by code replaces the key, so the language change must leave this one alone.
    box->GetChild("set")->SetText("by code");
    language = "de";
    ui::Texts::Instance().onLanguageChanged.Raise();
    EXPECT_EQ(box->GetChild("ok")->GetText(), "de:LOC_OK");
    EXPECT_EQ(box->GetChild("set")->GetText(), "by code");
}

// Each pixel of a glyph's image must match one pixel on the screen.
TEST_F(TextTest, LettersAreRenderedAtTheirSizeOnTheScreen) {
    auto* box = ui::Make<ui::Component>();
    auto* text = ui::Make<ui::Text>();
    text->SetText("8");
    box->AddChild(text);
    stage.Root().AddChild(box);
    // Returns to 1 at the end to show that the glyph made for the doubled size is not kept for the
    // small one.
    for (const float scale : {1.0f, 2.0f, 1.0f}) {
        box->SetScale(scale);
        const DrawList& list = stage.Draw();
        ASSERT_EQ(list.vertices.size(), 4u);
        const DrawVertex &first = list.vertices[0], &last = list.vertices[2];
        // The uv coordinates are shares of the image, so their difference times the image height
        // gives the pixels that the glyph takes there.
        const float pixels = (last.uv.y - first.uv.y) * static_cast<float>(list.batches[0].image->Height());
        EXPECT_NEAR(last.position.y - first.position.y, pixels, 0.01f) << scale;
    }
}

TEST_F(TextTest, LongTextsAreClippedWithDots) {
    auto* name = ui::Make<ui::Text>();
    name->SetClippedText("ab三四五");
    EXPECT_EQ(name->GetText(), "ab三四五");
    // The limit is read from the object's custom data. Without it the text above stayed whole, and
    // "abcd" uses the limit of 4 exactly and is not clipped either.
    name->customData["clip"] = "4";
    name->SetClippedText("ab三四五");
    EXPECT_EQ(name->GetText(), "ab...");
    name->SetClippedText("abcd");
    EXPECT_EQ(name->GetText(), "abcd");
}

TEST_F(TextTest, ThePlayerCanTypeIntoAnInput) {
    AddPackage(
        "<component name='Form' size='500,100'><input name='in' size='200,40' max='6' prompt='Name'/></component>");
    auto* input = Child<ui::Input>(Show("Form"), "in");
    std::string heard;
    input->onChanged.Add(&stage, [&] { heard += input->GetText() + ","; });
    input->onSubmit.Add(&stage, [&] { heard += "submit,"; });
    input->onFocusLost.Add(&stage, [&] { heard += "lost"; });
    stage.Type("nobody listens");
    Tap(input);
    stage.Type("aé");
    // Puts the caret between a and é, where the following input goes in. Backspace then removes
    // the character before the caret and brings back "aé".
    stage.Press(ui::Key::Left);
    stage.Type("船");
    stage.Press(ui::Key::Backspace);
    // The limit counts characters and not bytes: two are there already, so four more fit, and
    // "a1234é" has 6 characters although é takes two bytes in UTF-8.
    stage.Type("12345\n");  // limited by the maximum length
    stage.Press(ui::Key::Enter);
    // Text set by code raises no onChanged, so "code" is missing from what is heard.
    input->SetText("code");
    Tap({400, 80});
    EXPECT_EQ(heard, "aé,a船é,aé,a1234é,submit,lost");
    EXPECT_FALSE(input->HasFocus());
}

TEST_F(TextTest, AnInputAcceptsComposedAndPastedText) {
    AddPackage("<component name='Form' size='600,100'><input name='in' size='300,50' max='5'/></component>");
    auto* input = Child<ui::Input>(Show("Form"), "in");
    int submits = 0;
    input->onSubmit.Add(&stage, [&] { ++submits; });
    Tap(input);
    stage.Type("ab");
    stage.Press(ui::Key::Left);
    const float caret = input->CaretOnStage().x;
    // The letters being composed are shown at the caret but are not part of the text yet: the
    // layout has 2 + 5 = 7 places while GetText still gives "ab".
    input->Compose("chuan");
    stage.Press(ui::Key::Backspace);  // handled by the input method
    stage.Press(ui::Key::Enter);
    EXPECT_EQ(input->GetText(), "ab");
    EXPECT_EQ(input->Layout().places.size(), 7u);
    EXPECT_GT(input->CaretOnStage().x, caret);
    // The finished character takes the place of the five letters, which leaves three places.
    stage.Type("船");
    EXPECT_EQ(input->Layout().places.size(), 3u);
    EXPECT_EQ(submits, 0);

    // Nothing is selected, so the whole text is cut. Pasting it twice would give six characters,
    // and the last one is dropped at the limit of 5.
    stage.Press(ui::Key::Cut);
    EXPECT_EQ(input->GetText(), "");
    stage.Press(ui::Key::Paste);
    stage.Press(ui::Key::Paste);
    EXPECT_EQ(input->GetText(), "a船ba船");
    // A password must not be copied, so the clipboard still holds what was cut before.
    input->isPassword = true;
    stage.Press(ui::Key::Copy);
    EXPECT_EQ(Clipboard::Instance().Text(), "a船b");
}

TEST_F(TextTest, SlidersAndComboBoxesReportChangesByThePlayer) {
    AddPackage(R"(
        <component name='Slider' size='200,20' kind='slider'>
            <graph name='bar' xy='0,0' size='200,20'/> <graph name='grip' size='20,20'/>
        </component>
        <component name='Choice' size='200,50' kind='button'><text name='title' xy='0,0'/></component>
        <component name='Choices' size='200,300'><list name='list' item='Choice' size='200,300'/></component>
        <component name='Combo' size='200,50' kind='combo' drop-down='Choices'><text name='title' xy='0,0'/></component>)");
    auto* slider = Show<ui::Slider>("Slider");
    slider->SetMax(10);
    slider->wholeSteps = true;
    int changes = 0;
    slider->onChanged.Add(&stage, [&] {
        ++changes;
        if (slider->Value() > 5) slider->SetValue(5);  // a listener may correct the value
    });
    slider->SetValue(2);
    // A value of 2 out of 10 fills 40 of the 200 units, and the grip, 20 wide, is centred on that
    // end: 40 - 10 = 30.
    EXPECT_EQ(slider->GetChild("bar")->Width(), 40);
    EXPECT_EQ(slider->GetChild("grip")->X(), 30);
    // 62 of 200 units stand for 3.1, which becomes 3 because of the whole steps.
    Tap({62, 10});
    EXPECT_EQ(slider->Value(), 3);
    // The drag ends at 9 and the listener sets 5. That correction raises no further change, so tap
    // and drag together count as two.
    Drag({62, 10}, {180, 10}, 1);
    EXPECT_EQ(slider->Value(), 5);
    EXPECT_EQ(changes, 2);
    slider->Dispose();

    auto* combo = Show<ui::ComboBox>("Combo");
    combo->SetItems({"one", "two", "three"});
    combo->SetSelectedIndex(2);
    combo->onChanged.Add(&stage, [&] { ++changes; });
    Tap(combo);
    ASSERT_TRUE(combo->IsOpen());
    // The list opens below the box, which is 50 high, and 75 is the middle of its second row.
    Tap({100, 50 + 75});
    EXPECT_EQ(combo->GetText(), "two");
    EXPECT_FALSE(combo->IsOpen());
    Tap(combo);
    int tapsBeside = 0;
    ui::Touches::Instance().onClick.Add(&stage, [&] { ++tapsBeside; });
    Tap({1000, 1000});  // only closes the list
    EXPECT_FALSE(combo->IsOpen());
    EXPECT_EQ(tapsBeside, 0);
    Tap({1000, 1000});
    EXPECT_EQ(tapsBeside, 1);
    // Two changes came from the slider and one from choosing "two". Closing the list beside it
    // adds none.
    EXPECT_EQ(changes, 3);
}
