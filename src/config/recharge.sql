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

CREATE TABLE dev_recharge_reward_raw (
    id INT PRIMARY KEY,
    alias INT,
    iapid INT,
    type INT,
    cost INT
);
