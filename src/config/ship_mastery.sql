CREATE TABLE mastery_info_raw (
    id INT PRIMARY KEY,
    branch INT,
    row INT,
    column INT,
    pre_mastery INT_LIST,
    change_attribute INT,
    skill INT,
    equipment_set_enhance FLOAT,
    name TEXT,
    desc TEXT,
    consume_mastery1_num INT,
    consume_mastery2_num INT,
    consume_mastery3_num INT,
    is_closed BOOL
);
