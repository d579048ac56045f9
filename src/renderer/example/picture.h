/* What the examples share: a picture that takes the tracer's pixels and is written as a PPM file. */
#ifndef PICTURE_H
#define PICTURE_H

#include <vextral2.h>

#include <math.h>
#include <stdio.h>
#include <stdlib.h>

typedef struct {
    const char* path;
    int width, height;
    unsigned char* rgb;
} Picture;

/* The tracer's colors are linear and may exceed 1; a screen wants them clamped and gamma-encoded. */
static inline int StorePixel(int x, int y, const PixelRecord* pixel, void* user)
{
    const Picture* picture = user;
    unsigned char* rgb = picture->rgb + 3 * ((size_t)y * picture->width + x);
    for (int i = 0; i < 3; ++i)
        rgb[i] = (unsigned char)(255 * pow(fmin(fmax(pixel->rgba[i], 0), 1), 1 / 2.2) + 0.5);
    return 0; /* go on */
}

/* A black picture of 16 : 9, after the arguments [picture.ppm [width]]. Ends the program when there can be none. */
static inline Picture NewPicture(int argc, char** argv, const char* default_path)
{
    const int width = argc > 2 ? atoi(argv[2]) : 960;
    if (width < 16 || width > 16384) {
        fprintf(stderr, "usage: %s [picture.ppm [width, 16 to 16384]]\n", argv[0]);
        exit(EXIT_FAILURE);
    }
    Picture picture = {argc > 1 ? argv[1] : default_path, width, width * 9 / 16, NULL};
    picture.rgb = calloc((size_t)picture.width * picture.height, 3);
    if (!picture.rgb) {
        fprintf(stderr, "out of memory\n");
        exit(EXIT_FAILURE);
    }
    return picture;
}

static inline VxHandle CreateViewFor(VxHandle scene, const Picture* picture)
{
    VxHandle view = CreateView(scene);
    SetViewResolution(scene, view, picture->width, picture->height);
    SetViewAspect(scene, view, (double)picture->width / picture->height);
    return view;
}

/* Writes and frees the picture, and returns the program's exit status. */
static inline int FinishPicture(Picture* picture)
{
    FILE* file = fopen(picture->path, "wb");
    int saved = file != NULL;
    if (file) {
        fprintf(file, "P6\n%d %d\n255\n", picture->width, picture->height);
        fwrite(picture->rgb, 3, (size_t)picture->width * picture->height, file);
        const int written = !ferror(file);
        saved = fclose(file) == 0 && written;
    }
    if (saved)
        printf("wrote %s\n", picture->path);
    else
        perror(picture->path);
    free(picture->rgb);
    return saved ? EXIT_SUCCESS : EXIT_FAILURE;
}

#endif
