// procedures: what devices may call in the database, and the migration that holds the text of today.
import { basename } from 'node:path'
import { firstSentence, table, words } from '../code.mjs'
import { commentOn, migrationOf, readSchema } from '../database.mjs'

export const needsDatabase = true

export default async () => {
  const { procedures } = await readSchema()
  return table(
    ['Procedure', 'What it does', 'Who may call it', 'Migration'],
    procedures.map(({ name, names, count, anybody, words: own }) => [
      `\`${name}(${(names ?? []).slice(0, count).join(', ')})\``,
      words(own ?? firstSentence(commentOn(name))),
      anybody ? 'anybody' : 'who is signed in',
      `\`${basename(migrationOf(name) ?? '', '.sql')}\``,
    ]),
  )
}
