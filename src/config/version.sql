CREATE TABLE version_config_raw (
    id INT PRIMARY KEY,
    alias INT
);
