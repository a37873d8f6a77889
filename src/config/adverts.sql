CREATE TABLE ads_info_raw (
    id INT PRIMARY KEY,
    ads_start_time TEXT,
    ads_reset_time INT,
    ads_max_use INT,
    ads_use_cd INT,
    ads_params INT_LIST
);
