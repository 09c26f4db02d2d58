/** The whole number with which a text begins, as in "2.5" or "3 to". */
const leadingNumber = (text = '') => Number.parseInt(text, 10)

/** The ranges of "1-3, 5". Phones and office programs write another dash, as in "1–3", and many people "1-3; 5". */
export const splitRanges = (text: string): string[] =>
  text.replace(/[\u2010-\u2015\u2212]/g, '-').split(/[,;]/)

/** The pages that "1-3, 5" means in a document, in rising order and without repeats. What makes no sense is skipped. */
export function parsePageRange(text: string, pageCount: number): number[] {
  const pages = new Set<number>()
  for (const part of splitRanges(text)) {
    const [start, end] = part.includes('-')
      ? part.split('-').map(leadingNumber)
      : [leadingNumber(part), leadingNumber(part)]
    if (!start || !end) {
      // A range may begin at 0, a single page may not.
      if (start !== 0 || !end || !part.includes('-')) continue
    }
    for (let page = Math.max(1, start); page <= Math.min(pageCount, end); page++) pages.add(page)
  }
  return [...pages].sort((a, b) => a - b)
}

/** All pages that a range leaves out. */
export function pagesBeside(text: string, pageCount: number): number[] {
  const named = new Set(parsePageRange(text, pageCount))
  return Array.from({ length: pageCount }, (_, index) => index + 1).filter((page) => !named.has(page))
}

/** The pages that a range names and the document lacks, for telling so. */
export function findMissingPages(text: string, pageCount: number): number[] {
  const named = (text.match(/\d+/g) ?? []).map(Number)
  return [...new Set(named)].filter((page) => page < 1 || page > pageCount)
}

/** "1-3, 5" for [1, 2, 3, 5]. */
export function writePageRange(pages: readonly number[]): string {
  const runs: [number, number][] = []
  for (const page of pages) {
    const last = runs.at(-1)
    if (last && last[1] === page - 1) last[1] = page
    else runs.push([page, page])
  }
  return runs.map(([start, end]) => (start === end ? `${start}` : `${start}-${end}`)).join(', ')
}
