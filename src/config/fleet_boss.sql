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
