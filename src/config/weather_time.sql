CREATE TABLE weather_info_raw (
    id INT PRIMARY KEY,
    weather_type INT,
    prefab TEXT,
    enhance_id INT_LIST,
    name TEXT,
    desc TEXT
);

CREATE TABLE time_info_raw (
    id INT PRIMARY KEY,
    enhance_id INT_LIST,
    name TEXT,
    desc TEXT
);

CREATE TABLE time_weather_enhance_raw (
    id INT PRIMARY KEY,
    type INT,
    is_buff BOOL,
    change_attr_id INT
);
