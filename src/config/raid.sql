CREATE TABLE raid_rank_info_raw (
    id INT PRIMARY KEY,
    cup_num INT,
    rank_name TEXT,
    rank_icon TEXT,
    rank_bonuses INT_LIST,
    drop_medal INT,
    drop_medal_num INT,
    drop_metiral INT,
    drop_metiral_min INT,
    drop_metiral_max INT,
    item_pool_id1 INT,
    draw_type1 INT,
    item_num_min1 INT,
    item_num_max1 INT,
    item_pool_id INT,
    draw_type INT,
    item_num_min INT,
    item_num_max INT,
    box_name TEXT,
    pool_icon TEXT,
    search_range INT,
    battle_scene TEXT,
    player_formation TEXT,
    enemy_formation TEXT,
    round_points TEXT,
    day_time INT,
    weather INT,
    extra_reward_id INT,
    extra_reward_num INT
);

CREATE TABLE raid_rank500_reward_raw (
    id INT PRIMARY KEY,
    rank_lv_min INT,
    rank_lv_max INT,
    box_name TEXT,
    reward_item INT,
    item_pool_id1 INT,
    draw_type1 INT,
    item_num_min1 INT,
    item_num_max1 INT,
    item_pool_id INT,
    draw_type INT,
    item_num_min INT,
    item_num_max INT,
    avatar_frame_reward INT,
    extra_reward_id INT,
    extra_reward_num INT
);

CREATE TABLE raid_season_time_raw (
    id INT PRIMARY KEY,
    start_time TEXT,
    during INT
);

CREATE TABLE pvp_robot_info_raw (
    id INT PRIMARY KEY,
    pvp_score_min INT,
    pvp_score_max INT,
    robot_number INT,
    npc_group INT,
    robot_ship_num INT_LIST,
    robot_playerlevel INT_LIST,
    robot_show_num INT_LIST
);

CREATE TABLE pvp_robot_name_raw (
    id INT PRIMARY KEY,
    robot_name TEXT
);

CREATE TABLE pvp_robot_name_prefix_raw (
    id INT PRIMARY KEY,
    name_prefix TEXT
);

CREATE TABLE pvp_robot_npc_raw (
    id INT PRIMARY KEY,
    "group" INT,
    ship INT,
    ship_lv INT_LIST,
    flagship INT,
    ship_rank INT,
    ship_ascension INT,
    weight INT,
    hp_factor FLOAT,
    atk_factor FLOAT,
    def_factor FLOAT,
    spd_factor FLOAT
);
