/** A row of a table with its headings, without empty cells. */
export const asWritten = (columns: readonly string[], cells: readonly string[]): string =>
  cells.flatMap((cell, place) => (cell ? `${columns[place] || place + 1}: ${cell}` : [])).join('\n')

export const headingsIn = (written: string): string[] =>
  written.split('\n').flatMap((line) => /^(.+?): /.exec(line)?.[1] ?? [])

/** How much of what is written stands under these columns: all of it for a row of the same table. */
export function shareUnder(written: string, columns: ReadonlySet<string>): number {
  const headings = headingsIn(written)
  return headings.filter((heading) => columns.has(heading)).length / headings.length
}
