CREATE TABLE checkin_reward_raw (
    id INT PRIMARY KEY,
    tab INT,
    "order" INT,
    day INT,
    item_id INT,
    item_num INT,
    is_loop BOOL
);

CREATE TABLE checkin_reward_tab_raw (
    id INT PRIMARY KEY,
    title TEXT,
    desc_1 TEXT,
    desc_2 TEXT,
    icon TEXT
);

CREATE TABLE login_reward_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    day INT,
    item INT,
    item_num INT
);
