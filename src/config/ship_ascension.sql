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

CREATE TABLE ascension_info_raw (
    id INT PRIMARY KEY,
    ship_rarity INT,
    ascension_level INT,
    price_item INT,
    price_num INT
);
