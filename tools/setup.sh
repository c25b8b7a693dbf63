# What ./play, ./test and ./bench share: install what is missing, configure, build. To be sourced.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)

# Shows what a command printed only when it fails.
quietly() {
    local output
    output=$("$@" 2>&1) || { printf '%s\n' "$output" >&2; return 1; }
}

# install_packages LIST...   each a file of tools/packages/
install_packages() {
    command -v dpkg-query >/dev/null || return 0
    local wanted missing as_root=()
    wanted=$(cd "$root/tools/packages" && grep -hvE '^(#|$)' "$@" | sort -u)
    missing=$(comm -23 <(echo "$wanted") \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing" $missing
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    quietly "${as_root[@]}" apt-get update &&
        quietly "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends $missing &&
        return 0
    [ "$(id -u)" = 0 ] || printf '%s\n' "If you may not use sudo, have this run as root, and then start again:" \
        "  apt-get update; apt-get install --no-install-recommends ${missing//$'\n'/ }" >&2
    return 1
}

# Debian 12's own Node.js is 18, so installing that would only fail later, and less clearly.
require_node() {
    local found wanted=20
    found=$(node --version 2>/dev/null) || found=none
    [[ $found =~ ^v([0-9]+) && ${BASH_REMATCH[1]} -ge $wanted ]] && command -v npm >/dev/null && return 0
    echo "The real servers need Node.js $wanted or later, and npm (Node.js here: $found). All other tests run without." >&2
    return 1
}

# The real servers of tools/peers/, in build/peers. Without their install scripts, nothing of them runs before a test.
# The lock keeps out later versions of what they need, which may ask for a later Node.js.
install_peers() {
    local wanted=("$root"/tools/peers/package{,-lock}.json) folder=$root/build/peers
    require_node
    ! cat "${wanted[@]}" | cmp -s - "$folder/installed" || return 0
    mkdir -p "$folder"
    cp "${wanted[@]}" "$folder"
    quietly npm install --prefix "$folder" --ignore-scripts --no-audit --no-fund
    cat "${wanted[@]}" >"$folder/installed"
}

# build PRESET TARGET...   The game alone needs nothing of what the tests need.
build() {
    local preset=$1 folder=$root/build/$1
    shift
    if [ "$*" = duzavur ]; then
        install_packages game.txt
        [ -f "$folder/build.ninja" ] || quietly cmake -S "$root" --preset "$preset" -DDUZAVUR_TESTS=OFF
    else
        install_packages game.txt tests.txt
        quietly cmake -S "$root" --preset "$preset" -DDUZAVUR_TESTS=ON ${CI:+-DDUZAVUR_WERROR=ON}
    fi
    # A person sees the progress and the warnings, a log only what went wrong.
    if [ -t 1 ]; then
        cmake --build "$folder" --target "$@"
    else
        quietly cmake --build "$folder" --target "$@"
    fi
}
