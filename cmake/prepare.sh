# Shared by ./play and ./check: goes to the root, installs what is missing and sets what every build needs.

cd "$(dirname "${BASH_SOURCE[0]}")/.."
# Without it the cache would miss in every other clone and worktree.
export CCACHE_BASEDIR=$PWD
# Lets it keep what was compiled with a precompiled header, and spares it a preprocessor run for each new file.
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime CCACHE_DEPEND=1
# Without it every hit would read the whole precompiled header again.
export CCACHE_INODECACHE=1
# The local server is never behind the proxy that the machine may use.
export no_proxy=127.0.0.1,localhost,${no_proxy:-${NO_PROXY:-}}

stop() { echo "$*" >&2; exit 1; }

install_missing() {
  command -v dpkg-query > /dev/null ||
    stop "This machine has no apt. Install what packages.txt lists by other means, clang 19 included."
  local wanted missing admin=()
  wanted=$(grep -v '^#' packages.txt)
  missing=$(comm -23 <(tr ' ' '\n' <<< "$wanted" | sort -u) \
    <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2> /dev/null | sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0
  echo "Installing $(wc -w <<< "$missing") packages with apt; this takes a few minutes, once."
  if [ "$(id -u)" != 0 ]; then
    command -v sudo > /dev/null || stop "Only root can do that. As root: apt-get install" $missing
    admin=(sudo)
  fi
  local log
  log=$(mktemp)
  "${admin[@]}" sh -c 'apt-get update -q && DEBIAN_FRONTEND=noninteractive apt-get install -qy --no-install-recommends "$@"' \
    apt $missing > "$log" 2>&1 || { tail -20 "$log"; rm "$log"; stop "The packages could not be installed."; }
  rm "$log"
}

configure() {
  mkdir -p build
  cmake --preset "$1" > "build/$1.log" 2>&1 || { cat "build/$1.log"; stop "The build tree \"$1\" can't be set up."; }
}

# build TREE TARGET…: on a terminal one line shows how far it is; elsewhere only what goes wrong is said.
build() {
  local tree=$1 quiet=()
  shift
  [ -t 1 ] || quiet=(--quiet)
  # Large pages spare the compiler most of its page faults.
  GLIBC_TUNABLES=glibc.malloc.hugetlb=1 cmake --build "build/$tree" --target "$@" -- -k 20 "${quiet[@]}"
}
