const end = 0xfffffffa

/**
 * What lies at the top of an old office file, which is a disk of its own with sectors and folders. Deeper ones may
 * hold whole documents of other kinds.
 */
export function rootNames(bytes: Uint8Array): string[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
  const size = 2 ** view.getUint16(30, true)
  const startOf = (sector: number) => (sector + 1) * size
  const nextOf = (sector: number) => {
    const table = view.getUint32(76 + 4 * Math.floor(sector / (size / 4)), true)
    return view.getUint32(startOf(table) + 4 * (sector % (size / 4)), true)
  }
  const sectors: number[] = []
  // A chain of sectors that leads back to itself is damaged.
  for (
    let sector = view.getUint32(48, true);
    sector < end && sectors.length < 10_000;
    sector = nextOf(sector)
  )
    sectors.push(sector)
  const placeOf = (entry: number) =>
    startOf(sectors[Math.floor((entry * 128) / size)] ?? end) + ((entry * 128) % size)

  const names: string[] = []
  const seen = new Set<number>()
  const open = [view.getUint32(placeOf(0) + 76, true)]
  for (let entry = open.pop(); entry !== undefined; entry = open.pop()) {
    if (entry >= end || seen.has(entry)) continue
    seen.add(entry)
    const place = placeOf(entry)
    const length = Math.max(0, view.getUint16(place + 64, true) - 2)
    names.push(new TextDecoder('utf-16le').decode(bytes.subarray(place, place + length)))
    open.push(view.getUint32(place + 68, true), view.getUint32(place + 72, true))
  }
  return names
}
