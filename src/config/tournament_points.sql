CREATE TABLE tournament_points_equipment_raw (
    id INT PRIMARY KEY,
    type INT,
    star INT,
    rarity INT,
    point INT
);

CREATE TABLE tournament_points_gain_ship_raw (
    id INT PRIMARY KEY,
    color INT_LIST,
    rarity INT,
    point INT
);

CREATE TABLE tournament_points_novice_raw (
    id INT PRIMARY KEY,
    type INT,
    raid_rank_id INT,
    campaign_id INT,
    hard INT,
    level INT,
    point INT,
    point_boss_level INT
);

CREATE TABLE tournament_points_raid_raw (
    id INT PRIMARY KEY,
    point INT
);

CREATE TABLE tournament_points_ship_train_raw (
    id INT PRIMARY KEY,
    star INT,
    point_level_upgrade INT,
    point_rank_upgrade INT,
    rarity INT,
    acend_star INT,
    point_acend_upgrade INT,
    consume_item INT,
    point_consume_item INT
);

CREATE TABLE tournament_turn_attack_raw (
    id INT PRIMARY KEY,
    tournament_type INT,
    level_max INT,
    turn_count_max INT,
    points INT
);
