// access: who may read and change the rows of each table, in the names of its policies.
import { table, words } from '../code.mjs'
import { nameInTable, readSchema, withoutCategories } from '../database.mjs'

export const needsDatabase = true

export default async () => {
  const { tables, policies } = await readSchema()
  const commands = ['SELECT', 'INSERT', 'UPDATE', 'DELETE']
  return table(
    ['Table', 'Read', 'Add', 'Change', 'Delete'],
    withoutCategories(tables).map(({ name, granted }) => [
      nameInTable({ name }),
      ...commands.map((command) =>
        policies
          .filter(
            (policy) =>
              granted.includes(command) &&
              policy.table === name &&
              policy.allows &&
              [command, 'ALL'].includes(policy.command),
          )
          .map((policy) => words(policy.name))
          .join('; '),
      ),
    ]),
  )
}
