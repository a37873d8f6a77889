CREATE TABLE skill_aura_raw (
    id INT PRIMARY KEY,
    aura_type INT,
    nation_limit INT_LIST,
    ship_type_limit INT_LIST,
    ship_color_limit INT_LIST,
    mode_limit INT_LIST,
    arua_effect INT_LIST,
    stat_type INT,
    mode_sub_type INT,
    nation_multi INT_LIST,
    super_aura_type INT
);
