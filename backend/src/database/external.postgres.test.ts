import { expect, inject, onTestFinished, test } from 'vitest'
import { openDatabase } from './database'

test('goes on after PostgreSQL ended a connection in the middle of a transaction', async () => {
  const database = await openDatabase({ url: inject('postgresUrl') })
  onTestFinished(() => database.close())
  const ended = database.transaction((query) => query('select pg_terminate_backend(pg_backend_pid())'))
  await expect(ended).rejects.toThrow()
  expect(await database.transaction((query) => query('select 1 as number'))).toEqual([{ number: 1 }])
})
