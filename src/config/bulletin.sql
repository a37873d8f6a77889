CREATE TABLE bulletin_info_raw (
    id INT PRIMARY KEY,
    open_time INT,
    close_time INT,
    type INT,
    tab_order INT,
    picture TEXT,
    title TEXT,
    body TEXT
);
