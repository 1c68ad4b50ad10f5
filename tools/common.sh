# What ./run and ./test share. They read it from the project's folder.
cd -P .  # the build knows the folder by one name, also behind a link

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
    local preset=$1 files=${TEST_FILES:-.*} built=build/$1 basis fresh= first
    shift
    basis=$PWD$(<CMakePresets.json)  # CMake would hold on to the folder and the compiler that it saw first
    [[ -f $built/basis.txt && $(<"$built/basis.txt") == "$basis" ]] || fresh=--fresh
    if [[ $fresh || ! -f $built/build.ninja ]] || ! grep -qxF "TEST_FILES:STRING=$files" "$built/CMakeCache.txt"; then
        cmake --preset "$preset" $fresh -DTEST_FILES="$files" >/dev/null
        echo "$basis" >"$built/basis.txt"
    fi
    if [[ ${FIRST-} ]]; then
        mapfile -t first <<<"$FIRST"
        first=("${first[@]/#/"$PWD/"}")
        run_ninja "$preset" "${first[@]/%/^}"
    fi
    run_ninja "$preset" "$@"
}

run_ninja() (
    set -o pipefail
    ninja -C "build/$1" -j "${JOBS:-$(nproc)}" "${@:2}" | awk -F'[][/]' '
        BEGIN { up = "((/proc/self/cwd/)?project|[.][.]/[.][.])/" }  # as tools/compile names this folder
        /^\[[0-9]+\/[0-9]+\]/ { tenth = int(10 * $2 / $3); if (tenth == shown) next; shown = tenth }
        /^ninja: (Entering|no work)/ { next }
        { sub("^" up, ""); sub(" from " up, " from "); print; fflush() }
    '
)

source_files() {
    find engine framework game services client devtools localserver programs bench tests \
        \( -name '*.h' -o -name '*.cpp' \) 2>/dev/null | sort
}
