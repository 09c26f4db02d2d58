/** How many characters must be inserted, deleted or replaced to make one text of the other. */
export function levenshtein(a: string, b: string): number {
  if (!a || !b) return a.length || b.length
  const row = Uint32Array.from({ length: b.length + 1 }, (_, column) => column)
  for (let line = 0; line < a.length; line++) {
    let corner = line
    let left = line + 1
    for (let column = 0; column < b.length; column++) {
      const above = row[column + 1] ?? 0
      const next = Math.min(corner + (a[line] === b[column] ? 0 : 1), above + 1, left + 1)
      row[column] = left
      corner = above
      left = next
    }
    row[b.length] = left
  }
  return row[b.length] ?? 0
}
