// Prints what each function makes of arbitrary arguments, as one number. Run on both variants of the library
// (core/simd.h) it has to print the same: results don't depend on the processor, down to the last bit. So it does on
// the library from before and after a change that is to leave results alone:
//
//   LD_LIBRARY_PATH=.../before/lib build/native/bin/variants 20 > before.txt    20 rounds, where one is usual
//
// Functions with plain arguments come from the headers by themselves (tests/CMakeLists.txt), and what they are called
// with follows from the types and names of their parameters. Functions that need a specification are called by hand.
#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <limits>
#include <random>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

#include "ozri.h"

namespace {

// The one source of all arguments. Each draw moves it on, so an additional draw anywhere changes
// the arguments that follow, and with them the sums.
std::mt19937 randomBits;
int rounds = 1;

// Images are rows of pixels as wide as they come, somewhere within a block.
constexpr int widest = 75, highest = 7, tallest = 20,
              step = widest * 4 * 8 + 8;  // whole elements: two NaN give either one
// An image starts 7 rows of 2408 bytes into its block and has 23 rows from there to the end. The
// rows in front are there for functions that read above the image.
constexpr size_t beforeImage = 7 * step, imageBytes = 30 * step;

// Integers are shifted right by 0, 7 or 14 bits, so that 32-bit ones come in different magnitudes:
// after 14 bits at most 2^18 - 1 is left. One floating-point number in 64 or so is an unusual one;
// the others lie within 128 of zero where bits is odd, and within 2 where it is even.
template <class T> T arbitrary() {
  const uint32_t bits = randomBits();
  if constexpr (!std::is_floating_point_v<T>) return static_cast<T>(bits >> bits % 3 * 7);
  using Limits = std::numeric_limits<T>;
  constexpr T unusual[] = {0, -T(0), Limits::infinity(), -Limits::infinity(), Limits::max(), Limits::denorm_min()};
  if (bits % 64 == 0) return unusual[bits / 64 % 6];
  return static_cast<T>(static_cast<int32_t>(bits)) / (bits % 2 ? T(0x1p24) : T(0x1p30));
}

// A value that is listed twice comes up twice as often, as 0 does for points.
template <class T> T oneOf(std::initializer_list<int> values) {
  return static_cast<T>(values.begin()[randomBits() % values.size()]);
}

// Goes on from the sum it is given, so blocks can be chained and their order counts. Eight bytes
// are taken at a time, then the rest one by one.
uint64_t sumOf(std::span<const uint8_t> all, uint64_t sum) {
  uint64_t word;
  for (; all.size() >= sizeof word; all = all.subspan(sizeof word)) {
    std::memcpy(&word, all.data(), sizeof word);
    sum = (sum ^ word) * 0x9E3779B97F4A7C15;
    // A product carries changes upward only; this brings the high bits back down, so that they
    // reach all of the next product.
    sum ^= sum >> 32;
  }
  for (uint8_t byte : all) sum = (sum ^ byte) * 0x100000001B3;
  return sum;
}

void print(uint64_t sum, const char* name) { std::printf("%016llx %s\n", static_cast<unsigned long long>(sum), name); }

// Shared by all calls and never cleared between them. Neither goes into a sum, so functions may
// leave anything in them.
std::vector<uint8_t> spec(1 << 18), buffer(1 << 23);

// What a call's pointers point to: part of the result, but for work buffers.
class Memory {
 public:
  template <class T> T* arbitraryImage() {
    // Blocks are added when a call needs more than any before it. Pointers handed out earlier stay
    // good, since growing the outer vector moves the inner ones without moving their bytes.
    if (used == blocks.size()) blocks.emplace_back(imageBytes);
    // Drawn once per type, at its first use, and so from wherever the generator is then. Running
    // the functions in another order can therefore change these numbers, and sums are to be
    // compared for the same list of functions.
    static const std::vector<T> many = [] {
      std::vector<T> all(2 * imageBytes / sizeof(T));
      for (T& element : all) element = arbitrary<T>();
      return all;
    }();
    uint8_t* const block = blocks[used++].data();
    // Starts at a random element of the first half, so a whole block of numbers always follows.
    // The margins are filled as well, and as sum() covers them, a write outside the image shows.
    std::memcpy(block, &many[randomBits() % (many.size() / 2)], imageBytes);
    return reinterpret_cast<T*>(block + beforeImage);
  }
  // The blocks are kept for the next call; sum() leaves out those it doesn't use.
  void startAgain() { used = 0; }
  uint64_t sum() const {
    uint64_t sum = 0;
    for (size_t i = 0; i < used; ++i) sum = sumOf(blocks[i], sum);
    return sum;
  }

