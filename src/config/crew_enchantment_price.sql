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
