#pragma once

// VORN_EACH(macro, a, b, c) becomes macro(a) macro(b) macro(c), for up to some 300 arguments. The preprocessor never
// expands a macro within itself, so each pass leaves one step undone and VORN_EXPAND makes enough passes.

#define VORN_PARENS ()
#define VORN_EXPAND(...) VORN_EXPAND4(VORN_EXPAND4(VORN_EXPAND4(VORN_EXPAND4(__VA_ARGS__))))
#define VORN_EXPAND4(...) VORN_EXPAND3(VORN_EXPAND3(VORN_EXPAND3(VORN_EXPAND3(__VA_ARGS__))))
#define VORN_EXPAND3(...) VORN_EXPAND2(VORN_EXPAND2(VORN_EXPAND2(VORN_EXPAND2(__VA_ARGS__))))
#define VORN_EXPAND2(...) VORN_EXPAND1(VORN_EXPAND1(VORN_EXPAND1(VORN_EXPAND1(__VA_ARGS__))))
#define VORN_EXPAND1(...) __VA_ARGS__

#define VORN_EACH(macro, ...) __VA_OPT__(VORN_EXPAND(VORN_EACH_STEP(macro, __VA_ARGS__)))
#define VORN_EACH_STEP(macro, first, ...)                                                                              \
  macro(first) __VA_OPT__(VORN_EACH_AGAIN VORN_PARENS(macro, __VA_ARGS__))
#define VORN_EACH_AGAIN() VORN_EACH_STEP

// The same with one more argument that every call gets first.
#define VORN_EACH_WITH(macro, with, ...) __VA_OPT__(VORN_EXPAND(VORN_EACH_WITH_STEP(macro, with, __VA_ARGS__)))
#define VORN_EACH_WITH_STEP(macro, with, first, ...)                                                                   \
  macro(with, first) __VA_OPT__(VORN_EACH_WITH_AGAIN VORN_PARENS(macro, with, __VA_ARGS__))
#define VORN_EACH_WITH_AGAIN() VORN_EACH_WITH_STEP

#define VORN_CAT(a, b) VORN_CAT_(a, b)
#define VORN_CAT_(a, b) a##b
#define VORN_SECOND(...) VORN_SECOND_(__VA_ARGS__, 0, 0)
#define VORN_SECOND_(first, second, ...) second
#define VORN_PROBE(...) ~, 1
#define VORN_IS_PAREN(x) VORN_SECOND(VORN_PROBE x)
