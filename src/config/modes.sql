CREATE TABLE mode_list_raw (
    id INT PRIMARY KEY,
    type INT,
    "order" INT,
    isOpen INT,
    name TEXT,
    icon TEXT,
    picture TEXT,
    jump_to TEXT,
    sys_function_type INT,
    sub_type INT
);
