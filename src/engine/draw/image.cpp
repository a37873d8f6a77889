/*
 * Decodes PNG, JPEG and WebP pictures into RGBA pixels and writes PNG files. The format is
 * recognised from the first bytes, and each decoder's failure becomes a std::runtime_error, to
 * which loading from a file adds the path. Each size passes the same limit before pixels are
 * allocated. Render targets are images with a size but no pixels in memory.
 */
#include "engine/draw/image.h"
#include "base/gathered.h"
#include "engine/assets/assets.h"
#include "engine/files.h"

#include <fmt/core.h>
#include <jpeglib.h>
#include <png.h>
#include <webp/decode.h>

#include <algorithm>
#include <cmath>
#include <csetjmp>
#include <cstring>
#include <fstream>
#include <stdexcept>

namespace {

// Limits the size, because a small file may claim to contain a huge image.
bool IsFine(int64_t width, int64_t height) {
    // The area limit is 67108864 pixels: 8192 x 8192 passes, 16384 x 16384 doesn't. The 64-bit
    // parameters keep the product from overflowing.
    return width > 0 && height > 0 && width <= 16384 && height <= 16384 && width * height <= 1 << 26;
}

size_t PixelCount(int64_t width, int64_t height) {
    if (!IsFine(width, height)) throw std::runtime_error(fmt::format("a picture of {} x {} pixels", width, height));
    return static_cast<size_t>(width * height);
}

const uint8_t* Data(std::string_view bytes) { return reinterpret_cast<const uint8_t*>(bytes.data()); }

std::shared_ptr<Image> FromPng(std::string_view bytes) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    const auto fail = [&] {
        const std::string message = png.message;
        png_image_free(&png);
        throw std::runtime_error("a PNG picture that cannot be read: " + message);
    };
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) fail();
    if (!IsFine(png.width, png.height)) {
        // Must come before PixelCount, which throws here because the size was just refused, and
        // would skip the release.
        png_image_free(&png);
        PixelCount(png.width, png.height);
    }
    // Set after the header was read, it makes libpng convert whatever the file contains to four
    // bytes per pixel.
    png.format = PNG_FORMAT_RGBA;
    auto image = std::make_shared<Image>(static_cast<int>(png.width), static_cast<int>(png.height));
    // A row stride of 0 means rows without gaps, as Image stores them.
    if (!png_image_finish_read(&png, nullptr, &image->At(0, 0), 0, nullptr)) fail();
    return image;
}

struct JpegError {
    // Must stay the first member: error_exit casts the pointer to the manager to a JpegError.
    jpeg_error_mgr manager;
    jmp_buf jump;
    char message[JMSG_LENGTH_MAX];
};

// Has no local variables with destructors, because longjmp would skip them.
bool ReadJpeg(std::string_view bytes, JpegError& error, jpeg_decompress_struct& jpeg, Image*& image) {
    // Returns 0 when called directly. After an error, longjmp comes back here with 1, and the
    // function fails.
    if (setjmp(error.jump)) return false;
    jpeg_create_decompress(&jpeg);
    jpeg_mem_src(&jpeg, Data(bytes), bytes.size());
    jpeg_read_header(&jpeg, TRUE);
    if (!IsFine(jpeg.image_width, jpeg.image_height)) {
        std::strcpy(error.message, "too large");
        return false;
    }
    // A colour space of libjpeg-turbo, which fills alpha with 255.
    jpeg.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&jpeg);
    // The pointer belongs to the caller, so the image can still be freed after a jump.
    image = new Image(static_cast<int>(jpeg.output_width), static_cast<int>(jpeg.output_height));
    while (jpeg.output_scanline < jpeg.output_height) {
        auto* row = reinterpret_cast<JSAMPROW>(&image->At(0, static_cast<int>(jpeg.output_scanline)));
        jpeg_read_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_decompress(&jpeg);
    return true;
}

std::shared_ptr<Image> FromJpeg(std::string_view bytes) {
    JpegError error{};
    jpeg_decompress_struct jpeg{};
    jpeg.err = jpeg_std_error(&error.manager);
    // The library's own handler would end the process. This one keeps the message and jumps back
    // into ReadJpeg, which must still be running.
    error.manager.error_exit = [](j_common_ptr common) {
        auto* own = reinterpret_cast<JpegError*>(common->err);
        common->err->format_message(common, own->message);
        longjmp(own->jump, 1);
    };
    // Keeps the library's warnings off the error output.
    error.manager.output_message = [](j_common_ptr) {};
    Image* image = nullptr;
    const bool read = ReadJpeg(bytes, error, jpeg, image);
    // Runs after success and failure alike; the zeroed struct allows it even if creating the
    // decoder failed.
    jpeg_destroy_decompress(&jpeg);
    // Takes ownership before the throw below, so a partly read image is freed.
    std::shared_ptr<Image> result(image);
    if (!read) throw std::runtime_error(fmt::format("a JPEG picture that cannot be read: {}", error.message));
    return result;
}

