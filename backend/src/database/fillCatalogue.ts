import { readFile } from 'node:fs/promises'
import type { Database } from './database'

type Table = { [name: string]: Device | Table }
type Device = { id: string; subcategory?: string }

const isDevice = (value: Device | Table): value is Device => typeof value.id === 'string'

/** The devices of a category, also of the groups in it; each then names its group. */
const listDevices = (table: Table, group = ''): Device[] =>
  Object.entries(table).flatMap(([name, value]) => {
    if (isDevice(value)) return [group ? { ...value, subcategory: group } : value]
    return listDevices(value, group ? `${group}_${name}` : name)
  })

/** Brings the catalogue that is built into the pages into the public tables. Writes only what has changed. */
export async function fillCatalogue({ transaction }: Database, file: string): Promise<void> {
  const text = await readFile(file, 'utf8').catch(() => null)
  if (text === null) return // Without built pages there is no catalogue, as during development.
  const catalogue = JSON.parse(text) as Record<string, Table>
  const categories = await transaction((query) =>
    query<{ name: string }>("select name from private.tables where starts_with(name, 'stock_')"),
  )
  const known = new Set(categories.map(({ name }) => name))
  for (const [category, table] of Object.entries(catalogue)) {
    const name = `stock_${category.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)}`
    if (!known.has(name)) continue
    // Each by itself, so that others need not wait for all.
    await transaction((query) =>
      query('select private.replace_stock($1, $2)', [category, JSON.stringify(listDevices(table))]),
    )
  }
}
