import { randomUUID } from 'node:crypto'
import { Client } from 'pg'

/** A database of its own on a PostgreSQL server, with what stands in the template. Nobody else may use that meanwhile. */
export async function createTestDatabase(serverUrl: string, template = 'template1') {
  const name = `test_${randomUUID().replaceAll('-', '')}`
  const at = (database: string) => Object.assign(new URL(serverUrl), { pathname: database }).href
  const run = async (sql: string) => {
    const client = new Client({ connectionString: at('postgres') })
    await client.connect()
    await client.query(sql).finally(() => client.end())
  }
  await run(`create database ${name} template ${template}`)
  return { databaseUrl: at(name), drop: () => run(`drop database ${name}`) }
}