std::shared_ptr<Image> FromWebp(std::string_view bytes) {
    int width = 0, height = 0;
    if (!WebPGetInfo(Data(bytes), bytes.size(), &width, &height))
        throw std::runtime_error("a WebP picture that cannot be read");
    // The constructor checks the size from the header before the decoder writes anything.
    auto image = std::make_shared<Image>(width, height);
    auto* pixels = reinterpret_cast<uint8_t*>(&image->At(0, 0));
    if (!WebPDecodeRGBAInto(Data(bytes), bytes.size(), pixels, size_t{4} * width * height, width * 4))
        throw std::runtime_error("a WebP picture that cannot be read");
    return image;
}

// Values outside 0 to 1 are clamped, and the rest rounded: 0.5 becomes 128.
uint8_t ToByte(float value) { return static_cast<uint8_t>(std::lrint(std::clamp(value, 0.0f, 1.0f) * 255)); }

}  // namespace

Pixel::Pixel(const Color& color) : r(ToByte(color.r)), g(ToByte(color.g)), b(ToByte(color.b)), a(ToByte(color.a)) {}

Image::Image(int width, int height, Pixel fill)
    : mWidth(width), mHeight(height), mPixels(PixelCount(width, height), fill) {}

std::shared_ptr<Image> Image::FromBytes(std::string_view bytes) {
    if (bytes.starts_with("\x89PNG")) return FromPng(bytes);
    if (bytes.starts_with("\xff\xd8")) return FromJpeg(bytes);
    // A WebP file has RIFF, four bytes of length, and then WEBP at position 8.
    if (bytes.starts_with("RIFF") && bytes.find("WEBP") == 8) return FromWebp(bytes);
    throw std::runtime_error("neither a PNG nor a JPEG nor a WebP picture");
}

std::shared_ptr<Image> Image::FromFile(const std::string& path) {
    const auto bytes = ReadFile(path);
    if (!bytes) throw std::runtime_error("cannot read the picture " + path);
    try {
        return FromBytes(*bytes);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}

std::shared_ptr<Image> Image::RenderTarget(int width, int height) {
    // Called only for its exception; the count isn't needed.
    PixelCount(width, height);
    // Starts with one pixel and then replaces the size, because constructing it at full size would
    // allocate memory for all pixels.
    auto image = std::make_shared<Image>(1, 1);
    image->mWidth = width;
    image->mHeight = height;
    image->mPixels.clear();
    return image;
}

std::string Image::ToPng() const {
    if (IsRenderTarget()) throw std::logic_error("a render target has to be read from the graphics device first");
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = mWidth;
    png.height = mHeight;
    png.format = PNG_FORMAT_RGBA;
    // Prefers speed to a small file.
    png.flags = PNG_IMAGE_FLAG_FAST;
    // An upper limit for the encoded size. Writing replaces it with the real size, to which the
    // string is then cut.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (png_image_write_to_memory(&png, bytes.data(), &size, 0, mPixels.data(), 0, nullptr)) {
        bytes.resize(size);
        return bytes;
    }
    throw std::runtime_error(fmt::format("cannot write a PNG picture: {}", png.message));
}

void Image::SavePng(const std::string& path) const {
    const auto bytes = ToPng();
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Flushing reveals errors of the buffered write; a file that couldn't be opened fails here
    // too.
    if (!file.flush()) throw std::runtime_error("cannot write the picture " + path);
}

void Image::Changed(int top, int bottom) {
    // Equal bounds mean that no change is recorded. Otherwise the range grows to cover both: rows
    // 10 to 20 and 30 to 40 become 10 to 40.
    if (mChangedTop == mChangedBottom) {
        mChangedTop = top;
        mChangedBottom = bottom;
    } else {
        mChangedTop = std::min(mChangedTop, top);
        mChangedBottom = std::max(mChangedBottom, bottom);
    }
    ++mVersion;
}

GATHERED(Assets& assets) {
    for (const char* extension : {".png", ".jpg", ".webp"})
        assets.AddLoader(extension,
                         [](const std::string& bytes, const std::string&) { return Image::FromBytes(bytes); });
}
