CREATE TABLE fleet_achievement_raw (
    id INT PRIMARY KEY,
    achievement_id INT,
    level INT,
    reward_points INT,
    target INT,
    name TEXT,
    desc TEXT,
    icon TEXT
);

CREATE TABLE fleet_activity_task_raw (
    id INT PRIMARY KEY,
    star INT,
    target INT,
    desc TEXT
);

CREATE TABLE fleet_authority_raw (
    id INT PRIMARY KEY,
    position INT,
    member_count INT,
    can_setting BOOL,
    can_handle_position BOOL,
    can_invite BOOL,
    can_handle_application BOOL,
    can_kick_out BOOL,
    can_leave BOOL
);

CREATE TABLE fleet_boss_raw (
    id INT PRIMARY KEY,
    boss_id INT_LIST,
    boss_hp INT,
    consume_item INT,
    consume_item_cnt INT,
    formation_num INT,
    battle_scene TEXT,
    player_formation TEXT,
    enemy_formation INT,
    round_points TEXT,
    day_time INT,
    weather INT
);

CREATE TABLE fleet_boss_reward_raw (
    id INT PRIMARY KEY,
    difficulty INT,
    damage_min INT,
    damage_max INT,
    item_pool_id INT,
    draw_type INT,
    item_num_min INT,
    item_num_max INT,
    box_name TEXT,
    box_reward_name TEXT,
    box_icon TEXT
);

CREATE TABLE fleet_flag_icon_raw (
    id INT PRIMARY KEY,
    type INT,
    color TEXT
);

CREATE TABLE fleet_required_cup_raw (
    id INT PRIMARY KEY,
    required_cup INT
);
