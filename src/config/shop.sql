CREATE TABLE shop_raw (
    id INT PRIMARY KEY,
    goods_item_id INT,
    goods_item_amount INT,
    price_item_id INT,
    price_item_amount FLOAT
);
