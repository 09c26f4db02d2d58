// procedures: what devices may call in the database.
import { firstSentence, table, words } from '../code.mjs'
import { commentOn, readSchema } from '../database.mjs'

export const needsDatabase = true

export default async () => {
  const { procedures } = await readSchema()
  return table(
    ['Procedure', 'What it does', 'Who may call it'],
    procedures.map(({ name, names, count, anybody }) => [
      `\`${name}(${(names ?? []).slice(0, count).join(', ')})\``,
      words(firstSentence(commentOn(name))),
      anybody ? 'anybody' : 'who is signed in',
    ]),
  )
}
