CREATE TABLE fleet_achievement_raw (
    id INT PRIMARY KEY,
    achievement_id INT,
    level INT,
    reward_points INT,
    target INT,
    name TEXT,
    desc TEXT,
    icon TEXT
);

CREATE TABLE fleet_activity_task_raw (
    id INT PRIMARY KEY,
    star INT,
    target INT,
    desc TEXT
);

CREATE TABLE fleet_authority_raw (
    id INT PRIMARY KEY,
    position INT,
    member_count INT,
    can_setting BOOL,
    can_handle_position BOOL,
    can_invite BOOL,
    can_handle_application BOOL,
    can_kick_out BOOL,
    can_leave BOOL
);

CREATE TABLE fleet_flag_icon_raw (
    id INT PRIMARY KEY,
    type INT,
    color TEXT
);

CREATE TABLE fleet_required_cup_raw (
    id INT PRIMARY KEY,
    required_cup INT
);
