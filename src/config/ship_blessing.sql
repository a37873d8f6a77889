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
