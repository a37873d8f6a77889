CREATE TABLE fleet_pvp_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    icon TEXT,
    scene_name TEXT
);

CREATE TABLE fleet_pvp_route_raw (
    id INT PRIMARY KEY,
    rotation_id INT,
    pre_route_id INT_LIST,
    building_id INT,
    building_index INT
);

CREATE TABLE fleet_pvp_building_info_raw (
    id INT PRIMARY KEY,
    building_type INT,
    defense_item_num INT,
    attack_item_num INT,
    team_num INT,
    pool_id INT,
    name TEXT,
    player_formation TEXT,
    enemy_formation TEXT,
    battle_scene TEXT,
    round_points TEXT
);

CREATE TABLE fleet_pvp_attribute_pool_raw (
    id INT PRIMARY KEY,
    pool_id INT,
    aura_id INT,
    limitation_id INT,
    weight INT
);

CREATE TABLE fleet_pvp_aura_raw (
    id INT PRIMARY KEY,
    active_team_side INT,
    nation INT_LIST,
    ship_type INT_LIST,
    rarity INT_LIST,
    color INT_LIST,
    tag INT_LIST,
    change_attributes INT_LIST,
    skill_info INT_LIST,
    desc TEXT
);

CREATE TABLE fleet_pvp_ship_limitation_raw (
    id INT PRIMARY KEY,
    nation INT_LIST,
    ship_type INT_LIST,
    rarity INT_LIST,
    color INT_LIST,
    tag INT_LIST,
    desc TEXT
);

CREATE TABLE fleet_pvp_opentime_raw (
    id INT PRIMARY KEY,
    begin_time TEXT,
    prepare_duration INT,
    match_duration INT,
    battle_duration INT,
    finish_duration INT,
    rest_duration INT,
    rotation_order INT_LIST
);

CREATE TABLE fleet_pvp_rank_info_raw (
    id INT PRIMARY KEY,
    cup_item INT,
    cup_num INT,
    rank_name TEXT,
    rank_icon TEXT,
    drop_medal_num INT,
    loss_medal_num INT,
    win_drop_cup INT,
    lose_drop_cup INT,
    search_range INT_LIST,
    battle_scene TEXT,
    player_formation TEXT,
    enemy_formation TEXT,
    round_points TEXT,
    day_time INT,
    weather INT
);

CREATE TABLE fleet_pvp_match_raw (
    id INT PRIMARY KEY,
    enemy_ratio_min FLOAT,
    enemy_ratio_max FLOAT
);

CREATE TABLE fleet_pvp_match_special_info_raw (
    id INT PRIMARY KEY,
    fleet_ids INT_LIST
);

CREATE TABLE fleet_pvp_robot_raw (
    id INT PRIMARY KEY,
    fleet_id INT,
    fleet_name TEXT,
    fleet_name_desc TEXT,
    player_name TEXT,
    ship_id INT_LIST,
    ship_power INT,
    ship_level INT,
    ship_rank INT,
    fleet_member_id INT,
    avatar_id INT,
    player_level INT
);

CREATE TABLE fleet_pvp_point_reward_raw (
    id INT PRIMARY KEY,
    rotation_id INT,
    rank_id INT,
    need_points INT,
    reward TEXT
);

CREATE TABLE fleet_pvp_task_reward_raw (
    id INT PRIMARY KEY,
    rotation_id INT,
    fleet_rank_id INT,
    fleet_task_target INT,
    desc TEXT,
    reward TEXT,
    icon INT
);

CREATE TABLE fleet_pvp_task_target_raw (
    id INT PRIMARY KEY,
    defend_or_attack INT,
    pre_task INT,
    title TEXT,
    desc_name TEXT,
    task_type INT,
    progress_count LONG,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    int_param5 INT,
    int_param6 INT,
    int_param7 INT,
    int_param8 INT
);
