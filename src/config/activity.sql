CREATE TABLE activity_info_raw (
    id INT PRIMARY KEY,
    type INT,
    condition INT,
    begin_time TEXT,
    close_time TEXT,
    end_time TEXT,
    during INT,
    state INT,
    sub_type INT
);

CREATE TABLE activity_points_speical_action_divers_raw (
    id INT PRIMARY KEY,
    rarity INT,
    star INT,
    point INT
);

CREATE TABLE activity_points_gacha_raw (
    id INT PRIMARY KEY,
    point INT
);

CREATE TABLE activity_points_ship_train_raw (
    id INT PRIMARY KEY,
    point_level_upgrade INT,
    point_rank_upgrade INT
);

CREATE TABLE activity_points_crew_upgrade_raw (
    id INT PRIMARY KEY,
    level INT,
    star INT,
    point INT
);

CREATE TABLE activity_points_daily_get_points_limit_raw (
    id INT PRIMARY KEY,
    daily_get_points_limit INT
);

CREATE TABLE activity_points_reward_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    need_points INT,
    reward_item INT,
    reward_item_num INT,
    reward_item_in_temp_bag INT,
    reward_item_in_temp_bag_num INT
);

CREATE TABLE activity_points_nation_month_raw (
    id INT PRIMARY KEY,
    cfg_type INT,
    param_list INT_LIST
);

CREATE TABLE activity_nation_month_raw (
    id INT PRIMARY KEY,
    nation INT
);

CREATE TABLE activity_nation_war_raw (
    id INT PRIMARY KEY,
    nation_list INT_LIST
);

CREATE TABLE activity_crew_generation_raw (
    id INT PRIMARY KEY,
    tag_id INT,
    type INT,
    param INT,
    value INT
);

CREATE TABLE activity_fusion_info_raw (
    id INT PRIMARY KEY,
    activity_id INT
);

CREATE TABLE activity_super_raid_raw (
    id INT PRIMARY KEY,
    type INT,
    rate INT
);

CREATE TABLE activity_super_raid_special_action_raw (
    id INT PRIMARY KEY,
    special_action_id INT
);

CREATE TABLE activity_color_gacha_raw (
    id INT PRIMARY KEY,
    relate_item_id INT,
    gacha_id INT
);

CREATE TABLE activity_limit_time_special_action_raw (
    id INT PRIMARY KEY,
    relate_special_action_id INT
);

CREATE TABLE activity_bundle_combo_extra_reward_raw (
    id INT PRIMARY KEY,
    need_num INT,
    reward TEXT,
    is_trigger INT
);

CREATE TABLE activity_gold_gacha_raw (
    id INT PRIMARY KEY,
    relate_item_id INT,
    gacha_id INT
);

CREATE TABLE activity_gold_card_raw (
    id INT PRIMARY KEY,
    days INT,
    get_item_now INT,
    get_item_now_count INT,
    get_item_eday INT,
    get_item_eday_count INT,
    iap INT
);
