import { type Block, isTable, type Run } from './content'

/** Stands where a head or foot shows a page's number or their count: "Page 2 of 5" means nothing here. */
export const pageMark = '\uE000'

/** "HRB 12345 · Page 2 | Muster GmbH" */
const divider = /^\s+[·•|–—]\s/

/** The page's number goes with all that stands between the same two tabs or dividers. */
function withoutPageNumbers(runs: readonly Run[]): Run[] {
  const pieces: Run[][] = [[]]
  for (const run of runs) {
    if (!('text' in run)) pieces.at(-1)?.push(run)
    else {
      for (const text of run.text.split(/(?=[\t\n]|(?<!\s)\s+[·•|–—]\s)/)) {
        if (/^[\t\n]/.test(text) || divider.test(text)) pieces.push([])
        pieces.at(-1)?.push({ ...run, text })
      }
    }
  }
  const kept = pieces.filter((piece) => !piece.some((run) => 'text' in run && run.text.includes(pageMark)))
  const [first, ...others] = kept.flat()
  if (!first || kept[0] === pieces[0] || !('text' in first)) return kept.flat()
  return [{ ...first, text: first.text.replace(divider, '') }, ...others]
}

const cleaned = (block: Block): Block =>
  isTable(block)
    ? {
        ...block,
        rows: block.rows.map((row) => row.map((cell) => ({ ...cell, blocks: cell.blocks.map(cleaned) }))),
      }
    : { ...block, runs: withoutPageNumbers(block.runs) }

const hasContent = (block: Block): boolean =>
  isTable(block)
    ? block.rows.some((row) => row.some((cell) => cell.blocks.some(hasContent)))
    : block.runs.some((run) => {
        if ('text' in run) return run.text.trim()
        if ('box' in run) return run.box.some(hasContent)
        return true
      })

/** Heads or feet of a document, each once. What several of them say alike counts once. */
export class HeadsOrFeet {
  readonly blocks: Block[] = []
  readonly #seen = new Set<string>()

  add(blocks: readonly Block[]): void {
    const own = blocks.map(cleaned).filter(hasContent)
    const key = JSON.stringify(own, (name, value) => (name === 'picture' ? value.length : value))
    if (!this.#seen.has(key)) this.blocks.push(...own)
    this.#seen.add(key)
  }
}
