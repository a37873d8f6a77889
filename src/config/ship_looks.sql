CREATE TABLE ship_flag_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    hang_point INT_LIST,
    nation_limit INT_LIST,
    type_limit INT_LIST,
    color_limit INT_LIST,
    ship_limit INT,
    prefab TEXT,
    icon TEXT,
    ishide BOOL,
    access_type INT,
    buy_item INT,
    buy_item_num INT,
    access_text TEXT,
    jump TEXT
);

CREATE TABLE ship_skin_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    ship_id INT,
    skin_config TEXT,
    icon TEXT,
    ishide BOOL,
    access_type INT,
    buy_item INT,
    buy_item_num INT,
    access_text TEXT,
    jump TEXT
);

CREATE TABLE scene_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    icon TEXT,
    scene_name TEXT,
    ishide BOOL,
    get_type INT,
    consume_item INT,
    consume_item_num INT,
    get_tips TEXT,
    jump TEXT
);
