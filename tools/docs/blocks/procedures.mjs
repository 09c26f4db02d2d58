// procedures: what devices may call in the database, and the migration that holds the text of today.
import { basename } from 'node:path'
import { firstSentence, table, words } from '../code.mjs'
import { commentOn, migrationOf, readSchema } from '../database.mjs'
import { Problem } from '../documents.mjs'

export const needsDatabase = true

function purposeOf({ name, words: own }) {
  const purpose = own ?? firstSentence(commentOn(name))
  if (!purpose) throw new Problem(`say above ${name} in its migration what it does`)
  return words(purpose)
}

export default async () => {
  const { procedures } = await readSchema()
  return table(
    ['Procedure', 'What it does', 'Who may call it', 'Migration'],
    procedures.map((procedure) => {
      const { name, names, count, anybody } = procedure
      return [
        `\`${name}(${(names ?? []).slice(0, count).join(', ')})\``,
        purposeOf(procedure),
        anybody ? 'anybody' : 'who is signed in',
        `\`${basename(migrationOf(name) ?? '', '.sql')}\``,
      ]
    }),
  )
}
