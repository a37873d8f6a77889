CREATE TABLE ship_levelup_raw (
    id INT PRIMARY KEY,
    idx INT,
    rank INT,
    ship_level INT,
    exp INT,
    upgrade_need_item INT,
    upgrade_need_item_num INT,
    provide_exp INT
);

CREATE TABLE ship_levelup_stat_raw (
    id INT PRIMARY KEY,
    rank INT,
    max_level INT,
    max_level_stat_factor FLOAT,
    levelup_curve TEXT,
    rankup_stat_factor FLOAT,
    beyond_level INT,
    beyond_level_stat_factor FLOAT,
    beyond_level_curve TEXT
);

CREATE TABLE ship_rank_info_raw (
    id INT PRIMARY KEY,
    level_limit INT,
    rankup_card_consume INT,
    rankup_card_number INT,
    rankup_item_consume INT,
    rankup_item_number INT
);

CREATE TABLE ship_rank_level_raw (
    id INT PRIMARY KEY,
    idx INT,
    rarity INT,
    rank INT,
    level_limit INT,
    team_cost INT
);

CREATE TABLE ship_rank_limit_raw (
    id INT PRIMARY KEY,
    rank_limit INT
);

CREATE TABLE ship_train_raw (
    id INT PRIMARY KEY,
    consume_item INT,
    consume_num INT,
    rank1_exp INT,
    rank2_exp INT,
    rank3_exp INT,
    rank4_exp INT,
    rank5_exp INT,
    rank6_exp INT
);
