/** A row of a table with its headings, without empty cells. */
export const asWritten = (columns: readonly string[], cells: readonly string[]): string =>
  cells.flatMap((cell, place) => (cell ? `${columns[place] || place + 1}: ${cell}` : [])).join('\n')

export const headingsIn = (written: string): string[] =>
  written.split('\n').flatMap((line) => /^(.+?): /.exec(line)?.[1] ?? [])

/** Whether a row came by a table with these columns. Some had no cell in that row, and a text may have several lines. */
export function hasColumns(written: string, columns: ReadonlySet<string>): boolean {
  const headings = headingsIn(written)
  return headings.filter((heading) => columns.has(heading)).length * 2 > headings.length
}
