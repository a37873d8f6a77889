CREATE TABLE pre_condition_raw (
    id INT PRIMARY KEY,
    ddna_name TEXT,
    type INT,
    p1 INT,
    p2 INT,
    p3 INT,
    p4 INT,
    p5 INT
);

CREATE TABLE complex_condition_raw (
    id INT PRIMARY KEY,
    expr TEXT
);
