#pragma once

// Valid inputs for a fuzzer that are made from the contracts, so that none is missing or out of date: every
// few runs one of them takes the place of a mutation, and the fuzzer goes on from those that lead somewhere
// new. To be included by a fuzzer's one source, which defines MakeSeeds.

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

std::vector<std::string> MakeSeeds();

extern "C" size_t LLVMFuzzerMutate(uint8_t* data, size_t size, size_t maxSize);

extern "C" size_t LLVMFuzzerCustomMutator(uint8_t* data, size_t size, size_t maxSize, unsigned random) {
  constexpr unsigned RunsPerSeed = 8;
  static const auto seeds = MakeSeeds();
  static size_t next = 0;
  if (random % RunsPerSeed) return LLVMFuzzerMutate(data, size, maxSize);
  auto& seed = seeds[next++ % seeds.size()];
  size = std::min(seed.size(), maxSize);
  std::copy_n(seed.begin(), size, data);
  return size;
}
