CREATE TABLE skill_uprade_raw (
    id INT PRIMARY KEY,
    damage_add FLOAT,
    CD_reduce INT,
    trigger_probability_add FLOAT,
    heal_add FLOAT,
    shield_add FLOAT,
    upgrade_weight INT
);

CREATE TABLE skill_uprade_consume_raw (
    id INT PRIMARY KEY,
    upgrade_need_item INT,
    upgrade_need_item_num INT,
    item_id INT_LIST
);
