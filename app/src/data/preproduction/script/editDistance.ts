/** How many letters have to be put in, taken out or changed to make one text of the other. */
export function editDistance(first?: string | null, second?: string | null): number {
  if (!first) return second?.length ?? 0
  if (!second) return first.length
  if (first === second) return 0
  const row = Uint32Array.from({ length: second.length + 1 }, (_, column) => column)
  for (let line = 0; line < first.length; line++) {
    let corner = line
    let left = line + 1
    for (let column = 0; column < second.length; column++) {
      const above = row[column + 1] ?? 0
      const next = Math.min(corner + (first[line] === second[column] ? 0 : 1), above + 1, left + 1)
      row[column] = left
      corner = above
      left = next
    }
    row[second.length] = left
  }
  return row[second.length] ?? 0
}
