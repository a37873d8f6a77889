CREATE TABLE task_target_raw (
    id INT PRIMARY KEY,
    desc_name TEXT,
    type INT,
    task_key TEXT,
    progress_count LONG,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    int_param5 INT,
    int_param6 INT,
    int_param7 INT,
    int_param8 INT,
    jump_target_unlock_lv INT
);

CREATE TABLE task_daily_raw (
    id INT PRIMARY KEY,
    group_id INT,
    weight INT,
    desc TEXT,
    target INT,
    reward INT,
    reward_in_temp_bag INT,
    pre_condition INT_LIST
);

CREATE TABLE task_weekly_raw (
    id INT PRIMARY KEY,
    desc TEXT,
    pre_condition INT_LIST,
    target INT,
    reward INT,
    reward_in_temp_bag INT
);

CREATE TABLE task_monthly_raw (
    id INT PRIMARY KEY,
    desc TEXT,
    pre_condition INT_LIST,
    target INT,
    reward INT,
    reward_in_temp_bag INT
);

CREATE TABLE task_achievement_raw (
    id INT PRIMARY KEY,
    desc TEXT,
    target INT,
    reward INT
);

CREATE TABLE task_advanced_raw (
    id INT PRIMARY KEY,
    group_id INT,
    pre_condition INT_LIST,
    weight INT,
    desc TEXT,
    target INT,
    reward INT,
    reward_in_temp_bag INT
);

CREATE TABLE task_advanced_stage_reward_raw (
    id INT PRIMARY KEY,
    finish_task_num INT,
    reward INT
);

CREATE TABLE task_challenge_raw (
    id INT PRIMARY KEY,
    type INT,
    part INT,
    "order" INT,
    desc TEXT,
    desc_long TEXT,
    icon INT,
    target INT,
    reward INT,
    reward_in_temp_bag INT,
    locked_has_progress BOOL
);

CREATE TABLE task_challenge_part_reward_raw (
    id INT PRIMARY KEY,
    type INT,
    part INT,
    reward INT
);

CREATE TABLE task_progress_raw (
    id INT PRIMARY KEY,
    part INT,
    progress_task_type INT,
    desc TEXT,
    desc_long TEXT,
    target INT,
    reward INT,
    reward_in_temp_bag INT,
    locked_has_progress BOOL
);

CREATE TABLE task_progress_stage_reward_raw (
    id INT PRIMARY KEY,
    reward INT
);

CREATE TABLE task_novice_raw (
    id INT PRIMARY KEY,
    desc TEXT,
    target INT,
    reward INT,
    pre_condition INT_LIST,
    pre_task INT_LIST
);
