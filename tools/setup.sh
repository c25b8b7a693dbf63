# What ./play, ./test and ./bench share: install what is missing, configure, build. To be sourced.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# Shows what a command printed only when it fails.
quietly() {
    local output
    output=$("$@" 2>&1) || { printf '%s\n' "$output" >&2; return 1; }
}

install_packages() {
    command -v dpkg-query >/dev/null || return 0
    local wanted missing as_root=()
    wanted=$(grep -vE '^(#|$)' "$root/tools/packages.txt" | sort -u)
    missing=$(comm -23 <(echo "$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing" $missing
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    quietly "${as_root[@]}" apt-get update
    quietly "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing
}

# build PRESET TARGET...
build() {
    local preset=$1 folder=$root/build/$1
    shift
    install_packages
    if [ -n "${CI:-}" ]; then
        quietly cmake -S "$root" --preset "$preset" -DDUZAVUR_WERROR=ON
    elif [ ! -f "$folder/build.ninja" ]; then
        quietly cmake -S "$root" --preset "$preset"
    fi
    # A person sees the progress and the warnings, a log only what went wrong.
    if [ -t 1 ]; then
        cmake --build "$folder" --target "$@"
    else
        quietly cmake --build "$folder" --target "$@"
    fi
}
