CREATE TABLE attribute_raw (
    id INT PRIMARY KEY,
    attr_name TEXT,
    excel_name TEXT,
    not_exist_in_table BOOL,
    default_value FLOAT,
    show_type INT,
    upgrade_in_function INT,
    "order" INT,
    crewinfo_show BOOL,
    attr_power FLOAT
);

CREATE TABLE change_attributes_raw (
    id INT PRIMARY KEY,
    attributes_id INT,
    type INT,
    value FLOAT
);
