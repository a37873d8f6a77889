CREATE TABLE review_crew_raw (
    id INT PRIMARY KEY,
    crew_slot1 INT,
    crew_slot2 INT,
    crew_slot3 INT,
    crew_slot4 INT,
    crew_slot5 INT,
    crew_slot6 INT,
    crew_slot1_mainattr INT,
    crew_slot2_mainattr INT,
    crew_slot3_mainattr INT,
    crew_slot4_mainattr INT,
    crew_slot5_mainattr INT,
    crew_slot6_mainattr INT
);

CREATE TABLE review_stagelist_raw (
    id INT PRIMARY KEY,
    stage_id INT,
    stage TEXT
);

CREATE TABLE review_fake_raw (
    id INT PRIMARY KEY,
    stage1 INT_LIST,
    stage2 INT_LIST,
    stage3 INT_LIST,
    stage4 INT_LIST,
    stage5 INT_LIST,
    stage6 INT_LIST,
    stage7 INT_LIST,
    stage8 INT_LIST,
    stage9 INT_LIST
);