 private:
  std::vector<std::vector<uint8_t>> blocks;
  size_t used = 0;
} memory;

// Arguments in turn, by the declaration of the function's parameters.
class Arguments {
 public:
  Arguments(std::string_view parameters, int width) : parameters(parameters), width(width) {}

  // Cuts the next parameter off the text and keeps its name, the part after the last space or
  // asterisk: "const float* src, int32_t srcStep" gives src, then srcStep. The type picks the
  // overload of value() and the name picks the case within it, so calls have to follow the order
  // of the declaration.
  template <class T> T next() {
    const std::string_view all = parameters.substr(0, parameters.find(','));
    parameters.remove_prefix(std::min(all.size() + 1, parameters.size()));
    name = all.substr(all.find_last_of(" *") + 1);
    if constexpr (std::is_pointer_v<T>)
      return pointer<std::remove_const_t<std::remove_pointer_t<T>>>();
    else
      return value(T());
  }

 private:
  bool says(std::string_view word) const { return name.find(word) != name.npos; }

  template <class E> E* pointer() {
    if constexpr (std::is_pointer_v<E>) {
      using Element = std::remove_const_t<std::remove_pointer_t<E>>;
      // Each list of planes takes 8 of the 40 entries. The pointer returned is to the third of
      // them, so two planes lie before it and five after it. The list is a member, so this object
      // has to outlive the call.
      for (int i = 0; i < 8; ++i) planes[plane + i] = memory.arbitraryImage<Element>();
      plane += 8;
      return static_cast<E*>(static_cast<void*>(planes + plane - 6));  // filters look at the planes around
    } else if constexpr (std::is_void_v<E>) {
      return buffer.data();
    } else if constexpr (std::is_arithmetic_v<E>) {
      // Matches buffer and Buffer alike. A name that also has Size in it is for a number the
      // function writes, which belongs in the sum, so it gets a block.
      if (says("uffer") && !says("Size")) return reinterpret_cast<E*>(buffer.data());
      E* const image = memory.arbitraryImage<E>();
      // Orders have to be of channels that exist: width 1 gives 1, 2, 0, 1.
      if (says("dstOrder"))
        for (int i = 0; i < 4; ++i) image[i] = static_cast<E>((i + width) % 3);
      if (says("coeffs") || says("Quad")) mapping(image);
      // Positions run from 0 to just under 64 in steps of 1/64, and so fall both inside and
      // outside of smaller images. They fill 14 rows, twice the highest image.
      if constexpr (std::is_same_v<E, float>)  // positions in the image
        if (says("Map"))
          for (int i = 0; i < 2 * highest * step / 4; ++i) image[i] = static_cast<float>(randomBits() % 4096) / 64;
      return image;
    } else {
      return reinterpret_cast<E*>(memory.arbitraryImage<float>());
    }
  }

  // A little off the identity, or off the corners of the image.
  template <class E> void mapping(E* to) const {
    // Ones at 0, 4 and 8 are the diagonal of a 2 x 3 matrix as well as of a 3 x 3 one, with up to
    // 63/1024 added to each number. Corners are moved by up to 63/32 of a pixel.
    const double right = width - 1, bottom = highest - 1, corners[] = {0, 0, right, 0, right, bottom, 0, bottom};
    for (int i = 0; i < 12; ++i)
      to[i] = static_cast<E>(randomBits() % 64 / (says("Quad") ? 32. : 1024.) +
                             (says("Quad") ? corners[i % 8] : i % 4 == 0));
  }

