// tables: the server's tables and whose rows they hold. "tables NAME" shows the columns of one.
import { firstSentence, table, words } from '../code.mjs'
import { commentOn, nameInTable, readSchema, withoutCategories } from '../database.mjs'
import { Problem } from '../documents.mjs'

export const needsDatabase = true

const whose = ({ owner, anybody }) => {
  if (owner) return `\`${owner}\``
  if (anybody?.length) return `anybody may ${anybody.join(' and ')}`
  return 'nobody’s'
}

export default async ([name]) => {
  const { tables } = await readSchema()
  if (!name) {
    return table(
      ['Table', 'What it holds', 'Whose rows'],
      withoutCategories(tables).map((entry) => [
        nameInTable(entry),
        words(firstSentence(commentOn(entry.name))),
        whose(entry),
      ]),
    )
  }
  const found = tables.find((entry) => entry.name === name)
  if (!found) throw new Problem(`the database has no table ${name}`)
  return table(
    ['Column', 'Type', 'Refers to'],
    found.columns.map(({ name, type, isNeeded, refersTo }) => [
      `\`${name}\``,
      isNeeded ? type : `${type}, or nothing`,
      refersTo ? `\`${refersTo}\`` : '',
    ]),
  )
}
