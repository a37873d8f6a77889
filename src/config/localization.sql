CREATE TABLE l_common_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_avatar_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_backend_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_buildings_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_crew_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_dialog_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_items_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_levels_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_maps_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_maze_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_ships_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_ship_desc_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_ship_limit_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_ship_skills_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_sysmail_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE l_tasks_raw (
    id TEXT PRIMARY KEY,
    en TEXT,
    chs TEXT,
    cht TEXT,
    de TEXT,
    ja TEXT,
    ko TEXT,
    fr TEXT,
    it TEXT,
    es TEXT,
    ru TEXT,
    pt TEXT
);

CREATE TABLE language_raw (
    id INT PRIMARY KEY,
    language TEXT,
    language_id INT,
    primary_language TEXT,
    enabled INT,
    rtl INT
);