  // The first word that fits decides, so longer words have to come before those they contain: a
  // PlaneStep also says Step.
  int32_t value(int32_t) const {
    if (says("PlaneStep")) return step * 4;
    if (says("Step")) return step;
    if (says("numChannels")) return oneOf<int32_t>({1, 3, 4});
    if (says("scaleFactor")) return oneOf<int32_t>({-3, -2, -1, 0, 1, 2, 3, 8});
    if (says("Border") || says("anchor")) return oneOf<int32_t>({0, 1, 2});
    if (says("algType"))
      return oneOf<int32_t>({0, 1, 2}) | oneOf<int32_t>({0, 0x100, 0x200}) | oneOf<int32_t>({0, 0x10000, 0x20000});
    if (says("maskSize") || says("kernelSize")) return oneOf<int32_t>({3, 5, 7});
    return oneOf<int32_t>({1, 2, 3, 4, 5, 8});
  }
  OzriRoiSize value(OzriRoiSize) const {
    if (says("mask") || says("kernel") || says("tpl") || says("block"))
      return {oneOf<int32_t>({1, 3, 5, 9}), oneOf<int32_t>({1, 3, 4, 7})};
    // Heights go through 1 to 7 as the width grows: width 7 has 7 rows and width 8 has 1 again.
    // Destinations are 4 larger both ways, and value(OzriRect) covers just the source.
    const OzriRoiSize size = {width, (width - 1) % highest + 1};
    return says("dst") ? OzriRoiSize{size.width + 4, size.height + 4} : size;
  }
  OzriPoint value(OzriPoint) const { return {oneOf<int32_t>({0, 0, 1}), oneOf<int32_t>({0, 0, 1})}; }
  OzriRect value(OzriRect) const { return {0, 0, width, (width - 1) % highest + 1}; }
  OzriVolumeSize value(OzriVolumeSize) const { return {says("kernel") ? 3 : width, 2, 2}; }
  OzriCuboid value(OzriCuboid) const { return {0, 0, 0, width, 2, 2}; }
  OzriBorderType value(OzriBorderType) const { return oneOf<OzriBorderType>({1, 3, 6, 7, 0x31, 0xC3, 0xF0}); }
  OzriInterpolation value(OzriInterpolation) const { return oneOf<OzriInterpolation>({1, 2, 4, 5, 6, 7, 16}); }
  OzriMaskSize value(OzriMaskSize) const { return oneOf<OzriMaskSize>({Mask3x3, Mask5x5}); }
  OzriMirrorAxis value(OzriMirrorAxis) const {
    // Axes 3 and 4 are left out for widths above tallest, the same limit that runWith sets for
    // functions that transpose.
    return static_cast<OzriMirrorAxis>(randomBits() % (width <= tallest ? 5 : 3));
  }
  OzriNormType value(OzriNormType) const { return oneOf<OzriNormType>({NormL1, NormL2}); }
  OzriDataType value(OzriDataType) const { return oneOf<OzriDataType>({1, 5, 7, 13, 19}); }
  // Takes the types without an overload of their own, which are preferred where they fit exactly.
  template <class T> T value(T) const {
    if constexpr (std::is_enum_v<T>)
      return static_cast<T>(randomBits() % 5);
    else
      return arbitrary<T>();
  }

