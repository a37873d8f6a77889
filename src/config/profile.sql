CREATE TABLE avatar_info_raw (
    id INT PRIMARY KEY,
    type INT,
    name TEXT,
    icon TEXT,
    unlock_tips TEXT,
    robot_can_use INT,
    avatar_frame_term INT
);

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
