CREATE TABLE nation_war_opentime_raw (
    id INT PRIMARY KEY,
    open_id INT_LIST
);

CREATE TABLE nation_war_star_reward_raw (
    id INT PRIMARY KEY,
    need_stars INT,
    reward INT
);
