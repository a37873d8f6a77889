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
