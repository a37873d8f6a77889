CREATE TABLE tournament_accessory_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    special_action_id INT,
    limit_ship_nation INT_LIST,
    limit_ship_color INT_LIST,
    limit_ship_type INT_LIST,
    limit_ship_tag INT_LIST,
    limit_ship_rarity INT_LIST,
    limit_level INT,
    level INT,
    limit_desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_equip_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    special_action_id INT,
    limit_ship_nation INT_LIST,
    limit_ship_color INT_LIST,
    limit_ship_type INT_LIST,
    limit_ship_tag INT_LIST,
    limit_ship_rarity INT_LIST,
    level INT,
    limit_desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_lighting_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    special_action_id INT,
    limit_ship_nation INT_LIST,
    limit_ship_color INT_LIST,
    limit_ship_type INT_LIST,
    limit_ship_tag INT_LIST,
    limit_ship_rarity INT_LIST,
    level INT,
    limit_desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_raid_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_ships_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_ship_trainning_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    globle_rank_reward_id INT,
    group_player_limit INT,
    group_choose_player INT,
    claim_during INT
);

CREATE TABLE tournament_rookie_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    join_time_sec INT,
    group_player_limit INT,
    during INT,
    claim_during INT,
    group_rank_reward_id INT,
    points_reward INT
);

CREATE TABLE tournament_activity_time_raw (
    id INT PRIMARY KEY,
    activity_sec INT
);

CREATE TABLE tournament_group_info_raw (
    id INT PRIMARY KEY,
    group_info_id INT,
    player_lv_min INT,
    player_lv_max INT,
    during INT,
    group_rank_reward_id INT,
    points_reward INT
);

CREATE TABLE tournament_rank_reward_raw (
    id INT PRIMARY KEY,
    rank_reward_id INT,
    rank INT,
    reward TEXT
);

CREATE TABLE tournament_points_reward_raw (
    id INT PRIMARY KEY,
    points_reward_id INT,
    need_points INT,
    reward TEXT,
    reward_in_temp_bag TEXT
);

CREATE TABLE tournament_points_equipment_raw (
    id INT PRIMARY KEY,
    type INT,
    star INT,
    rarity INT,
    point INT
);

CREATE TABLE tournament_points_gain_ship_raw (
    id INT PRIMARY KEY,
    color INT_LIST,
    rarity INT,
    point INT
);

CREATE TABLE tournament_points_novice_raw (
    id INT PRIMARY KEY,
    type INT,
    raid_rank_id INT,
    campaign_id INT,
    hard INT,
    level INT,
    point INT,
    point_boss_level INT
);

CREATE TABLE tournament_points_raid_raw (
    id INT PRIMARY KEY,
    point INT
);

CREATE TABLE tournament_points_ship_train_raw (
    id INT PRIMARY KEY,
    star INT,
    point_level_upgrade INT,
    point_rank_upgrade INT,
    rarity INT,
    acend_star INT,
    point_acend_upgrade INT,
    consume_item INT,
    point_consume_item INT
);

CREATE TABLE tournament_turn_attack_raw (
    id INT PRIMARY KEY,
    tournament_type INT,
    level_max INT,
    turn_count_max INT,
    points INT
);
