CREATE TABLE fleet_pvp_point_reward_raw (
    id INT PRIMARY KEY,
    rotation_id INT,
    rank_id INT,
    need_points INT,
    reward TEXT
);

CREATE TABLE fleet_pvp_task_reward_raw (
    id INT PRIMARY KEY,
    rotation_id INT,
    fleet_rank_id INT,
    fleet_task_target INT,
    desc TEXT,
    reward TEXT,
    icon INT
);

CREATE TABLE fleet_pvp_task_target_raw (
    id INT PRIMARY KEY,
    defend_or_attack INT,
    pre_task INT,
    title TEXT,
    desc_name TEXT,
    task_type INT,
    progress_count LONG,
    int_param1 INT,
    int_param2 INT,
    int_param3 INT,
    int_param4 INT,
    int_param5 INT,
    int_param6 INT,
    int_param7 INT,
    int_param8 INT
);
