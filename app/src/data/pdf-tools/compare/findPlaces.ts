/** A part of the page, in shares of it. */
export interface Place {
  x: number
  y: number
  width: number
  height: number
}

/** The fewest changed pixels that touch and are a change; fewer are a line that was drawn a little differently. */
const fewest = 3
/** Pixels. What lies closer belongs together: the letters of a word, the lines of a paragraph. */
const cell = 10

interface Grid {
  width: number
  height: number
  isSet: (place: number) => boolean
}

/** Calls `found` with each group of set places that touch, also by their corners. */
function findGroups({ width, height, isSet }: Grid, found: (group: readonly number[]) => void): void {
  const seen = new Uint8Array(width * height)
  for (let start = 0; start < seen.length; start++) {
    if (seen[start] || !isSet(start)) continue
    const group = [start]
    seen[start] = 1
    for (let next = 0; next < group.length; next++) {
      const place = group[next] as number
      const x = place % width
      for (let row = place - x - width; row <= place - x + width; row += width) {
        if (row < 0 || row >= seen.length) continue
        for (let column = Math.max(0, x - 1); column <= Math.min(width - 1, x + 1); column++) {
          const near = row + column
          if (seen[near] || !isSet(near)) continue
          seen[near] = 1
          group.push(near)
        }
      }
    }
    found(group)
  }
}

/** Where a page changed, from the top to the bottom. */
export function findPlaces(width: number, height: number, hasChanged: (pixel: number) => boolean): Place[] {
  const columns = Math.ceil(width / cell)
  const rows = Math.ceil(height / cell)
  const cells = new Uint8Array(columns * rows)
  findGroups({ width, height, isSet: hasChanged }, (group) => {
    if (group.length < fewest) return
    for (const pixel of group)
      cells[Math.floor(pixel / width / cell) * columns + Math.floor((pixel % width) / cell)] = 1
  })
  const places: Place[] = []
  findGroups({ width: columns, height: rows, isSet: (place) => cells[place] === 1 }, (group) => {
    const across = group.map((place) => place % columns)
    const down = group.map((place) => Math.floor(place / columns))
    const least = (list: readonly number[]) => list.reduce((a, b) => Math.min(a, b))
    const most = (list: readonly number[]) => list.reduce((a, b) => Math.max(a, b))
    const left = least(across) * cell
    const top = least(down) * cell
    places.push({
      x: left / width,
      y: top / height,
      width: Math.min(width - left, (most(across) + 1) * cell - left) / width,
      height: Math.min(height - top, (most(down) + 1) * cell - top) / height,
    })
  })
  return places
}
