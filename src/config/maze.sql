CREATE TABLE maze_info_raw (
    id INT PRIMARY KEY,
    floor INT,
    row INT,
    column INT,
    maze_event TEXT,
    intensity_ratio FLOAT,
    drop_1_id INT,
    drop_1_count INT,
    drop_2_id INT,
    drop_2_count INT,
    drop_3_id INT,
    drop_3_count INT,
    battle_scene TEXT,
    weather INT,
    day_time INT
);

CREATE TABLE maze_event_info_raw (
    id INT PRIMARY KEY,
    event_type INT,
    interface_url TEXT,
    name TEXT,
    desc_1 TEXT,
    desc_2 TEXT,
    prefab TEXT,
    done_prefab TEXT,
    curr_prefab TEXT,
    icon TEXT,
    poster TEXT,
    event_params TEXT,
    cutscene_id INT,
    formation_num INT,
    player_formation TEXT,
    round_points TEXT,
    npc_formation INT
);

CREATE TABLE maze_module_info_raw (
    id INT PRIMARY KEY,
    rarity INT,
    name TEXT,
    desc_simple TEXT,
    desc_complete TEXT,
    icon TEXT,
    limit_icon TEXT,
    if_unique_ship BOOL,
    nation_limit INT,
    type_limit INT,
    color_limit INT,
    ship_limit INT,
    effect_floor INT_LIST,
    trigger_by_self BOOL,
    skill_bonus INT_LIST,
    group_type INT,
    levelup_condition INT
);

CREATE TABLE maze_module_drop_raw (
    id INT PRIMARY KEY,
    drop_id INT,
    "group" INT,
    "unique" INT,
    rarity INT,
    weight INT
);

CREATE TABLE maze_npc_level_raw (
    id INT PRIMARY KEY,
    power INT,
    npc_level INT
);

CREATE TABLE maze_npc_pool_raw (
    id INT PRIMARY KEY,
    poolid INT,
    teamid INT,
    shipid INT
);

CREATE TABLE maze_scene_raw (
    id INT PRIMARY KEY,
    level INT,
    scene TEXT
);

CREATE TABLE maze_shop_raw (
    id INT PRIMARY KEY,
    item_id INT,
    item_num INT,
    weight INT,
    need_item INT,
    need_item_num INT
);

CREATE TABLE maze_shop_discount_raw (
    id INT PRIMARY KEY,
    discount FLOAT,
    weight INT
);

CREATE TABLE maze_exchange_shop_raw (
    id INT PRIMARY KEY,
    tab INT,
    buy_limit_times INT,
    item_id INT,
    item_num INT,
    weight INT,
    need_item INT,
    need_item_num INT
);

CREATE TABLE maze_temporary_ship_info_raw (
    id INT PRIMARY KEY,
    ship_pool INT,
    npc_factor_hp FLOAT,
    npc_factor_attack FLOAT,
    npc_factor_defense FLOAT,
    npc_factor_speed FLOAT
);

CREATE TABLE maze_temporary_ship_pool_raw (
    id INT PRIMARY KEY,
    pool_id INT,
    ship_id INT,
    weight INT
);
