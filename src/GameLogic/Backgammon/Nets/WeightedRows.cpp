/*
 * Adds chosen rows of a matrix, each times a factor, to a sum; listTerms picks the rows by finding
 * the inputs that are not zero. One inlined body is compiled both for the baseline and for AVX2,
 * and the choice is made once at run time. Whichever runs, an element of the sum takes its terms
 * in list order, so rounding does not depend on the vector width.
 */
#include "WeightedRows.h"

#include <bit>
#include <cstring>
#if defined(__x86_64__)
#include <immintrin.h>
#endif

// Multiplying and adding must round separately everywhere, or builds would play differently
#if defined(__clang__)
#pragma STDC FP_CONTRACT OFF
#elif defined(__GNUC__)
#pragma GCC optimize("fp-contract=off")
#endif

namespace gamelogic {

namespace {

using Lanes = float __attribute__((vector_size(32)));
constexpr std::size_t laneCount = sizeof(Lanes) / sizeof(float);

//! The sums of `Groups` neighbouring groups of lanes stay in registers over all terms.
template <int Groups>
[[gnu::always_inline]] inline void addBlock(float* sum, const float* rows, std::size_t width,
                                            const RowTerm* terms, std::size_t count) {
    Lanes total[Groups];
    // memcpy puts no alignment demand on the caller's arrays, which reading through a Lanes
    // pointer would.
    std::memcpy(total, sum, sizeof total);
    for (std::size_t t = 0; t < count; ++t) {
        const float* row = rows + terms[t].row * width;
        const float factor = terms[t].factor;
        for (int g = 0; g < Groups; ++g) {
            Lanes weights;
            std::memcpy(&weights, row + g * laneCount, sizeof weights);
            total[g] += weights * factor;
        }
    }
    std::memcpy(sum, total, sizeof total);
}

[[gnu::always_inline]] inline void addAll(float* sum, const float* rows, std::size_t width,
                                          const RowTerm* terms, std::size_t count) {
    std::size_t j = 0;
    // Wide blocks go first and narrower ones take the rest: a width of 100 splits into 64, 32 and
    // 4 single elements.
    for (; j + 8 * laneCount <= width; j += 8 * laneCount)
        addBlock<8>(sum + j, rows + j, width, terms, count);
    for (; j + 4 * laneCount <= width; j += 4 * laneCount)
        addBlock<4>(sum + j, rows + j, width, terms, count);
    for (; j + laneCount <= width; j += laneCount)
        addBlock<1>(sum + j, rows + j, width, terms, count);
    for (; j < width; ++j)
        for (std::size_t t = 0; t < count; ++t)
            sum[j] += rows[terms[t].row * width + j] * terms[t].factor;
}

//! Which inputs are set cannot be foreseen, so there is no branch on them.
std::size_t listPlainly(const float* input, std::size_t from, std::size_t count, RowTerm* terms,
                        std::size_t found) {
    for (std::size_t k = from; k < count; ++k) {
        // Written before it is known to count; found moves on only for a nonzero input, otherwise
        // the next write replaces it. Inputs 0, 2, 0 return 1 with {1, 2} in front and a leftover
        // behind it, so terms needs room for count entries.
        terms[found] = {static_cast<int>(k), input[k]};
        found += input[k] != 0;
    }
    return found;
}

using Kernel = void (*)(float*, const float*, std::size_t, const RowTerm*, std::size_t);

void addBaseline(float* sum, const float* rows, std::size_t width, const RowTerm* terms, std::size_t count) {
    addAll(sum, rows, width, terms, count);
}

#if defined(__x86_64__)
// Runs only after bestKernel has confirmed AVX2; elsewhere its instructions would fault.
[[gnu::target("avx2")]] void addAvx2(float* sum, const float* rows, std::size_t width, const RowTerm* terms,
                                     std::size_t count) {
    addAll(sum, rows, width, terms, count);
}

[[gnu::target("avx2,bmi")]] std::size_t listAvx2(const float* input, std::size_t count, RowTerm* terms) {
    std::size_t found = 0;
    std::size_t k = 0;
    for (; k + laneCount <= count; k += laneCount) {
        const __m256 values = _mm256_loadu_ps(input + k);
        // Bit n is set when value n differs from zero. The unordered comparison also counts NaN,
        // as != does in listPlainly.
        auto set = static_cast<unsigned>(
            _mm256_movemask_ps(_mm256_cmp_ps(values, _mm256_setzero_ps(), _CMP_NEQ_UQ)));
        // Clears the lowest set bit each round: 10010 in binary yields 1, then 4. The terms thus
        // come out in ascending order, like those of the plain loop.
        for (; set != 0; set &= set - 1) {
            const std::size_t at = k + static_cast<std::size_t>(std::countr_zero(set));
            terms[found++] = {static_cast<int>(at), input[at]};
        }
    }
    return listPlainly(input, k, count, terms, found);
}

Kernel bestKernel() { return __builtin_cpu_supports("avx2") ? addAvx2 : addBaseline; }
#else
Kernel bestKernel() { return addBaseline; }
#endif

} // namespace

std::size_t listTerms(const float* input, std::size_t count, RowTerm* terms) {
#if defined(__x86_64__)
    // Both features are tested, because listAvx2 is compiled for both.
    static const bool vectors = __builtin_cpu_supports("avx2") && __builtin_cpu_supports("bmi");
    if (vectors) return listAvx2(input, count, terms);
#endif
    return listPlainly(input, 0, count, terms, 0);
}

void addWeightedRows(float* sum, const float* rows, std::size_t width, const RowTerm* terms,
                     std::size_t count) {
    static const Kernel kernel = bestKernel();
    kernel(sum, rows, width, terms, count);
}

void addWeightedRowsPlainly(float* sum, const float* rows, std::size_t width, const RowTerm* terms,
                            std::size_t count) {
    for (std::size_t t = 0; t < count; ++t)
        for (std::size_t j = 0; j < width; ++j)
            sum[j] += rows[terms[t].row * width + j] * terms[t].factor;
}

} // namespace gamelogic
