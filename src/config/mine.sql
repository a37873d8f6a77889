CREATE TABLE mine_info_raw (
    id INT PRIMARY KEY,
    product_item INT,
    production INT,
    capacity INT,
    consume_item INT,
    consume_num INT
);
