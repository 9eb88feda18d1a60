#pragma once

// VORN_EACH_WITH(macro, with, a, b, c) becomes macro(with, a) macro(with, b) macro(with, c), for up to some
// 300 arguments. The preprocessor never expands a macro within itself, so a step takes eight arguments
// through eight macros, leaves the rest undone, and VORN_EXPAND makes enough passes. Each pass reads the
// whole text again: fewer, larger steps keep the long lists cheap.

#define VORN_PARENS ()
#define VORN_EXPAND(...) VORN_EXPAND3(VORN_EXPAND3(VORN_EXPAND3(VORN_EXPAND3(__VA_ARGS__))))
#define VORN_EXPAND3(...) VORN_EXPAND2(VORN_EXPAND2(VORN_EXPAND2(__VA_ARGS__)))
#define VORN_EXPAND2(...) VORN_EXPAND1(VORN_EXPAND1(VORN_EXPAND1(__VA_ARGS__)))
#define VORN_EXPAND1(...) __VA_ARGS__

#define VORN_EACH_WITH(macro, with, ...) __VA_OPT__(VORN_EXPAND(VORN_EACH_1(macro, with, __VA_ARGS__)))
#define VORN_EACH_AGAIN() VORN_EACH_1
#define VORN_EACH_1(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_2(macro, with, __VA_ARGS__))
#define VORN_EACH_2(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_3(macro, with, __VA_ARGS__))
#define VORN_EACH_3(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_4(macro, with, __VA_ARGS__))
#define VORN_EACH_4(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_5(macro, with, __VA_ARGS__))
#define VORN_EACH_5(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_6(macro, with, __VA_ARGS__))
#define VORN_EACH_6(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_7(macro, with, __VA_ARGS__))
#define VORN_EACH_7(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_8(macro, with, __VA_ARGS__))
#define VORN_EACH_8(macro, with, first, ...)                                                                 \
  macro(with, first) __VA_OPT__(VORN_EACH_AGAIN VORN_PARENS(macro, with, __VA_ARGS__))

// The same without the argument that every call gets first.
#define VORN_EACH(macro, ...) VORN_EACH_WITH(VORN_CALL, macro, __VA_ARGS__)
#define VORN_CALL(macro, item) macro(item)

// What stands in the parentheses of an item: VORN_BARE item. (A macro of its own, for VORN_EXPAND's are
// busy.)
#define VORN_BARE(...) __VA_ARGS__

#define VORN_CAT(a, b) VORN_CAT_(a, b)
#define VORN_CAT_(a, b) a##b
#define VORN_SECOND(...) VORN_SECOND_(__VA_ARGS__, 0, 0)
#define VORN_SECOND_(first, second, ...) second
#define VORN_PROBE(...) ~, 1
#define VORN_IS_PAREN(x) VORN_SECOND(VORN_PROBE x)
