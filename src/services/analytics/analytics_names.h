// Names of events, their fields, and the properties of player profiles, as they are sent.
#pragma once

#include "base/names.h"

// Supplies the names under which analytics data goes out, so renaming an enumerator also renames
// what receivers of the data see, and the mixed spelling has to stay as it is. Order matters in
// EProperty: CountByGrade in analytics_profile.cpp adds 0 to 5 to the number of a first property.
// EquipmentS1 to EquipmentS6, CommonShip to MysticShip and Star1Ship to Star6Ship must therefore
// each stay an unbroken run from the lowest grade to the highest. A property inserted after
// CommonShip, for example, would receive the count of rarity 2.
ENUM(EEvent, account_login_client, account_reconnect_client, account_logout_client, account_disconnect_client,
     device_info, device_first_add, guide_start_client, guide_complete_client, guide_battle_start_client,
     guide_battle_complete_client, recharge_recharge_client, error_client, items_change_client, wifi_warning_client,
     recharge_channel_start_client, recharge_channel_end_client, recharge_validate_start_client,
     recharge_validate_end_client, full_download_complete_client, partial_download_start_client,
     partial_download_end_client, login_check_start_client, login_check_end_client, force_update_client,
     hot_update_cfg_start_client, hot_update_cfg_end_client, hot_update_download_start_client,
     hot_update_download_end_client, server_list_start_client, server_list_end_client, account_login_end_client,
     third_party_login_start_client, third_party_login_end_client, server_login_start_client, server_login_end_client,
     received_email, connect_login_server_start_client, connect_login_server_end_client, version_check_start_client,
     version_check_end_client, player_auth_login_start_client, player_auth_login_end_client, connect_lobby_start_client,
     connect_lobby_end_client, player_login_start_client, player_login_end_client, scene_load_progress_start_client,
     scene_load_progress_end_client, bind_account_client, unbind_account_client, ship_blessing_lvup_client,
     ship_blessing_skill_client, battlepass_point_add, error_events, gacha_shop_point_client)

// The meaning of str1 to str4 and p0 to p4 depends on the event.
ENUM(EField, app_ver, res_ver, ab_test_id, ab_test_case, unity_device_id, channel_type, device_type,
     graphic_device_name, graphic_device_version, graphic_memory_size, graphic_shader_level, system_language,
     device_soc, processor_count, processor_score, memory_size, screen_dpi, support_computer_shader, support_astc,
     is_tablet, is_simulator, guide_cfg_id, guide_step_index, guide_battle_step_index, guide_id, guide_cfg_name,
     purchase_type, recharge_entrance, recharge_price, google_purchase_token, server_order_id, download_channel,
     channel, client_zone_offset, player_lv, codename, ship_id, activity_id, str1, str2, str3, str4, p0, p1, p2, p3, p4,
     gacha_id)

ENUM(EProperty, latest_ram_size, ab_test_mask, EquipmentS1, EquipmentS2, EquipmentS3, EquipmentS4, EquipmentS5,
     EquipmentS6, CommonShip, UncommonShip, RareShip, EpicShip, LegendaryShip, MysticShip, NormalShipArchives,
     RareShipArchives, SpecialShipArchives, LegendaryShipArchives, Star1Ship, Star2Ship, Star3Ship, Star4Ship,
     Star5Ship, Star6Ship, email, is_bound_facebook, is_bound_google, is_bound_apple, AdId, TrackingEnabled,
     AdIdReqError, action_point, Star5_Skill_manual, Supply_assault, Supply_recon, Supply_firepower, Supply_special,
     AccountId, last_login, codename, bound_email, sandbox)
