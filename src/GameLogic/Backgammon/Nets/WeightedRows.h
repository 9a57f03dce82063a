#pragma once

#include <cstddef>

namespace gamelogic {

//! One term of a weighted sum of rows.
struct RowTerm {
    int row;
    float factor;
};

//! Lists the inputs that are not 0, in order, as terms; returns how many. `terms` has room for all.
std::size_t listTerms(const float* input, std::size_t count, RowTerm* terms);

//! sum[j] += factor * rows[row * width + j] for every term in order and every j < width.
//! Each sum[j] is built from the same roundings in the same order as in a plain loop, so the result
//! does not depend on the processor: the lanes run across the sums, never along them.
void addWeightedRows(float* sum, const float* rows, std::size_t width, const RowTerm* terms,
                     std::size_t count);

//! The same in its plain form, to measure and to test the other by.
void addWeightedRowsPlainly(float* sum, const float* rows, std::size_t width, const RowTerm* terms,
                            std::size_t count);

} // namespace gamelogic