  std::string_view parameters, name;
  int width;
  void* planes[40] = {};
  int plane = 0;
};

// Each function starts from the same seed, so the draws of those before it don't shift its own.
// Statuses go into the sum too, so a call that is refused still counts, by its status and by what
// it left in memory.
void runWith(const char* name, std::string_view parameters, const std::function<OzriStatus(Arguments&)>& call) {
  randomBits.seed(1);
  uint64_t sum = 0;
  const int most = std::strstr(name, "Transpose") ? tallest : widest;
  for (int round = 0; round < rounds; ++round)
    for (int width = 1; width <= most; width += width % 3 + 1) {
      memory.startAgain();
      Arguments arguments(parameters, width);
      sum = sum * 31 + static_cast<uint32_t>(call(arguments));
      sum = sum * 31 + memory.sum();
    }
  print(sum, name);
}

template <class... T> void run(const char* name, std::string_view parameters, OzriStatus (*function)(T...)) {
  // The arguments of a plain call may be evaluated in any order, but those in a braced list go
  // from left to right. next() needs that, as each call of it takes the next parameter from the
  // text.
  struct Call {
    OzriStatus status;
    Call(OzriStatus (*function)(T...), T... all) : status(function(all...)) {}
  };
  runWith(name, parameters, [=](Arguments& arguments) {
    return Call{function, arguments.next<T>()...}.status;  // braces: the arguments come in turn
  });
}

// ---- By hand: work(n, from, to) is called for sides n of 8 to 47, and tells its status. `from` holds numbers like
// those of images, `to` is the result.

template <class T, class Work> void runOn(const char* name, Work work) {
  randomBits.seed(1);
  // The sizes limit what work may touch. The largest results are volumes of doubles, with 9 planes
  // of 24 lines of 512 bytes: 110592 bytes.
  std::vector<uint8_t> from(1 << 18), to(150000);
  for (size_t i = 0; i < from.size(); i += sizeof(T)) {
    // Bytes take any value. Wider types are divided by 7, which gives floating-point numbers
    // digits after the point, up to about 7142.7.
    const T element = static_cast<T>(static_cast<T>(randomBits() % 50000) / T(sizeof(T) == 1 ? 1 : 7));
    std::memcpy(from.data() + i, &element, sizeof element);
  }
  uint64_t sum = 0;
  for (int n = 8; n < 48; ++n) {
    // All of the block is summed, so it is cleared to keep results of the last side out of this
    // one.
    std::fill(to.begin(), to.end(), 0);
    const OzriStatus status = work(n, reinterpret_cast<const T*>(from.data()), reinterpret_cast<T*>(to.data()));
    // Warnings are above StatusOk and pass; they go into the sum with the result.
    if (status < StatusOk) std::abort();  // a call that fails shows nothing
    sum = sumOf(to, sum * 31 + static_cast<uint32_t>(status));
  }
  print(sum, name);
}

// Volumes have n x 12 x 9 voxels, and three maps or 4 x 3 coefficients turn and enlarge them a little.
constexpr int lines = 12, planes = 9;

template <class T, class Resize, class Remap, class Warp>
void runVolumes(const char* resizeName, Resize resize, const char* remapName, Remap remap, const char* warpName,
                Warp warp) {
  // Lines have room for 64 elements and planes for 24 lines, enough for the largest destination
  // here, 60 x 20 x 12.
  constexpr int step = 64 * sizeof(T), planeStep = 24 * step;
  // Prints a line per method under the same name, so two outputs are to be compared line by line,
  // in order.
  for (OzriInterpolation method :
       {InterpolationNearest, InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationBSpline}) {
    runOn<T>(resizeName, [=](int n, const T* src, T* dst) {
      // Odd sides are enlarged and even ones reduced. 47 becomes 61.1, more than the 60 of the
      // destination, so the cut at its edge is covered too.
      const double factor = n % 2 ? 1.3 : 0.7;
      return resize(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, dst, step, planeStep,
                    {0, 0, 0, 60, 20, 12}, factor, 1.5, 1.2, 0.3, 0, 0, method, buffer.data());
    });
    runOn<T>(remapName, [=](int n, const T* src, T* dst) {
      static float maps[3][planes][lines][64];
      for (int z = 0; z < planes; ++z)
        for (int y = 0; y < lines; ++y)
          for (int x = 0; x < n; ++x) {
            // The first voxel maps to -0.5, so some positions lie outside the source.
            maps[0][z][y][x] = 0.9f * x + 0.2f * y - 0.5f;
            maps[1][z][y][x] = 0.8f * y + 0.1f * z;
            maps[2][z][y][x] = 0.9f * z + 0.07f * x - 0.1f;
          }
      // The maps lie without gaps, 12 lines to a plane, so their plane step is not that of the
      // images.
      return remap(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, **maps[0], **maps[1],
                   **maps[2], 64 * 4, lines * 64 * 4, dst, step, planeStep, {n, lines, planes}, method);
    });
    runOn<T>(warpName, [=](int n, const T* src, T* dst) {
      const double coeffs[] = {1.1, 0.2, 0.1, -0.5, -0.1, 1.2, 0.1, 0.3, 0.05, -0.1, 1.3, -0.2};
      return warp(src, {n, lines, planes}, step, planeStep, {0, 0, 0, n, lines, planes}, dst, step, planeStep,
                  {0, 0, 0, n, 20, 12}, coeffs, method, buffer.data());
    });
  }
}

template <class T, class Tap, class Init, class Filter> void runFilter(const char* name, Init init, Filter filter) {
  runOn<T>(name, [=](int n, const T* src, T* dst) {
    // Sides go through 1 to 10, 1 to 3 and 1 to 4 independently: n = 8 gives 9 x 3 x 1.
    const OzriVolumeSize kernel{n % 10 + 1, n % 3 + 1, n % 4 + 1};
    std::vector<Tap> taps(kernel.width * kernel.height * kernel.depth);
    for (Tap& tap : taps) tap = static_cast<Tap>(randomBits() % 2000) / static_cast<Tap>(n % 2 ? 7 : 100);
    auto* const prepared = reinterpret_cast<OzriVolumeFilterSpec*>(spec.data());
    init(taps.data(), kernel, prepared);
    constexpr int step = 64 * sizeof(T), planeStep = 24 * step;
    // These functions take the step between planes before the one between lines, the other way
    // round than resizing does.
    return filter(src, planeStep, step, dst, planeStep, step, {n, lines, planes}, BorderReplicate, nullptr, prepared,
                  buffer.data());
  });
}

void runYuv() {
  using U = uint8_t;
  // Both sides are even, as colour has half the resolution: n = 9 gives 18 x 8. The largest, 94 x
  // 46, is still below the smallest source, so images are only ever reduced.
  const auto smaller = [](int n) { return OzriRoiSize{2 * n & ~1, n & ~1}; };
  const auto yuv420 = [=](const char* name, OzriRoiSize src, auto init, auto resize) {
    runOn<U>(name, [=](int n, const U* from, U* to) {
      init(src, smaller(n));
      // Colour starts at 20000 in both blocks, past the largest brightness plane of 200 x 98 =
      // 19600 bytes.
      return resize(from, src.width, from + 20000, src.width, to, 128, to + 20000, 128, OzriPoint{0, 0}, smaller(n));
    });
  };
  for (OzriRoiSize src : {OzriRoiSize{96, 48}, OzriRoiSize{144, 96}, OzriRoiSize{200, 98}}) {
    yuv420(
        "ozriResizeYUV420Super_8u_P2R", src,
        [](auto src, auto dst) { ozriResizeYUV420SuperInit(src, dst, spec.data()); },
        [](auto... all) { return ozriResizeYUV420Super_8u_P2R(all..., spec.data(), buffer.data()); });
    for (int lobes : {2, 3})
      yuv420(
          "ozriResizeYUV420Lanczos_8u_P2R", src,
          [=](auto src, auto dst) { ozriResizeYUV420LanczosInit(src, dst, lobes, spec.data(), buffer.data()); },
          [](auto... all) {
            return ozriResizeYUV420Lanczos_8u_P2R(all..., BorderReplicate, nullptr, spec.data(), buffer.data());
          });
    runOn<U>("ozriResizeYUV422Linear_8u_C2R", [=](int n, const U* from, U* to) {
      ozriResizeYUV422LinearInit(src, smaller(n), spec.data());
      return ozriResizeYUV422Linear_8u_C2R(from, 2 * src.width, to, 256, {0, 0}, smaller(n), BorderReplicate, nullptr,
                                           spec.data(), buffer.data());
    });
    for (OzriInterpolation method :
         {InterpolationLinear, InterpolationCubic, InterpolationCubicBC, InterpolationLanczos})
      runOn<U>("ozriResizeYCbCr422_8u_C2R", [=](int n, const U* from, U* to) {
        // The rectangle leaves out two columns and a row, so the source doesn't start at its first
        // pixel.
        return ozriResizeYCbCr422_8u_C2R(from, src, 2 * src.width, {2, 1, src.width - 2, src.height - 1}, to, 256,
                                         smaller(n), method, buffer.data());
      });
  }
}

template <class T, class Hog> void runHog(const char* name, Hog hog) {
  runOn<T>(name, [=](int n, const T* src, T* dst) {
    // All lengths grow together with n % 5, from 4, 8, 4 and a window of 24 x 16 to 8, 16, 8 and
    // 48 x 32, so their ratios hold. The image is large enough for the windows at all three
    // positions.
    const OzriHogConfig config{0, 4 + n % 5, 8 + n % 5 * 2, 4 + n % 5, 9, 4, 0.2f, {24 + n % 5 * 6, 16 + n % 5 * 4}};
    auto* const prepared = reinterpret_cast<OzriHogSpec*>(spec.data());
    ozriHOGInit(&config, prepared);
    const OzriPoint at[] = {{0, 0}, {4 + n % 5, 0}, {3, 2}};
    return hog(src, 128 * sizeof(T), {n + 50, n + 34}, at, 3, reinterpret_cast<float*>(dst), prepared, BorderMirror, 0,
               buffer.data());
  });
}

// A turned image, by way of maps: sines make both the transform and the weights.
void runTurn() {
  runOn<double>("ozriGetRotateTransform, ozriRemap_64f_C1R", [](int n, const double* src, double* dst) {
    constexpr int side = 48, step = side * sizeof(double);
    static double maps[2][side][side];
    double coeffs[6];
    // Angles go from 56 to 329, which takes the sines and cosines through both signs.
    ozriGetRotateTransform(7 * n, 20, 30, coeffs);
    for (int y = 0; y < side; ++y)
      for (int x = 0; x < side; ++x)
        for (int i = 0; i < 2; ++i) maps[i][y][x] = coeffs[3 * i] * x + coeffs[3 * i + 1] * y + coeffs[3 * i + 2];
    return ozriRemap_64f_C1R(src, {side, side}, step, {0, 0, side, side}, *maps[0], step, *maps[1], step, dst, step,
                             {side, side}, InterpolationLanczos);
  });
}

void runBilateral() {
  runOn<uint8_t>("ozriFilterBilateralBorder_8u_C1R", [](int n, const uint8_t* src, uint8_t* dst) {
    auto* const prepared = reinterpret_cast<OzriBilateralBorderSpec*>(spec.data());
    ozriFilterBilateralBorderInit(BilateralGaussian, {n, n}, 3, DataType8u, 1, NormL1, 900, 9, prepared);
    return ozriFilterBilateralBorder_8u_C1R(src, 64, dst, 64, {n, n}, BorderReplicate, nullptr, prepared,
                                            buffer.data());
  });
}

}  // namespace

