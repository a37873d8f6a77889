CREATE TABLE ship_road_info_raw (
    id INT PRIMARY KEY,
    init_key_num INT,
    target INT_LIST,
    max_points INT
);

CREATE TABLE ship_road_reward_raw (
    id INT PRIMARY KEY,
    ship_road_id INT,
    position_id INT,
    position_type INT,
    unlock_key_num INT,
    pre_position_id INT_LIST,
    reward INT_LIST,
    reward_in_temp_bag INT_LIST,
    reward_key_num INT,
    need_points_num INT
);

CREATE TABLE ship_road_point_gain_equipment_raw (
    id INT PRIMARY KEY,
    rarity INT,
    star INT,
    point INT
);

CREATE TABLE ship_road_point_equipment_levelup_raw (
    id INT PRIMARY KEY,
    star INT,
    level INT,
    point INT
);

CREATE TABLE ship_road_point_build_ship_raw (
    id INT PRIMARY KEY,
    point INT
);

CREATE TABLE ship_road_point_ship_levelup_raw (
    id INT PRIMARY KEY,
    level_up_point INT,
    rankup_point INT
);

CREATE TABLE ship_road_target_jump_raw (
    id INT PRIMARY KEY,
    get_item_id INT_LIST
);
