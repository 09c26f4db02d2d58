/** What the server has to know of the rows in a request. The database reads the rest. */
export interface SentRows {
  /** Null where the body is neither a row nor a list of rows. */
  count: number | null
  /** The fields that any of them has. */
  names: string[]
  /** The rows as a list in JSON. */
  list: string | Uint8Array
}

const isRow = (value: unknown) => !!value && typeof value === 'object' && !Array.isArray(value)

export function describeRows(text: string): SentRows {
  const body = JSON.parse(text)
  const rows: object[] = Array.isArray(body) ? body : [body]
  if (!rows.every(isRow)) return { count: null, names: [], list: '[]' }
  const names = new Set<string>()
  for (const row of rows) for (const name of Object.keys(row)) names.add(name)
  return { count: rows.length, names: [...names], list: JSON.stringify(rows) }
}
