CREATE TABLE nation_war_info_raw (
    id INT PRIMARY KEY,
    start_lv INT,
    name TEXT,
    icon TEXT,
    ishidden BOOL,
    drop_title TEXT,
    drop_crew_enchant_type INT_LIST,
    common_drop INT_LIST
);

CREATE TABLE nation_war_level_raw (
    id INT PRIMARY KEY,
    name TEXT,
    nation_war INT,
    level INT,
    isboss BOOL,
    energy_item INT,
    energy_cost INT,
    weather INT,
    day_time INT,
    formation_num INT,
    battle_formation TEXT,
    show_enemy_formation INT_LIST,
    drop_item INT_LIST,
    battle_scene TEXT,
    round_points TEXT,
    rounds_count INT,
    player_exp INT,
    enemy_formation INT,
    ship_exp INT,
    drop_money INT,
    drop_money_count INT,
    reward_id INT,
    first_win_reward INT,
    first_win_reward_ver INT,
    special_drop INT,
    special_drop_count INT,
    star1_condition INT_LIST,
    star2_condition INT_LIST,
    star3_condition INT_LIST,
    star1_condition_desc TEXT,
    star2_condition_desc TEXT,
    star3_condition_desc TEXT
);

CREATE TABLE nation_war_opentime_raw (
    id INT PRIMARY KEY,
    open_id INT_LIST
);

CREATE TABLE nation_war_star_reward_raw (
    id INT PRIMARY KEY,
    need_stars INT,
    reward INT
);
