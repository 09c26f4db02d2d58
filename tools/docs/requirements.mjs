// Requirement tables: those whose first column is "ID".
import { documentPaths, headingsOf, readDocument } from './documents.mjs'

const cellsOf = (line) =>
  line
    .trim()
    .replace(/^\||(?<!\\)\|$/g, '')
    .split(/(?<!\\)\|/)
    .map((cell) => cell.trim())

/** Each row with its cells by the name of their column. */
export function requirementsIn({ lines, path }) {
  const rows = []
  let columns = null
  for (const { is, isMade, text, number } of lines) {
    if (is !== 'text' || isMade || !text.trim().startsWith('|')) {
      columns = null
      continue
    }
    const cells = cellsOf(text)
    if (!columns) columns = cells
    else if (columns[0] === 'ID' && columns.length > 2 && !/^:?-+:?$/.test(cells[0])) {
      const fields = Object.fromEntries(columns.map((column, index) => [column, cells[index] ?? '']))
      const requirement = fields.Requirement ?? cells[1] ?? ''
      const isPlanned = /^\*\(Planned\)\*/.test(requirement)
      rows.push({ id: cells[0].replace(/[`*]/g, ''), requirement, fields, isPlanned, path, line: number })
    }
  }
  return rows
}

export const plannedRows = () =>
  documentPaths
    .filter((path) => path.startsWith('docs/'))
    .map(readDocument)
    .flatMap((document) => {
      const title = headingsOf(document)[0]?.title ?? document.path
      return requirementsIn(document)
        .filter(({ isPlanned }) => isPlanned)
        .map((row) => ({ ...row, title }))
    })
