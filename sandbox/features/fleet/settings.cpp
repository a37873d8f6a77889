// The leader's settings: the fleet's name and tag, its texts, and the conditions for joining.
#include "config/language_raw.h"
#include "config/system_config.h"
#include "framework/text/name_rules.h"
#include "protocol/fleet/fleet_settings.pb.h"
#include "sandbox/books/books.h"
#include "sandbox/features/fleet/fleet.h"

namespace sandbox {
namespace {

void ChangeName(Player& player, const protocol::ChangeFleetNameReqMsg& request, protocol::ChangeFleetNameAckMsg&) {
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_setting);
    // Checked before Pay, so a refused name costs nothing.
    RefuseFleetName(player.world, request.name());
    Pay(player, {{SystemConfig::FleetChangeNameCostItemId, SystemConfig::FleetChangeNameCostItemCount}},
        protocol::IcsChangeFleetName);
    // Set only once Pay has returned, so the name never changes without the payment.
    fleet.info.set_name(request.name());
}

void ChangeTag(Player& player, const protocol::ChangeFleetTagReqMsg& request, protocol::ChangeFleetTagAckMsg&) {
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_setting);
    // As with the name, the rules come before the payment and the change after it.
    if (!Utils::IsValidFleetTag(request.tag())) Refuse(protocol::RcFleetName, "the tag breaks the rules");
    Pay(player, {{SystemConfig::FleetChangeTagCostItemId, SystemConfig::FleetChangeTagCostItemCount}},
        protocol::IcsFleetChangeTag);
    fleet.info.set_tag(request.tag());
}

// An empty text is accepted without asking the rules, so that a description or message can be
// removed.
bool IsFineText(const std::string& text) { return text.empty() || Utils::IsValidFleetDesc(text); }

void ChangeSettings(Player& player, const protocol::ChangeFleetSettingReqMsg& request,
                    protocol::ChangeFleetSettingAckMsg&) {
    // Every check comes before the first change, so a refused request leaves all settings as they
    // were.
    Fleet& fleet = OwnFleetOrRefuse(player, &fleet_authority_raw::can_setting);
    if (!IsFineText(request.desc()) || !IsFineText(request.msg())) Refuse(protocol::RcErr, "a text breaks the rules");
    // The setting is later replaced as a whole, so the request must contain all its fields; one
    // that is left out falls back to its default.
    const protocol::FleetSettingInfo& setting = request.setting();
    if (!language_raw::FindWithIndex(setting.lang())) Refuse(protocol::RcConfig, "there is no such language");
    // Both ends are allowed. WouldTake in strangers.cpp accepts a power equal to the limit.
    if (setting.power_limit() < 0 || setting.power_limit() > SystemConfig::FleetMaxPowerLimit)
        Refuse(protocol::RcErr, "nobody has a power of {}", setting.power_limit());
    *fleet.info.mutable_setting() = setting;
    // Both texts are overwritten on each request, so an empty one clears what was there.
    fleet.info.set_desc(request.desc());
    fleet.info.set_msg(request.msg());
}

GATHERED(Handlers& handlers) {
    handlers.Add(ChangeName);
    handlers.Add(ChangeTag);
    handlers.Add(ChangeSettings);
}

}  // namespace
}  // namespace sandbox
