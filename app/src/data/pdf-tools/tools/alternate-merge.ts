/*
 * Interleaves the pages of 2 to 20 files: the first page of each, then the second of each, and so
 * on. joinFiles puts them into one PDF and returns the page count of each file. run works out from
 * these counts where each page lies in the joined file, and rearrangeFile applies the new order.
 */
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'alternate-merge',
  group: 'organize',
  order: 8,
  name: (t) => t('pdfTools.alternate-merge.name', 'Alternate Merge'),
  summary: (t) => t('pdfTools.alternate-merge.summary', 'Weaves scanned fronts and backs into one file'),
  action: (t) => t('pdfTools.alternate-merge.action', 'Weave files'),
  resultWord: (t) => t('pdfTools.alternate-merge.result', 'woven'),
  features: ['mix', 'duplex', 'fronts and backs', 'abwechselnd', 'Vorderseiten', 'Rückseiten', 'beidseitig'],
  accept: pdfFiles,
  minFiles: 2,
  maxFiles: 20,
  options: {
    isReversed: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.alternate-merge.reversed', 'Last file lies back to front'),
    },
  },
  async run(files, { name, isReversed }, progress) {
    const [{ joinFiles }, { rearrangeFile }] = await Promise.all([
      import('../qpdf/joinFiles'),
      import('../qpdf/arrangePages'),
    ])
    // Joined first: then links from one page to another hold, wherever both come to lie.
    const { bytes, counts } = await joinFiles(files, { hasTitles: false }, (percent) => progress(percent / 2))
    let offset = 0
    // Each stack lists the one-based page numbers of one file within the joined one. Counts of 3
    // and 2 give [1, 2, 3] and [4, 5], with offset carrying the pages already passed.
    const stacks = counts.map((count) => {
      const start = offset
      offset += count
      return Array.from({ length: count }, (_, index) => start + index + 1)
    })
    // reverse changes the stack in place, so [4, 5] is [5, 4] for the weaving below.
    if (isReversed) stacks.at(-1)?.reverse()
    const longest = Math.max(...counts)
    // Takes one page from each stack per row. A stack that has run out gives an empty array, which
    // flatMap drops, so the example becomes 1, 4, 2, 5, 3, or 1, 5, 2, 4, 3 when reversed.
    const order = Array.from({ length: longest }, (_, row) => stacks.flatMap((stack) => stack[row] ?? []))
    const whole = new File([bytes as Uint8Array<ArrayBuffer>], `${name}.pdf`)
    // Joining took the first half of the progress, so this step starts at 50.
    return rearrangeFile(
      whole,
      () => order.flat(),
      name,
      (percent) => progress(50 + percent / 2),
    )
  },
})
