CREATE TABLE market_goods_info_raw (
    id INT PRIMARY KEY,
    item_id INT,
    item_group INT,
    purchase_item INT,
    purchase_price INT_LIST,
    item_weight INT,
    min_player_level INT,
    max_player_level INT,
    limit_month INT
);

CREATE TABLE market_info_raw (
    id INT PRIMARY KEY,
    unlock_price INT,
    unlock_item INT
);

CREATE TABLE market_refresh_rule_raw (
    id INT PRIMARY KEY,
    item_group INT,
    item_guaranteed INT,
    weight INT
);
