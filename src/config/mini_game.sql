CREATE TABLE mini_game_info_raw (
    id INT PRIMARY KEY,
    part INT,
    type INT,
    relate_id INT,
    locked_has_progress BOOL,
    name TEXT,
    desc TEXT,
    icon INT,
    reward INT,
    reward_in_temp_bag INT,
    auto_claim_reward BOOL
);

CREATE TABLE mini_game_chapter_reward_raw (
    id INT PRIMARY KEY,
    part INT,
    level_num INT,
    reward INT,
    reward_num INT,
    reward_in_temp_bag INT
);
