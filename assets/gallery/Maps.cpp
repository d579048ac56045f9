/*
 * Computes the gallery's two images by arithmetic alone. Scatter hashes two integers into a
 * repeatable fraction, SmoothNoise takes its gradient directions from that, and Crests sums eight
 * octaves of the noise into ridges. MountainHeight lays those ridges over a few broad bumps, and
 * DrawMountains samples it into a height map. The marbled paper uses no noise, only sines that
 * bend its stripes.
 */
#include "gallery/Maps.h"

#include <QImage>

#include <algorithm>
#include <cmath>
#include <numbers>

namespace zelto::gallery {
namespace {

/// Smooth noise from about -1 to 1, with a hill or a hollow in each unit square.
double SmoothNoise(double x, double y)
{
    // Floor, not a cast, which would round -0.3 to 0; here it gives column -1 and u = 0.7.
    const int column = static_cast<int>(std::floor(x)), row = static_cast<int>(std::floor(y));
    const double u = x - column, v = y - row;
    const auto slope = [&](int i, int j) {
        const double angle = 2 * std::numbers::pi * Scatter(column + i, row + j);
        return std::cos(angle) * (u - i) + std::sin(angle) * (v - j);
    };
    // The weight is flat at both ends, so no creases show along the borders of the squares.
    const auto mix = [](double from, double to, double t) { return from + (to - from) * t * t * (3 - 2 * t); };
    return 1.5 * mix(mix(slope(0, 0), slope(1, 0), u), mix(slope(0, 1), slope(1, 1), u), v);
}

/// Sharp crests, which are the rougher the higher they are; from 0 to about 1.
double Crests(double x, double y)
{
    double height = 0, amplitude = 0.5, roughness = 1;
    for (int octave = 0; octave < 8; ++octave) {
        // Highest where the noise passes through zero, which makes sharp ridges.
        const double crest = 1 - std::abs(SmoothNoise(x, y));
        height += amplitude * roughness * crest * crest;
        // Damps the next octave in hollows: a crest of 0.5 leaves 0.575 of it, one above 0.76 all.
        roughness = std::min(0.25 + 1.3 * crest * crest, 1.0);
        amplitude *= 0.46;
        // Turns the point by about 37 degrees and doubles its scale, so that the octaves do not
        // line up. The new x waits in turnedX because y still needs the old one.
        const double turnedX = 1.6 * x - 1.2 * y + 5.3;
        y = 1.2 * x + 1.6 * y + 1.7;
        x = turnedX;
    }
    return height;
}

struct Massif {
    double x, y, width, depth, height;
};

constexpr Massif kMassifs[] = {
    {0.12, 0.62, 0.3, 0.26, 0.9},     {-0.42, 0.72, 0.3, 0.24, 0.62},   {0.72, 0.7, 0.3, 0.28, 0.62},
    {-0.68, 0.05, 0.34, 0.26, 0.55},  {0.66, -0.08, 0.3, 0.22, 0.4},    {-0.3, -0.5, 0.2, 0.06, 0.075},
    {0.11, -0.56, 0.055, 0.035, 0.05},
};

} // namespace

double Scatter(int first, int second)
{
    // Unsigned arithmetic wraps in a defined way, also for negative arguments.
    uint32_t bits = static_cast<uint32_t>(first) * 0x9e3779b1u + static_cast<uint32_t>(second) * 0x85ebca77u + 12345;
    bits = (bits ^ bits >> 15) * 0x2c1b3c6du;
    bits = (bits ^ bits >> 12) * 0x297a2d39u;
    return (bits ^ bits >> 15) / 4294967296.0;
}

double MountainHeight(double x, double y)
{
    double mass = 0;
    for (const Massif& massif : kMassifs) {
        const double across = (x - massif.x) / massif.width, along = (y - massif.y) / massif.depth;
        mass += massif.height * std::exp(-across * across - along * along);
    }
    constexpr double kLakeBed = 0.035;
    // Far from the massifs the bed stays flat, below kLakeHeight. The cap at 1 keeps the 16-bit
    // value in DrawMountains from overflowing.
    return mass < 0.005 ? kLakeBed : std::min(kLakeBed + mass * (0.45 + 0.6 * Crests(4.2 * x + 3, 4.2 * y + 8)), 1.0);
}

QImage DrawMountains()
{
    constexpr int kSide = 1000;
    QImage image(kSide, kSide, QImage::Format_Grayscale16);
    for (int row = 0; row < kSide; ++row) {
        auto* heights = reinterpret_cast<uint16_t*>(image.scanLine(row));
        for (int column = 0; column < kSide; ++column) {
            // The top row is y = 1, the far side.
            const double height = MountainHeight(2.0 * column / (kSide - 1) - 1, 1 - 2.0 * row / (kSide - 1));
            heights[column] = static_cast<uint16_t>(0xffff * height);
        }
    }
    return image;
}

/// Stripes of ink, drawn through with a comb and then swirled. The picture joins itself on all sides.
QImage DrawMarbledPaper()
{
    constexpr QRgb kInks[] = {0x0b1d3a, 0x123c5e, 0x0b1d3a, 0x1d6a80, 0x0e2a4c, 0xc9a45c, 0x0b1d3a, 0x16507a,
                              0x08142b, 0x5aa5a8, 0x123c5e, 0x08142b, 0x6e2440, 0x0e2a4c};
    constexpr int kSide = 1200, kInkCount = std::ssize(kInks);
    constexpr double kTurn = 2 * std::numbers::pi;
    QImage image(kSide, kSide, QImage::Format_RGB32);
    for (int row = 0; row < kSide; ++row) {
        auto* pixels = reinterpret_cast<QRgb*>(image.scanLine(row));
        for (int column = 0; column < kSide; ++column) {
            double x = double(column) / kSide, y = double(row) / kSide;
            // Whole numbers of waves across the picture let its edges meet.
            x += 0.05 * std::sin(kTurn * 2 * y);
            y += 0.04 * std::sin(kTurn * 2 * x);
            y += 0.075 * std::pow(std::abs(std::sin(kTurn * 5 * x)), 0.6);
            // Five rounds of the inks, 70 stripes. The 1 added to y keeps the index positive where
            // the waves push y below 0.
            const double stripe = (y + 1) * 5 * kInkCount;
            const double uneven = stripe + 0.35 * std::sin(stripe * kTurn * 3 / kInkCount);
            pixels[column] = 0xff000000 | kInks[static_cast<int>(uneven) % kInkCount];
        }
    }
    return image.scaledToWidth(kSide * 2 / 3, Qt::SmoothTransformation);
}

} // namespace zelto::gallery
