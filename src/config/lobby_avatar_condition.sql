CREATE TABLE building_entrance_raw (
    id INT PRIMARY KEY,
    sys_function_type INT,
    name TEXT,
    url TEXT,
    button_width INT,
    button_hieght INT,
    tips_height INT
);

CREATE TABLE avatar_info_raw (
    id INT PRIMARY KEY,
    type INT,
    name TEXT,
    icon TEXT,
    unlock_tips TEXT,
    robot_can_use INT,
    avatar_frame_term INT
);

CREATE TABLE buy_ship_slot_raw (
    id INT PRIMARY KEY,
    item1_id INT,
    item1_num INT,
    item2_id INT,
    item2_num INT
);

CREATE TABLE area_info_raw (
    id INT PRIMARY KEY,
    is_unlock INT,
    next_to INT_LIST,
    pre_condition INT_LIST,
    item_package INT,
    need_time INT,
    time_value FLOAT,
    free_time INT
);

CREATE TABLE DecorationData_raw (
    id INT PRIMARY KEY,
    buildingID INT,
    x FLOAT,
    y FLOAT,
    rot INT,
    building_lv INT
);

CREATE TABLE complex_condition_raw (
    id INT PRIMARY KEY,
    expr TEXT
);

CREATE TABLE ascension_info_raw (
    id INT PRIMARY KEY,
    ship_rarity INT,
    ascension_level INT,
    price_item INT,
    price_num INT
);
