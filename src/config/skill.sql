CREATE TABLE skill_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    icon TEXT,
    dependent_ship INT,
    is_live BOOL,
    type INT,
    aura_id INT,
    count_id INT,
    skill_tags INT_LIST,
    skill_target INT,
    random_target_num INT,
    no_repeat_target BOOL,
    passive_trigger_time INT,
    passive_trigger_condition INT,
    passive_action_wait BOOL,
    passive_array INT_LIST,
    passive_enhance INT_LIST,
    passive_trigger_limit BOOL,
    passive_ignore_counter_attack BOOL,
    damage_base INT_LIST,
    damage_percent FLOAT_LIST,
    skill_nature_type INT,
    trigger_rate_1 FLOAT,
    trigger_rate_2 FLOAT,
    skill_components INT_LIST,
    skill_component_1 INT,
    skill_component_2 INT,
    skill_component_3 INT,
    skill_component_4 INT,
    skill_component_5 INT,
    skill_uprade INT_LIST,
    attack_effect TEXT,
    projectile_config TEXT,
    skill_closeup TEXT,
    skill_closeup_lookat INT,
    attack_type INT,
    damage_type INT,
    factor_hitcamera FLOAT,
    skill_intensity INT,
    CD_turns INT,
    default_CD_turn INT,
    ascend_lv INT,
    change_component_ascend_lv INT,
    change_component INT_LIST,
    ascended_desc TEXT,
    basic_power FLOAT,
    upgrade_power FLOAT,
    counter_attack_ratio FLOAT,
    override_skills INT_LIST
);

CREATE TABLE skill_component_raw (
    id INT PRIMARY KEY,
    skill_target INT,
    random_target_num INT,
    no_repeat_target BOOL,
    attack_effect TEXT,
    projectile_config TEXT,
    skill_condition INT_LIST,
    skill_action INT_LIST
);

CREATE TABLE skill_action_raw (
    id INT PRIMARY KEY,
    desc_name TEXT,
    type INT,
    ref_attr_id INT,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    int_param5 INT,
    float_param1 FLOAT,
    float_param2 FLOAT,
    bool_param1 BOOL,
    bool_param2 BOOL,
    string_param TEXT,
    pre_action_time FLOAT,
    action_time FLOAT,
    post_action_time FLOAT
);

CREATE TABLE skill_condition_raw (
    id INT PRIMARY KEY,
    desc_name TEXT,
    type INT,
    ref_attr_id INT,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    float_param1 FLOAT,
    float_param2 FLOAT,
    long_param1 LONG,
    string_param1 INT_LIST,
    string_param2 TEXT
);

CREATE TABLE skill_passive_enhance_raw (
    id INT PRIMARY KEY,
    desc_name TEXT,
    type INT,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    float_param1 FLOAT,
    float_param2 FLOAT,
    long_param1 LONG,
    string_param TEXT
);

CREATE TABLE skill_count_info_raw (
    id INT PRIMARY KEY,
    always_show BOOL,
    max_value INT,
    default_value INT,
    passive_enhance INT_LIST,
    virtual_icon TEXT,
    virtual_desc TEXT
);

CREATE TABLE skill_aura_raw (
    id INT PRIMARY KEY,
    aura_type INT,
    nation_limit INT_LIST,
    ship_type_limit INT_LIST,
    ship_color_limit INT_LIST,
    mode_limit INT_LIST,
    arua_effect INT_LIST,
    stat_type INT,
    mode_sub_type INT,
    nation_multi INT_LIST,
    super_aura_type INT
);

CREATE TABLE skill_uprade_raw (
    id INT PRIMARY KEY,
    damage_add FLOAT,
    CD_reduce INT,
    trigger_probability_add FLOAT,
    heal_add FLOAT,
    shield_add FLOAT,
    upgrade_weight INT
);

CREATE TABLE skill_uprade_consume_raw (
    id INT PRIMARY KEY,
    upgrade_need_item INT,
    upgrade_need_item_num INT,
    item_id INT_LIST
);
