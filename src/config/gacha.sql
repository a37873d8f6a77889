CREATE TABLE gacha_info_raw (
    id INT PRIMARY KEY,
    name TEXT,
    desc TEXT,
    consume_money INT,
    consume_money_cnt INT,
    consume_item_id INT,
    consume_item_cnt INT,
    deca_consume_money INT,
    deca_consume_money_cnt INT,
    deca_consume_item_id INT,
    deca_consume_item_cnt INT,
    tab_name INT,
    tab_desc INT,
    gacha_bg INT,
    change_color INT,
    change_color_rate INT,
    gain_points INT,
    deca_gain_points INT,
    fallback_item INT,
    fallback_item_rate INT,
    shop_items TEXT
);

CREATE TABLE gacha_rarity_info_raw (
    id INT PRIMARY KEY,
    gacha_id INT,
    gacha_pool_id INT,
    prob INT,
    protect_count INT,
    protect_raise_prob INT,
    rarity INT
);

CREATE TABLE gacha_pool_info_raw (
    id INT PRIMARY KEY,
    pool_id INT,
    ship_id INT,
    weight INT,
    protect_count INT,
    certain_count INT
);

CREATE TABLE gacha_pool_adjust_raw (
    id INT PRIMARY KEY,
    adjust_group_id INT,
    type INT,
    p1 INT,
    p2 INT,
    p3 INT
);

CREATE TABLE gacha_ten_times_draw_must_give_rarity_info_raw (
    id INT PRIMARY KEY,
    gacha_id INT,
    gacha_pool_id INT,
    rarity INT
);

CREATE TABLE gacha_consume_raw (
    id INT PRIMARY KEY,
    times INT,
    times_ui INT,
    token INT,
    token_num INT,
    token_priority INT,
    token_priority_num INT
);

CREATE TABLE gacha_extra_ship_raw (
    id INT PRIMARY KEY,
    gacha_id INT,
    target_type INT,
    extra INT,
    t1 INT
);

CREATE TABLE fusion_info_raw (
    id INT PRIMARY KEY,
    desc TEXT,
    fusion_target INT,
    type INT,
    need_ships INT_LIST,
    main_fusion INT,
    price_item INT,
    price_num INT,
    ddna_name TEXT,
    disabled INT
);

CREATE TABLE fusion_need_ships_raw (
    id INT PRIMARY KEY,
    ship_id INT,
    next INT,
    ship_lv INT,
    ship_ascend_rank INT
);
