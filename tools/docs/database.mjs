// The server's tables, rights and procedures, asked of a database that went through all migrations. Starting one takes
// some seconds, so the answer is kept; blocks that came from it name the digest of the migrations.
import { createHash } from 'node:crypto'
import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { loadModules } from '../modules.mjs'
import { root } from '../setup.mjs'
import { filesBelow, readText } from './files.mjs'

const files = ['backend/platform', 'backend/migrations'].flatMap((folder) =>
  filesBelow(folder, /\.sql$/).sort(),
)
const sql = files.map(readText)
export const digest = createHash('sha256').update(JSON.stringify(sql)).digest('hex').slice(0, 8)

const folder = join(root, 'node_modules/.cache/docs')

const questions = {
  tables: `
    select registered.name, owner_column as owner, anybody_may as anybody,
      array(select command from unnest('{SELECT, INSERT, UPDATE, DELETE}'::text[]) as command
        where case command when 'DELETE' then has_table_privilege('authenticated', format('public.%I', name), command)
          else has_any_column_privilege('authenticated', format('public.%I', name), command) end) as granted,
      (select json_agg(json_build_object(
          'name', attname, 'type', format_type(atttypid, atttypmod), 'isNeeded', attnotnull,
          'refersTo', (select confrelid::regclass::text from pg_constraint
            where contype = 'f' and conrelid = attrelid and conkey = array[attnum] limit 1)
        ) order by attnum)
        from pg_attribute where attrelid = format('public.%I', registered.name)::regclass
          and attnum > 0 and not attisdropped) as columns
    from private.tables as registered order by registered.name`,
  policies: `
    select tablename as table, policyname as name, cmd as command, permissive = 'PERMISSIVE' as allows
    from pg_policies where schemaname = 'public' order by tablename, policyname`,
  buckets: `
    select id as name, public as "isOpen", allowed_mime_types as types, file_size_limit::float8 as bytes,
      (select json_agg(json_build_object('name', policyname, 'command', cmd) order by policyname) from pg_policies
        where schemaname = 'storage' and permissive = 'PERMISSIVE'
          and strpos(concat(qual, with_check), quote_literal(id)) > 0) as policies
    from storage.buckets order by id`,
  procedures: `
    select proname as name, proargnames as names, pronargs as count, pg_get_function_result(oid) as answer,
      has_function_privilege('anon', oid, 'execute') as anybody, obj_description(oid, 'pg_proc') as words
    from pg_proc where pronamespace = 'public'::regnamespace and prorettype <> 'trigger'::regtype
      and has_function_privilege('authenticated', oid, 'execute') order by proname`,
}

/** Other questions need another answer, too. */
const asked = createHash('sha256').update(JSON.stringify(questions)).digest('hex').slice(0, 8)
const file = join(folder, `${digest}-${asked}.json`)

async function ask() {
  const load = await loadModules()
  const { openDatabase } = await load('backend/src/database/database.ts')
  const { migrate } = await load('backend/src/database/migrate.ts')
  const database = await openDatabase({})
  await migrate(database, { withPlatform: true })
  const schema = {}
  for (const [name, question] of Object.entries(questions))
    schema[name] = await database.transaction((query) => query(question))
  await database.close()
  return schema
}

let schema
/** Null where only a start of the database could tell, and `mayStart` is not given. */
export async function readSchema(mayStart = true) {
  if (schema) return schema
  try {
    schema = JSON.parse(readFileSync(file, 'utf8'))
  } catch {
    if (!mayStart) return null // The first time after a migration changed.
    schema = await ask()
    mkdirSync(folder, { recursive: true })
    for (const older of readdirSync(folder)) rmSync(join(folder, older))
    writeFileSync(file, JSON.stringify(schema))
  }
  return schema
}

/** The catalogue has a table for each category of devices: one row stands for them. */
export const withoutCategories = (tables) => {
  const isCategory = ({ name }) => name.startsWith('stock_') && name !== 'stock_versions'
  const first = tables.find(isCategory)
  return tables.filter((table) => table === first || !isCategory(table))
}
export const nameInTable = ({ name }) =>
  name.startsWith('stock_') && name !== 'stock_versions' ? '`stock_…`, for each category' : `\`${name}\``

/** The migration that holds today's text of a procedure. */
export function migrationOf(procedure) {
  const made = new RegExp(`^create (?:or replace )?function public\\.${procedure}\\b`, 'm')
  return files.findLast((_file, index) => made.test(sql[index]))
}

/** What stands above a table or procedure in the migration that made it. */
export function commentOn(name) {
  const made = new RegExp(
    `((?:^--.*\\n)+)create (?:or replace )?(?:table|function|procedure) (?:public\\.)?${name}\\b`,
    'm',
  )
  const [, comment = ''] = sql.map((text) => made.exec(text)).findLast(Boolean) ?? []
  return comment.replaceAll(/^-- ?/gm, '')
}
