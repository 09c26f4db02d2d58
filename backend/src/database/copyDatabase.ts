import type { Database, Query } from './database'

interface Table {
  name: string
  pages: number
  columns: { name: string; type: string }[]
}

/** All tables, without the columns that they compute by themselves. */
const listTables = (query: Query) =>
  query<Table>(`
    select format('%I.%I', nspname, relname) as name, (pg_relation_size(pg_class.oid) / 8192)::int as pages,
      json_agg(json_build_object('name', quote_ident(attname), 'type', format_type(atttypid, atttypmod))) as columns
    from pg_class
      join pg_namespace on pg_namespace.oid = relnamespace
      join pg_attribute on attrelid = pg_class.oid and attnum > 0 and not attisdropped and attgenerated = ''
    where relkind = 'r' and nspname in ('auth', 'storage', 'realtime', 'private', 'public')
    group by pg_class.oid, nspname, relname`)

/** How many pages of a table are copied at once, so that no large one has to fit into memory. */
const pagesAtOnce = 64

/** Each value travels as text, the one form that reads the same on both sides. */
async function copyRows({ name, pages, columns }: Table, read: Database['transaction'], write: Query) {
  const texts = columns.map((column, index) => `${column.name}::text as c${index}`)
  const values = columns.map(({ type }, index) => `c${index}::${type}`)
  const arrays = columns.map((_, index) => `$${index + 1}::text[]`)
  const names = columns.map((_, index) => `c${index}`)
  for (let page = 0; page < pages; page += pagesAtOnce) {
    const rows = await read((query) =>
      query<Record<string, string | null>>(
        `select ${texts} from ${name} where ctid >= '(${page},0)' and ctid < '(${page + pagesAtOnce},0)'`,
      ),
    )
    if (rows.length) {
      await write(
        `insert into ${name} (${columns.map((column) => column.name)}) overriding system value
         select ${values} from unnest(${arrays}) as rows (${names})`,
        names.map((column) => rows.map((row) => row[column])),
      )
    }
  }
}

/**
 * Copies all rows. Both databases have the same migrations behind them, and nobody else uses them. The target
 * gets all or nothing.
 */
export function copyDatabase(source: Database, target: Database): Promise<void> {
  return target.transaction(async (write) => {
    if ((await write('select from auth.users limit 1')).length)
      throw new Error('The database that DATABASE_URL names has accounts already.')
    const tables = await source.transaction(listTables)
    // Rows come in any order, and what triggers did to them was done before.
    await write('set local session_replication_role = replica')
    await write(`truncate ${tables.map(({ name }) => name)}`)
    for (const table of tables) await copyRows(table, source.transaction, write)
    const counters = await source.transaction((query) =>
      query<{ name: string; value: string }>(
        `select format('%I.%I', schemaname, sequencename) as name, last_value as value
         from pg_sequences where last_value is not null`,
      ),
    )
    for (const { name, value } of counters) await write('select setval($1::regclass, $2)', [name, value])
  })
}
