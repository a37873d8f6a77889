/*
 * Reads a "transition" element into an animation of the component. ReadTransition sets the delay
 * and automatic playing, then turns each child element into a step with ReadStep. Steps look up
 * their targets by name, so the component's children and groups must have been added before.
 */
#include "engine/ui/xml/transition_reader.h"

#include "engine/ui/component.h"
#include "engine/ui/controller.h"
#include "engine/ui/group.h"
#include "engine/ui/transition.h"

namespace ui {

namespace {

// Reads a page change such as <page of="Card" c1="2"/>, where c1 is a controller of the child "Card".
void ReadPage(TransitionStep& step, const XmlNode& node) {
    // Null if the target isn't a component, and then no page is set. If several attributes name
    // controllers, the last one counts.
    const auto* target = dynamic_cast<Component*>(static_cast<Object*>(step.target));
    for (const XmlAttribute& attribute : node.attributes())
        if (const Controller* controller = target ? target->GetController(attribute.name()) : nullptr) {
            step.name = controller->Name();
            step.page = PageOf(*controller, attribute.value());
        }
}

TransitionStep ReadStep(const XmlNode& node, Component& component, const Package& package) {
    TransitionStep step;
    std::string kind = node.name();
    // The tag becomes an enum name, so "fade" is looked up as "Fade". An unknown tag falls back to
    // Fade.
    kind[0] = static_cast<char>(std::toupper(kind[0]));
    step.kind = EnumValue<StepKind>(kind).value_or(StepKind::Fade);
    const std::string of = node.attribute("of").value();
    // Without "of", the step acts on the component itself. A child takes precedence over a group
    // of the same name.
    step.target = of.empty() ? &component : component.GetChild(of);
    if (!step.target) step.target = component.GetChildGroup(of);
    step.at = node.attribute("at").as_float();
    step.time = node.attribute("time").as_float();
    // A fade that gives only "from" therefore ends at 1.
    const bool isFull = step.kind == StepKind::Fade || step.kind == StepKind::Scale;
    // Default of "from" and "to": the value that changes nothing.
    const Vector2 rest = isFull ? Vector2{1, 1} : Vector2{0, 0};
    step.from = ReadVector(node.attribute("from"), rest);
    step.to = ReadVector(node.attribute("to"), rest);
    step.ease = ReadEase(node.attribute("ease"));
    step.name =
        step.kind == StepKind::Sound ? ReadUrl(node.attribute("name"), package) : node.attribute("name").value();
    if (step.kind == StepKind::Page) ReadPage(step, node);
    return step;
}

}  // namespace

void ReadTransition(const XmlNode& node, Component& component, const Package& package) {
    Transition* transition = component.AddTransition(node.attribute("name").value());
    transition->startDelay = node.attribute("delay").as_float();
    const XmlAttribute plays = node.attribute("auto");
    // "loop" repeats forever, and otherwise the boolean becomes a count of 1 or 0.
    transition->autoPlayTimes = std::string_view(plays.value()) == "loop" ? Transition::kForever : plays.as_bool();
    for (const XmlNode& step : node.children()) transition->AddStep(ReadStep(step, component, package));
}

}  // namespace ui