// The names are put together by the macro, so that the printed name is that of the function
// called.
#define RUN_VOLUMES(type, T)                                                                    \
  runVolumes<T>("ozrrResize_" #type "_C1V", ozrrResize_##type##_C1V, "ozrrRemap_" #type "_C1V", \
                ozrrRemap_##type##_C1V, "ozrrWarpAffine_" #type "_C1V", ozrrWarpAffine_##type##_C1V);
// What follows Tap is handed on to the init function in front of the data type. The integer taps
// need one more number there, given with its comma; for floating-point taps it stays empty.
#define RUN_FILTER(type, T, tapType, Tap, ...)                                               \
  runFilter<T, Tap>(                                                                         \
      "ozrrFilterBorder_" #type "_C1V_L, " #tapType,                                         \
      [](const Tap* taps, OzriVolumeSize size, OzriVolumeFilterSpec* spec) {                 \
        ozrrFilterBorderInit_##tapType##_L(taps, size, __VA_ARGS__ DataType##type, 1, spec); \
      },                                                                                     \
      ozrrFilterBorder_##type##_C1V_L);

int main(int argc, char** argv) {
  // More rounds go on drawing new arguments for the functions of functions.inc. Those called by
  // hand run once whatever the number.
  if (argc > 1) rounds = std::atoi(argv[1]);
#define FUNCTION(name, parameters) run(#name, parameters, name);
#include "functions.inc"
  // clang-format off
  RUN_VOLUMES(8u, uint8_t) RUN_VOLUMES(16u, uint16_t) RUN_VOLUMES(32f, float)
  RUN_FILTER(8u, uint8_t, 16s, int16_t, 100,) RUN_FILTER(16u, uint16_t, 16s, int16_t, 99,)
  RUN_FILTER(16s, int16_t, 16s, int16_t, 64,) RUN_FILTER(8u, uint8_t, 32f, float) RUN_FILTER(16u, uint16_t, 32f, float)
  RUN_FILTER(16s, int16_t, 32f, float) RUN_FILTER(32f, float, 32f, float) RUN_FILTER(64f, double, 64f, double)
  runYuv();
  runTurn();
  runHog<uint8_t>("ozriHOG_8u32f_C1R", ozriHOG_8u32f_C1R);
  runHog<float>("ozriHOG_32f_C1R", ozriHOG_32f_C1R);
  runBilateral();
  // clang-format on
}
