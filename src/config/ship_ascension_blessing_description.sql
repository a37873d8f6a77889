CREATE TABLE ship_ascend_raw (
    id INT PRIMARY KEY,
    ship_rarity INT,
    ship_color INT,
    ascend_level INT,
    consume_item1 INT,
    consume_item1_num INT,
    consume_item2 INT,
    consume_item2_num INT
);

CREATE TABLE ship_ascend_stat_raw (
    id INT PRIMARY KEY,
    type INT,
    ascension INT,
    stat_1 INT,
    stat_2 INT,
    stat_3 INT,
    stat_4 INT,
    stat_5 INT,
    stat_6 INT
);

CREATE TABLE ship_blessing_info_raw (
    id INT PRIMARY KEY,
    type INT,
    rarity_limit INT,
    enabled INT,
    name TEXT,
    desc TEXT
);

CREATE TABLE ship_blessing_level_raw (
    id INT PRIMARY KEY,
    blessing_id INT,
    level INT,
    change_attrs INT_LIST,
    skill_info_ids INT_LIST,
    desc TEXT,
    detail_desc TEXT
);

CREATE TABLE ship_blessing_attrs_raw (
    id INT PRIMARY KEY,
    level INT,
    change_attrs INT_LIST
);

CREATE TABLE ship_desc_raw (
    id INT PRIMARY KEY,
    ship_id INT,
    ship_desc TEXT,
    length INT,
    displacement INT,
    weapon1 TEXT,
    weapon1_mount INT,
    weapon1_num INT,
    weapon2 TEXT,
    weapon2_mount INT,
    weapon2_num INT,
    weapon3 TEXT,
    weapon3_mount INT,
    weapon3_num INT,
    weapon4 TEXT,
    weapon4_mount INT,
    weapon4_num INT,
    weapon5 TEXT,
    weapon5_mount INT,
    weapon5_num INT
);
