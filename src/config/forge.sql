CREATE TABLE forge_info_raw (
    id INT PRIMARY KEY,
    set_type INT,
    show_item INT,
    option INT,
    generation_id INT,
    material_id INT_LIST,
    material_count INT_LIST,
    price_type INT,
    price INT,
    charm_type INT_LIST
);

CREATE TABLE forge_charm_info_raw (
    id INT PRIMARY KEY,
    type_id INT,
    item_id INT,
    option INT_LIST,
    type INT,
    new_rarity INT_LIST,
    new_weight INT_LIST,
    group_id INT
);

CREATE TABLE forge_substate_raw (
    id INT PRIMARY KEY,
    group_id INT,
    slot INT,
    new_weight INT_LIST
);
