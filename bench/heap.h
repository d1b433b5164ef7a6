/*
 * Adds up malloc's blocks in use, mapped ones included, in millions of bytes.
 */
#pragma once

#include <malloc.h>

inline double HeapMegabytes()
{
    const auto heap = mallinfo2();
    return (heap.uordblks + heap.hblkhd) / 1e6;
}
