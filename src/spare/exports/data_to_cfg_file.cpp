/*
 * Formats sphere bounds and saves finished texts; a failed write ends up in the log, not with the
 * caller.
 */
#include "spare/exports/data_to_cfg_file.h"

#include "base/log.h"
#include "engine/files.h"

void DataToCfgFile::Write(const std::filesystem::path& file, const std::string& text) {
    try {
        WriteFile(file, text);
        LogInfo("Export {} Success", file.string());
    } catch (const std::exception& error) {
        LogError("Export {} Failed: {}", file.string(), error.what());
    }
}

void DataToCfgFile::ExportSphereBounds(const std::filesystem::path& file, const Vector3& center, float radius) {
    // Doubled braces come out as single ones, since fmt reserves single ones for values.
    Write(file,
          fmt::format("sphere_bounds {{\r\n center {{\r\n     x:{:.3f}\r\n     y:{:.3f}\r\n     z:{:.3f}\r\n }}\r\n"
                      " radius:{:.3f}\r\n}}\r\n",
                      center.x, center.y, center.z, radius));
}
