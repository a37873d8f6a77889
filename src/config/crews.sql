CREATE TABLE crews_info_raw (
    id INT PRIMARY KEY,
    icon TEXT,
    set_type INT,
    rarity INT,
    star INT,
    slot INT,
    level_max INT,
    main_attr_init INT,
    main_attr_type INT_LIST,
    main_attr_weight INT_LIST,
    minor_attr_type INT_LIST,
    minor_attr_weight INT_LIST,
    minor_attr_init INT,
    minor_level INT_LIST,
    change_price INT,
    change_price_type INT,
    sell_price INT,
    sell_price_type INT,
    nation INT
);

CREATE TABLE crews_attr_main_raw (
    id INT PRIMARY KEY,
    type INT,
    star INT,
    attr_value_init INT,
    attr_value_levelup INT,
    attr_value_levelup_final INT
);

CREATE TABLE crews_attr_minor_raw (
    id INT PRIMARY KEY,
    type INT,
    star INT,
    rank INT,
    attr_value INT,
    attr_weight INT
);

CREATE TABLE crews_attr_type_raw (
    id INT PRIMARY KEY,
    type INT,
    attr_type_id INT,
    true_attr_type INT_LIST
);

CREATE TABLE crews_level_raw (
    id INT PRIMARY KEY,
    crew_level INT,
    difficulty INT,
    max_fail INT,
    median INT,
    star1_price INT,
    star2_price INT,
    star3_price INT,
    star4_price INT,
    star5_price INT,
    star6_price INT,
    price_item INT,
    accessory_star1_price INT,
    accessory_star2_price INT,
    accessory_star3_price INT,
    accessory_star4_price INT,
    accessory_star5_price INT,
    accessory_star6_price INT
);

CREATE TABLE crews_levelup_raw (
    id INT PRIMARY KEY,
    rarity INT,
    levelup INT,
    levelup_xp INT
);

CREATE TABLE crews_set_info_raw (
    id INT PRIMARY KEY,
    set_type INT,
    crews_bonus INT,
    set_attr_bonus INT_LIST,
    set_passive_bonus1 INT_LIST,
    set_desc TEXT
);

CREATE TABLE crew_generation_raw (
    id INT PRIMARY KEY,
    tag_id INT_LIST,
    set_type INT_LIST,
    set_weight INT_LIST,
    star INT_LIST,
    star_weight INT_LIST,
    rarity INT_LIST,
    rarity_weight INT_LIST,
    slot INT_LIST,
    slot_weight INT_LIST,
    special_attr_type INT,
    nation INT_LIST,
    nation_weight INT_LIST
);

CREATE TABLE crew_special_attr_raw (
    id INT PRIMARY KEY,
    main_attr_type INT,
    minor_attr1_type INT,
    minor_attr2_type INT,
    minor_attr3_type INT,
    minor_attr4_type INT
);

CREATE TABLE crew_enchant_info_raw (
    id INT PRIMARY KEY,
    type INT,
    star INT,
    attr_type INT,
    attr_value INT_LIST,
    attr_value_weight INT_LIST,
    enchant_item INT,
    enchant_item_cost INT,
    sell_item INT,
    sell_item_number INT
);

CREATE TABLE crew_enchant_generation_raw (
    id INT PRIMARY KEY,
    type INT_LIST,
    type_weight INT_LIST,
    star INT_LIST,
    star_weight INT_LIST
);

CREATE TABLE crew_price_raw (
    id INT PRIMARY KEY,
    crew_set INT,
    set_factor FLOAT,
    slot_1 FLOAT,
    slot_2 FLOAT,
    slot_3 FLOAT,
    slot_4 FLOAT,
    slot_5 FLOAT,
    slot_6 FLOAT,
    star_1 FLOAT,
    star_2 FLOAT,
    star_3 FLOAT,
    star_4 FLOAT,
    star_5 FLOAT,
    star_6 FLOAT,
    rarity_1 FLOAT,
    rarity_2 FLOAT,
    rarity_3 FLOAT,
    rarity_4 FLOAT,
    rarity_5 FLOAT,
    rarity_6 FLOAT
);
