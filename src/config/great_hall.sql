CREATE TABLE hall_ui_raw (
    id INT PRIMARY KEY,
    upgrade_id INT,
    row INT,
    column INT
);

CREATE TABLE hall_upgrade_raw (
    id INT PRIMARY KEY,
    upgrade_id INT,
    color INT,
    upgrade_level INT,
    change_attr INT,
    upgrade_item INT_LIST,
    upgrade_price_item INT,
    upgrade_price INT
);
