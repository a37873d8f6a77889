CREATE TABLE campaign_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    prefab TEXT,
    boss_icon TEXT,
    pre_condition INT_LIST,
    rewards_show INT_LIST,
    begin_dialog TEXT,
    begin_story TEXT,
    end_story TEXT,
    last_level INT,
    show_item INT,
    show_item_count INT,
    last_level2 INT,
    show_item2 INT,
    show_item2_count INT,
    last_level3 INT,
    show_item3 INT,
    show_item3_count INT,
    last_level4 INT,
    show_item4 INT,
    show_item4_count INT
);

CREATE TABLE campaign_level_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    hard INT,
    campaign INT,
    level INT,
    level_type INT,
    time INT,
    energy_type INT,
    energy_cost INT,
    revive_cost_item INT,
    revive_cost INT,
    cutscene_id INT,
    weather INT,
    day_time INT,
    formation_num INT,
    battle_formation TEXT,
    show_enemy INT_LIST,
    show_enemy_formation INT_LIST,
    first_win_reward INT,
    first_win_reward_ver INT,
    drop_item INT_LIST,
    star1_condition INT_LIST,
    star2_condition INT_LIST,
    star3_condition INT_LIST,
    star1_condition_desc TEXT,
    star2_condition_desc TEXT,
    star3_condition_desc TEXT,
    battle_dialog TEXT,
    battle_scene TEXT,
    round_points TEXT,
    rounds_count INT,
    player_exp INT,
    enemy_formation INT,
    drop_crew INT,
    drop_set INT,
    rarity_min INT,
    rarity_max INT,
    ship_exp INT,
    drop_money INT,
    drop_money_count INT,
    reward_id INT,
    special_drop INT,
    special_drop_count INT
);

CREATE TABLE campaign_dropshow_raw (
    id INT PRIMARY KEY,
    campaign_id INT,
    campaign_difficiulty INT,
    rewards_show INT_LIST,
    crew_set INT,
    crew_drop_min INT,
    crew_drop_max INT
);

CREATE TABLE campaign_star_condition_raw (
    id INT PRIMARY KEY,
    type INT,
    p1 INT,
    p2 INT,
    p3 INT
);

CREATE TABLE campaign_star_reward_raw (
    id INT PRIMARY KEY,
    hard INT,
    need_stars INT,
    reward INT
);
