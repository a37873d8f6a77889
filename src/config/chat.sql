CREATE TABLE block_words_raw (
    id INT PRIMARY KEY,
    block_words TEXT
);
