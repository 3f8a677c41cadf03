"""
Finds holes in recordings: silence of 1 to 200 milliseconds in a minute of a song.
The arguments are pairs of a name and a file with two channels of 16 bits at 44,100 Hz. Fails when the first one has holes.
"""
import array
import sys

RATE = 44100
AFTER_COUNTDOWN = 15  # seconds from the first sound on; by then every song is on its way
isWhole = True
for name, file in zip(sys.argv[1::2], sys.argv[2::2]):
    with open(file, "rb") as recording:
        content = recording.read()
    left = array.array("h", content[: len(content) // 4 * 4])[0::2]
    start = next((i for i, sample in enumerate(left) if sample), len(left)) + AFTER_COUNTDOWN * RATE
    minute = left[start : start + 60 * RATE]
    holes, silent = [], 0
    for sample in minute:
        if sample:
            if RATE / 1000 <= silent <= RATE / 5:
                holes.append(silent)
            silent = 0
        else:
            silent += 1
    isWhole &= not holes or name != sys.argv[1]
    print(f"  {name}: {len(holes)} holes in {len(minute) / RATE:.0f} s, {sum(holes) * 1000 / RATE:.0f} ms in all")
sys.exit(not isWhole)
