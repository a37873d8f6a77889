CREATE TABLE block_words_raw (
    id INT PRIMARY KEY,
    block_words TEXT
);

CREATE TABLE bulletin_info_raw (
    id INT PRIMARY KEY,
    open_time INT,
    close_time INT,
    type INT,
    tab_order INT,
    picture TEXT,
    title TEXT,
    body TEXT
);

CREATE TABLE loading_tips_info_raw (
    id INT PRIMARY KEY,
    ui_component TEXT,
    desc TEXT,
    background TEXT
);

CREATE TABLE ui_component_list_raw (
    id INT PRIMARY KEY,
    url TEXT
);

CREATE TABLE function_list_raw (
    id INT PRIMARY KEY,
    type INT,
    button_icon TEXT,
    button_name TEXT,
    page_url TEXT
);
