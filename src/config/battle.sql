CREATE TABLE battle_npc_raw (
    id INT PRIMARY KEY,
    battle_level_id INT,
    battle_mode INT,
    round_index INT,
    enemy_type INT,
    formation_slot INT,
    summmon_group INT,
    ship INT,
    paint INT,
    ship_scale FLOAT,
    ship_rank INT,
    ship_ascend INT,
    ship_lv INT,
    npc_factor_hp FLOAT,
    npc_factor_attack FLOAT,
    npc_factor_defense FLOAT,
    npc_factor_speed FLOAT,
    npc_fixed_hp INT,
    npc_fixed_attack INT,
    npc_fixed_defense INT,
    npc_fixed_speed INT,
    npc_fixed_crit_rate FLOAT,
    npc_fixed_crit_damage FLOAT,
    npc_fixed_debuff_acc FLOAT,
    npc_fixed_debuff_eva FLOAT,
    ship_exp INT,
    drop_1_id INT,
    drop_1_count INT,
    drop_2_id INT,
    drop_2_count INT,
    drop_3_id INT,
    drop_3_count INT,
    reward_id INT,
    cutscene TEXT,
    special_bgm TEXT,
    ship_ai TEXT
);

CREATE TABLE enemy_formation_raw (
    id INT PRIMARY KEY,
    formation_prefab TEXT_LIST
);

CREATE TABLE battle_level_ship_limitation_raw (
    id INT PRIMARY KEY,
    nation INT_LIST,
    ship_type INT_LIST,
    rarity INT_LIST,
    color INT_LIST,
    tag INT_LIST
);

CREATE TABLE battle_effect_raw (
    id INT PRIMARY KEY,
    effect_id INT_LIST,
    effect_target INT,
    target_ship_nation INT_LIST,
    target_ship_type INT_LIST,
    target_ship_color INT_LIST,
    desc TEXT
);

CREATE TABLE buff_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    icon TEXT,
    tag INT_LIST,
    anti_tag INT_LIST,
    overlap_type INT,
    overlap_priority INT,
    same_buff_type INT,
    triggered_disppear INT,
    change_attributes INT_LIST,
    skill_id INT,
    buff_effect TEXT,
    update_duration_on_trigger BOOL
);

CREATE TABLE battle_cutscene_raw (
    id INT PRIMARY KEY,
    player_appear INT_LIST,
    enemy_appear INT_LIST
);

CREATE TABLE cutscene_dialog_raw (
    id INT PRIMARY KEY,
    scene_id INT,
    dialog_index INT,
    dialog_interval_time FLOAT,
    typewriter_interval_time FLOAT,
    auto_next BOOL,
    end_flag BOOL,
    dialog_id TEXT,
    dialog_voice INT,
    dialog_bg TEXT,
    dialog_role TEXT,
    role_position INT
);

CREATE TABLE battle_npc_level_effect_raw (
    id INT PRIMARY KEY,
    level_diff INT,
    damage_reduction FLOAT
);

CREATE TABLE BoundaryData_raw (
    id INT PRIMARY KEY,
    adjacent_area INT_LIST
);
