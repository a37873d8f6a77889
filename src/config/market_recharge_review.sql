CREATE TABLE market_goods_info_raw (
    id INT PRIMARY KEY,
    item_id INT,
    item_group INT,
    purchase_item INT,
    purchase_price INT_LIST,
    item_weight INT,
    min_player_level INT,
    max_player_level INT,
    limit_month INT
);

CREATE TABLE market_info_raw (
    id INT PRIMARY KEY,
    unlock_price INT,
    unlock_item INT
);

CREATE TABLE market_refresh_rule_raw (
    id INT PRIMARY KEY,
    item_group INT,
    item_guaranteed INT,
    weight INT
);

CREATE TABLE recharge_info_raw (
    id INT PRIMARY KEY,
    recharge_type INT,
    default_iap_id TEXT,
    iap_id_google TEXT,
    iap_id_apple TEXT,
    price INT,
    ddna_name TEXT
);

CREATE TABLE recharge_shop_raw (
    id INT PRIMARY KEY,
    shop_id INT,
    "order" INT,
    pre_condition INT,
    title TEXT,
    desc TEXT,
    icon TEXT,
    is_show_num BOOL,
    tag INT,
    cd INT,
    limit_type INT,
    limit_times INT,
    consume_item_id INT,
    consume_item_num INT,
    iap_id INT,
    goods TEXT,
    goods_in_temp_bag TEXT,
    extra_reward_limit_type INT,
    extra_reward_limit_times INT,
    extra_reward TEXT,
    extra_reward_limit_desc TEXT,
    bonus_tag TEXT
);

CREATE TABLE recharge_bundle_shop_raw (
    id INT PRIMARY KEY,
    shop_id INT,
    bundle_type INT,
    sub_tab_order INT,
    ui_type INT,
    title TEXT,
    desc1 TEXT,
    desc2 TEXT,
    bg TEXT,
    tag INT,
    limit_times INT,
    iap_id INT,
    goods TEXT,
    goods_in_temp_bag TEXT,
    if_reset_purchaselimit INT,
    bundle_id INT
);

CREATE TABLE recharge_bundle_chain_raw (
    id INT PRIMARY KEY,
    root_bundle_id INT,
    "order" INT
);

CREATE TABLE recharge_bundle_combo_raw (
    id INT PRIMARY KEY,
    root_bundle_id INT
);

CREATE TABLE recharge_bundle_personal_raw (
    id INT PRIMARY KEY,
    bundle_id INT,
    pos INT,
    goods TEXT
);

CREATE TABLE recharge_bundle_sacred_daily_raw (
    id INT PRIMARY KEY,
    bundle_id INT,
    progress INT,
    refresh_take_time INT,
    goods TEXT,
    goods_in_temp_bag TEXT
);

CREATE TABLE recharge_bundle_sacred_level_raw (
    id INT PRIMARY KEY,
    bundle_id INT,
    progress INT,
    goods TEXT,
    goods_in_temp_bag TEXT
);

CREATE TABLE recharge_event_info_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    type INT,
    need_recharge INT,
    goods TEXT,
    goods_in_temp_bag TEXT,
    new_player_during INT
);

CREATE TABLE review_crew_raw (
    id INT PRIMARY KEY,
    crew_slot1 INT,
    crew_slot2 INT,
    crew_slot3 INT,
    crew_slot4 INT,
    crew_slot5 INT,
    crew_slot6 INT,
    crew_slot1_mainattr INT,
    crew_slot2_mainattr INT,
    crew_slot3_mainattr INT,
    crew_slot4_mainattr INT,
    crew_slot5_mainattr INT,
    crew_slot6_mainattr INT
);

CREATE TABLE review_stagelist_raw (
    id INT PRIMARY KEY,
    stage_id INT,
    stage TEXT
);

CREATE TABLE review_fake_raw (
    id INT PRIMARY KEY,
    stage1 INT_LIST,
    stage2 INT_LIST,
    stage3 INT_LIST,
    stage4 INT_LIST,
    stage5 INT_LIST,
    stage6 INT_LIST,
    stage7 INT_LIST,
    stage8 INT_LIST,
    stage9 INT_LIST
);
