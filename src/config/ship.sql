CREATE TABLE ship_info_raw (
    id INT PRIMARY KEY,
    type INT,
    ddna_name TEXT,
    ship_name TEXT,
    ship_desc TEXT,
    ship_icon TEXT,
    ship_res_name TEXT,
    prefab_name TEXT,
    ship_timeline TEXT,
    skin_name TEXT,
    ship_scale FLOAT,
    flag_scale FLOAT,
    not_in_index INT,
    tag INT,
    nation INT,
    ship_type INT,
    color_type INT,
    rarity INT,
    rank INT,
    ascend_type INT,
    provide_base_exp INT,
    guns INT,
    hp FLOAT,
    attack FLOAT,
    defense FLOAT,
    speed FLOAT,
    antiair FLOAT,
    air_evade FLOAT,
    accuracy FLOAT,
    evade FLOAT,
    crit FLOAT,
    crit_res FLOAT,
    crit_dmg FLOAT,
    crit_dmg_res FLOAT,
    acc_debuff FLOAT,
    eva_debuff FLOAT,
    skill1 INT,
    skill2 INT,
    skill3 INT,
    skill4 INT,
    skill5 INT,
    skill6 INT,
    skill7 INT,
    skill8 INT,
    skill9 INT,
    skill10 INT,
    skill11 INT,
    gun_raise_radian FLOAT,
    crew_recommend_id INT,
    review_score_average FLOAT,
    review_number_average FLOAT
);

CREATE TABLE ship_special_attributes_raw (
    id INT PRIMARY KEY,
    icon TEXT,
    name TEXT,
    desc TEXT,
    passiveskill_id INT
);

CREATE TABLE ship_desc_raw (
    id INT PRIMARY KEY,
    ship_id INT,
    ship_desc TEXT,
    length INT,
    displacement INT,
    weapon1 TEXT,
    weapon1_mount INT,
    weapon1_num INT,
    weapon2 TEXT,
    weapon2_mount INT,
    weapon2_num INT,
    weapon3 TEXT,
    weapon3_mount INT,
    weapon3_num INT,
    weapon4 TEXT,
    weapon4_mount INT,
    weapon4_num INT,
    weapon5 TEXT,
    weapon5_mount INT,
    weapon5_num INT
);

CREATE TABLE buy_ship_slot_raw (
    id INT PRIMARY KEY,
    item1_id INT,
    item1_num INT,
    item2_id INT,
    item2_num INT
);

CREATE TABLE ship_limit_in_formation_raw (
    id INT PRIMARY KEY,
    type INT,
    parm INT
);
