#pragma once

void SetUpToolkit();
