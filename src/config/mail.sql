CREATE TABLE sys_mail_raw (
    id INT PRIMARY KEY,
    type INT,
    sub_type INT,
    title TEXT,
    body TEXT,
    sender TEXT,
    reward INT,
    items TEXT,
    count_down INT,
    condition_id INT,
    link TEXT
);

CREATE TABLE sys_mail_event_raw (
    id INT PRIMARY KEY,
    mail_type INT,
    pre_condition INT,
    mail_id INT
);
