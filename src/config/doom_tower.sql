CREATE TABLE doomtower_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    icon TEXT,
    show_items INT_LIST
);

CREATE TABLE doomtower_level_raw (
    id INT PRIMARY KEY,
    rotation INT,
    difficulty INT,
    level_type INT,
    name TEXT,
    name_abbr TEXT,
    pre_level INT,
    first_energy_type INT,
    first_energy_cost INT,
    repeat_energy_type INT,
    repeat_energy_cost INT,
    cutscene_id INT,
    weather INT,
    day_time INT,
    formation_num INT,
    battle_formation TEXT,
    show_boss_ship INT,
    show_enemy_formation INT_LIST,
    first_win_reward INT,
    repeat_win_reward INT,
    special_drop_show INT_LIST,
    boss_reward INT_LIST,
    boss_reward_count_min INT_LIST,
    boss_reward_count_max INT_LIST,
    battle_scene TEXT,
    round_points TEXT,
    rounds_count INT,
    enemy_formation INT,
    ship_limit INT,
    ship_limit_desc TEXT
);

CREATE TABLE doomtower_opentime_raw (
    id INT PRIMARY KEY,
    begin_time TEXT,
    duration INT,
    rotation_order INT_LIST
);

CREATE TABLE doomtower_sp_drop_raw (
    id INT PRIMARY KEY,
    difficulty INT,
    pass_times INT_LIST,
    fragmente_id INT_LIST,
    fragmente_count INT_LIST,
    reward_ver INT
);
