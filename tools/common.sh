# What ./run and ./test share. They read it from the project's folder.

install_missing_packages() {
    local missing command as_root=
    missing=($(comm -23 <(sed 's/#.*//' packages.txt | xargs -n 1 | sort) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort)))
    ((${#missing[@]})) || return 0
    echo "Installing ${missing[*]}"
    command="apt-get update && apt-get install -y --no-install-recommends ${missing[*]}"
    ((EUID == 0)) || as_root=$(type -P sudo || echo false)
    $as_root env DEBIAN_FRONTEND=noninteractive sh -c "$command" ||
        { echo "The packages could not be installed. As root, run: $command" >&2; exit 1; }
}

# build PRESET [TARGET...]. With TEST_FILES, a regular expression, the test programs hold only the files that match. The
# sources of FIRST are compiled before all others. Prints what fails, and a line for each tenth of the way.
build() {
    local preset=$1 files=${TEST_FILES:-.*}
    shift
    [[ -f build/$preset/build.ninja ]] && grep -qxF "TEST_FILES:STRING=$files" "build/$preset/CMakeCache.txt" ||
        cmake --preset "$preset" -DTEST_FILES="$files" >/dev/null
    [[ ! ${FIRST-} ]] || run_ninja "$preset" $(sed "s|.*|$PWD/&^|" <<<"$FIRST")
    run_ninja "$preset" "$@"
}

run_ninja() (
    set -o pipefail
    ninja -C "build/$1" -j "${JOBS:-$(nproc)}" "${@:2}" | awk -F'[][/]' '
        /^\[[0-9]+\/[0-9]+\]/ { tenth = int(10 * $2 / $3); if (tenth == shown) next; shown = tenth }
        /^ninja: (Entering|no work)/ { next }
        { print; fflush() }'
)

source_files() {
    find engine framework game services client devtools localserver programs bench tests \
        \( -name '*.h' -o -name '*.cpp' \) 2>/dev/null | sort
}
