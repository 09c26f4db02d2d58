// Requirement tables: those whose first column is "ID".
import { documentPaths, headingsOf, readDocument } from './documents.mjs'

const cellsOf = (line) =>
  line
    .trim()
    .replace(/^\||(?<!\\)\|$/g, '')
    .split(/(?<!\\)\|/)
    .map((cell) => cell.trim())

/** The rows of all tables that people wrote, each with its cells by the name of their column. */
export function rowsIn({ lines }) {
  const rows = []
  let columns = null
  for (const { is, isMade, text, number } of lines) {
    if (is !== 'text' || isMade || !text.trim().startsWith('|')) {
      columns = null
      continue
    }
    const cells = cellsOf(text)
    if (!columns) columns = cells
    else if (!/^:?-+:?$/.test(cells[0])) {
      rows.push({
        columns,
        line: number,
        fields: Object.fromEntries(columns.map((column, index) => [column, cells[index] ?? ''])),
      })
    }
  }
  return rows
}

const missingMark = /^\*\((?:Planned, )?(later|not here|Decided against)\)\* /

export const requirementsIn = (document) =>
  rowsIn(document)
    .filter(({ columns }) => columns[0] === 'ID' && (columns.length > 2 || columns[1] === 'Requirement'))
    .map(({ columns, fields, line }) => {
      const text = fields.Requirement ?? fields[columns[1]]
      const reason = text.match(missingMark)?.[1].toLowerCase()
      return {
        id: fields.ID.replace(/[`*]/g, ''),
        requirement: text.replace(missingMark, ''),
        fields,
        isMissing: reason !== undefined,
        /** Why it is missing: "later" and "not here" are planned, "decided against" isn't. */
        reason,
        isPlanned: reason !== undefined && reason !== 'decided against',
        path: document.path,
        line,
      }
    })

export const missingRows = () =>
  documentPaths
    .filter((path) => path.startsWith('docs/'))
    .map(readDocument)
    .flatMap((document) => {
      const title = headingsOf(document)[0]?.title ?? document.path
      return requirementsIn(document)
        .filter(({ isMissing }) => isMissing)
        .map((row) => ({ ...row, title }))
    })
