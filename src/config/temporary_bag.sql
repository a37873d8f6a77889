CREATE TABLE temp_bag_raw (
    id INT PRIMARY KEY,
    type INT,
    items TEXT,
    count_down INT,
    tag_type INT
);

CREATE TABLE temp_bag_supply_list_raw (
    id INT PRIMARY KEY,
    temp_bag_id INT_LIST,
    item_id INT_LIST
);
