CREATE TABLE role_init_raw (
    id INT PRIMARY KEY,
    level INT,
    max_level INT,
    ship_slot_num INT,
    squad_num INT,
    building_queue INT,
    battle_slot INT,
    upgrade_limit INT,
    skill_upgrade_limit INT,
    avatar INT,
    avatar_bg INT,
    avatar_pin INT,
    crew_slot_num INT,
    accessory_slot_num INT
);

CREATE TABLE role_init_item_raw (
    id INT PRIMARY KEY,
    item_id INT,
    item_amount INT,
    "limit" INT
);

CREATE TABLE role_data_raw (
    id INT PRIMARY KEY,
    type INT,
    data_enum INT,
    name TEXT,
    "order" INT
);

CREATE TABLE role_levelup_raw (
    id INT PRIMARY KEY,
    exp INT,
    trigger_condition INT_LIST,
    action_point_limit INT,
    ship_slot_limit INT,
    team_cost_limit INT,
    lv_up_reward INT
);

CREATE TABLE role_levelup_refill_item_raw (
    id INT PRIMARY KEY,
    xx INT
);

CREATE TABLE pre_condition_raw (
    id INT PRIMARY KEY,
    ddna_name TEXT,
    type INT,
    p1 INT,
    p2 INT,
    p3 INT,
    p4 INT,
    p5 INT
);

CREATE TABLE reward_raw (
    id INT PRIMARY KEY,
    reward_id INT,
    idx INT,
    item_id INT,
    item_cnt_client INT,
    prob_type INT,
    prob_up INT,
    prob_low INT,
    desc INT
);

CREATE TABLE online_reward_raw (
    id INT PRIMARY KEY,
    online_time INT,
    item_id INT,
    item_num INT,
    reward_in_temp_bag INT
);

CREATE TABLE mode_list_raw (
    id INT PRIMARY KEY,
    type INT,
    "order" INT,
    isOpen INT,
    name TEXT,
    icon TEXT,
    picture TEXT,
    jump_to TEXT,
    sys_function_type INT,
    sub_type INT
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

CREATE TABLE maintenance_info_raw (
    id INT PRIMARY KEY,
    begin_time TEXT,
    during INT
);
