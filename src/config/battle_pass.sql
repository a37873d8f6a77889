CREATE TABLE battlepass_activity_info_raw (
    id INT PRIMARY KEY,
    relate_item_id INT,
    daily_task_num INT,
    period_task_init_num INT,
    period_task_gen_time INT,
    period_task_gen_num INT,
    vip_extra_reward INT_LIST,
    vip_extra_reward_points INT,
    normal_pay_iap_id INT,
    high_pay_iap_id INT,
    one_lv_pay_iap_id INT,
    one_lv_extra_reward_points INT,
    ten_lv_pay_iap_id INT,
    ten_lv_extra_reward_points INT,
    max_lv_pay_iap_id INT,
    max_lv_extra_reward_points INT,
    button_title TEXT,
    button_icon TEXT
);

CREATE TABLE battlepass_info_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    need_item_num INT,
    reward_free_item_id INT,
    reward_free_item_num INT,
    reward_pay_item1 INT,
    reward_pay_item1_num INT,
    reward_pay_item2 INT,
    reward_pay_item2_num INT,
    is_reward_tips BOOL
);

CREATE TABLE battlepass_task_daily_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    desc TEXT,
    target INT,
    reward INT
);

CREATE TABLE battlepass_task_raw (
    id INT PRIMARY KEY,
    activity_id INT,
    desc TEXT,
    target INT,
    reward INT
);
