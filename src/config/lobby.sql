CREATE TABLE building_entrance_raw (
    id INT PRIMARY KEY,
    sys_function_type INT,
    name TEXT,
    url TEXT,
    button_width INT,
    button_hieght INT,
    tips_height INT
);

CREATE TABLE function_list_raw (
    id INT PRIMARY KEY,
    type INT,
    button_icon TEXT,
    button_name TEXT,
    page_url TEXT
);

CREATE TABLE page_resource_raw (
    id INT PRIMARY KEY,
    url TEXT,
    resouce_display INT_LIST,
    resouce_display2 INT_LIST,
    has_double_exp BOOL,
    resouce_display3 INT_LIST,
    has_raid_card BOOL,
    has_exp_gold BOOL
);

CREATE TABLE online_reward_raw (
    id INT PRIMARY KEY,
    online_time INT,
    item_id INT,
    item_num INT,
    reward_in_temp_bag INT
);

CREATE TABLE level_reward_raw (
    id INT PRIMARY KEY,
    level INT,
    reward INT,
    num INT
);

CREATE TABLE loading_tips_info_raw (
    id INT PRIMARY KEY,
    ui_component TEXT,
    desc TEXT,
    background TEXT
);

CREATE TABLE assetes_loading_reward_raw (
    id INT PRIMARY KEY,
    reward TEXT
);

CREATE TABLE ui_component_list_raw (
    id INT PRIMARY KEY,
    url TEXT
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

CREATE TABLE PreBuildingData_raw (
    id INT PRIMARY KEY,
    buildingID INT,
    x FLOAT,
    y FLOAT,
    rot INT,
    area INT,
    building_lv INT,
    unlock INT
);
