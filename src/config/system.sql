CREATE TABLE system_config_raw (
    id INT PRIMARY KEY,
    value INT
);

CREATE TABLE system_unlock_raw (
    id INT PRIMARY KEY,
    pre_condition INT,
    system_id INT,
    locked_effect INT,
    system_unlock_tips INT
);

CREATE TABLE system_unlock_tips_raw (
    id INT PRIMARY KEY,
    player_lv INT,
    title TEXT,
    pic TEXT,
    title1 TEXT,
    desc1 TEXT,
    title2 TEXT,
    desc2 TEXT,
    title3 TEXT,
    desc3 TEXT,
    jump TEXT,
    must_go BOOL
);

CREATE TABLE maintenance_info_raw (
    id INT PRIMARY KEY,
    begin_time TEXT,
    during INT
);

CREATE TABLE version_config_raw (
    id INT PRIMARY KEY,
    alias INT
);
