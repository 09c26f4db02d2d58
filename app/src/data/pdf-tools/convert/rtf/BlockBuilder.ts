import type { Block, Paragraph, Run, Table, TableCell, TextRun } from '../content'

export interface CellShape {
  /** The cell's right edge, in the file's units. */
  right: number
  /** Whether the cell goes on from the one on its left, or above. */
  isMergedLeft?: boolean
  isMergedUp?: boolean
  fill?: string
}
export interface RowShape {
  left: number
  cells: readonly CellShape[]
  isHead: boolean
}

interface Row {
  shape: RowShape
  cells: Block[][]
}
/** A table that is being filled: its finished rows, the cells of the next one, and what the next cell holds. */
interface Level {
  rows: Row[]
  cells: Block[][]
  blocks: Block[]
}

const newLevel = (): Level => ({ rows: [], cells: [], blocks: [] })

/** Edges that differ by less stand below each other. */
const tolerance = 60

function makeTable(rows: readonly Row[]): Table {
  const edges: number[] = []
  const all = rows.flatMap(({ shape }) => [shape.left, ...shape.cells.map(({ right }) => right)])
  for (const edge of all.sort((a, b) => a - b)) {
    if (!edges.length || edge - (edges.at(-1) ?? 0) > tolerance) edges.push(edge)
  }
  const columnAt = (edge: number) =>
    Math.max(
      0,
      edges.findIndex((own) => Math.abs(own - edge) <= tolerance),
    )
  const above = new Map<number, TableCell & { rows: number }>()
  const made = rows.map(({ shape, cells }) => {
    const row: (TableCell & { columns: number })[] = []
    const first = columnAt(shape.left)
    if (first > 0) row.push({ blocks: [], columns: first })
    let left = shape.left
    for (const [index, blocks] of cells.entries()) {
      const own = shape.cells[index]
      const start = columnAt(left)
      const columns = Math.max(1, own ? columnAt(own.right) - start : 1)
      left = own?.right ?? left
      const before = row.at(-1)
      const upper = above.get(start)
      if (own?.isMergedLeft && before) before.columns += columns
      else if (own?.isMergedUp && upper) upper.rows++
      else {
        const cell = { blocks, columns, rows: 1, ...(own?.fill && { fill: own.fill }) }
        row.push(cell)
        above.set(start, cell)
      }
    }
    return row
  })
  const widths = edges.slice(1).map((edge, index) => edge - (edges[index] ?? 0))
  const firstText = rows.findIndex(({ shape }) => !shape.isHead)
  return { rows: made, headRows: Math.max(0, firstText), ...(widths.length && { widths }) }
}

const sameLook = (a: TextRun, b: TextRun) =>
  JSON.stringify({ ...a, text: '' }) === JSON.stringify({ ...b, text: '' })

/** Puts paragraphs together from runs, and tables from cells, as they come. */
export class BlockBuilder {
  readonly #levels: Level[] = [newLevel()]
  #runs: Run[] = []

  addRun(run: Run): void {
    const last = this.#runs.at(-1)
    if (last && 'text' in last && 'text' in run && sameLook(last, run)) last.text += run.text
    else this.#runs.push('text' in run ? { ...run } : run)
  }

  get isEmpty(): boolean {
    return !this.#runs.length
  }

  /** `depth`: 0 in the text, 1 in a table, 2 in a table within it. */
  endParagraph(look: Omit<Paragraph, 'runs'>, depth: number): void {
    this.#open(depth).blocks.push({ ...look, runs: this.#runs })
    this.#runs = []
  }

  endCell(look: Omit<Paragraph, 'runs'>, depth: number): void {
    const level = this.#open(depth)
    if (!this.isEmpty || !level.blocks.length) this.endParagraph(look, depth)
    level.cells.push(level.blocks)
    level.blocks = []
  }

  endRow(shape: RowShape, depth: number): void {
    const level = this.#open(depth)
    if (level.cells.length) level.rows.push({ shape, cells: level.cells })
    level.cells = []
  }

  finish(look: Omit<Paragraph, 'runs'>): Block[] {
    if (!this.isEmpty) this.endParagraph(look, 0)
    return this.#open(0).blocks
  }

  /** Tables that lie deeper are finished by whatever follows them. */
  #open(depth: number): Level {
    while (this.#levels.length > depth + 1) {
      const level = this.#levels.pop()
      const parent = this.#levels.at(-1)
      if (!level || !parent) break
      // A file that ends within a row.
      const rest = level.blocks.length ? [...level.cells, level.blocks] : level.cells
      const shape = level.rows.at(-1)?.shape ?? { left: 0, cells: [], isHead: false }
      if (rest.length) level.rows.push({ shape, cells: rest })
      if (level.rows.length) parent.blocks.push(makeTable(level.rows))
    }
    while (this.#levels.length <= depth) this.#levels.push(newLevel())
    return this.#levels[depth] as Level
  }
}
