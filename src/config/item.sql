CREATE TABLE item_raw (
    id INT PRIMARY KEY,
    type INT,
    subtype INT,
    subtype2 INT,
    tab INT,
    sub_tab INT,
    name TEXT,
    desc TEXT,
    icon TEXT,
    ddna_name TEXT,
    star INT,
    rarity INT,
    manual_use INT,
    refill_policy INT,
    overflow BOOL,
    max_count INT,
    relate_id INT,
    p1 INT,
    p2 INT,
    p3 INT,
    p4 INT,
    get_item INT_LIST,
    special_show INT,
    fusion_get_item INT_LIST
);

CREATE TABLE item_package_raw (
    id INT PRIMARY KEY,
    item1_id INT,
    item1_num INT,
    item2_id INT,
    item2_num INT,
    item3_id INT,
    item3_num INT,
    item4_id INT,
    item4_num INT,
    item5_id INT,
    item5_num INT,
    item6_id INT,
    item6_num INT,
    item7_id INT,
    item7_num INT,
    item8_id INT,
    item8_num INT,
    item9_id INT,
    item9_num INT,
    item10_id INT,
    item10_num INT
);

CREATE TABLE item_pool_raw (
    id INT PRIMARY KEY,
    Pool_id INT,
    item_id INT,
    item_num INT,
    weightiness INT,
    alias TEXT,
    pool_type INT
);

CREATE TABLE item_refill_raw (
    id INT PRIMARY KEY,
    refill_time_type INT,
    refill_time INT,
    refill_type INT,
    refill_item_count INT
);

CREATE TABLE get_item_raw (
    id INT PRIMARY KEY,
    type INT,
    url TEXT,
    p1 INT,
    p2 INT,
    p3 INT,
    p4 INT,
    icon TEXT
);

CREATE TABLE item_bag_raw (
    id INT PRIMARY KEY,
    tab INT,
    tab_name TEXT,
    sub_tab INT,
    sub_name TEXT
);

CREATE TABLE Item_limit_in_formation_raw (
    id INT PRIMARY KEY,
    type INT,
    parm INT
);

CREATE TABLE item_merge_info_raw (
    id INT PRIMARY KEY,
    type INT,
    merge_consume_id INT,
    row INT,
    column INT
);

CREATE TABLE item_merge_consume_raw (
    id INT PRIMARY KEY,
    item_id INT,
    item_num INT,
    consume_item1_id INT,
    consume_item1_num INT,
    consume_item2_id INT,
    consume_item2_num INT,
    price_item_id INT,
    price_item_num INT
);

CREATE TABLE fragment_info_raw (
    id INT PRIMARY KEY,
    ship_id INT,
    need_item INT,
    need_num INT,
    if_repeat INT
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
