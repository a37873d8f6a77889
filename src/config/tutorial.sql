CREATE TABLE tutorial_raw (
    id INT PRIMARY KEY,
    prev_id INT,
    pre_condition INT,
    item_pkg INT,
    res_type INT_LIST,
    res_cnt INT_LIST,
    item_type INT_LIST,
    item_cnt INT_LIST,
    campaign_lv INT,
    ship_id INT_LIST,
    crew_id INT_LIST,
    type INT,
    config_name TEXT,
    is_batch_op INT,
    trigger_page_url TEXT,
    trigger_param_type INT,
    trigger_param1 INT,
    is_over_write BOOL
);

CREATE TABLE tutorial_end_raw (
    id INT PRIMARY KEY,
    reserve INT
);
