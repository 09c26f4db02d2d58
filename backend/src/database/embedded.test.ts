import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Duplex } from 'node:stream'
import { Client } from 'pg'
import { afterAll, beforeAll, describe, expect, inject, onTestFinished, test, vi } from 'vitest'
import { limits } from '../limits'
import { createLine } from './createLine'
import { openDatabase } from './database'
import engineProgram from './engineProgram?program'

const endless = 'select count(*) from generate_series(1, 100000000000)'

describe.skipIf(!inject('databaseImage'))('the embedded database in its own process', () => {
  let dataDir = ''
  beforeAll(async () => {
    dataDir = await mkdtemp(join(tmpdir(), 'embedded-'))
  })
  afterAll(() => rm(dataDir, { recursive: true }))

  test('ends a question without an end, and goes on with all that was saved', async () => {
    const usual = limits.questionSeconds
    const database = await openDatabase({ dataDir })
    onTestFinished(async () => {
      limits.questionSeconds = usual
      await database.close()
    })
    const heard: string[] = []
    database.listen('news', (payload) => heard.push(payload))
    const tell = (word: string) =>
      database.transaction((query) => query("select pg_notify('news', $1)", [word]))
    await database.transaction((query) => query('create table kept as select 1 as number; create role anon'))
    await tell('before')

    limits.questionSeconds = 2
    const ended = database.asUser({ role: 'anon' }, (query) => query(endless))
    const next = database.transaction((query) => query('select number from kept'))
    await expect(ended).rejects.toMatchObject({ code: '57014' })
    expect(await next).toEqual([{ number: 1 }])
    await tell('after')
    await vi.waitFor(() => expect(heard).toEqual(['before', 'after']), 10_000)
  })

  test('starts anew where its process stands still', async () => {
    const usual = limits.questionSeconds
    const database = await openDatabase({ dataDir })
    onTestFinished(async () => {
      limits.questionSeconds = usual
      await database.close()
    })
    limits.questionSeconds = 1
    const ask = () => database.asUser({ role: 'anon' }, (query) => query('select 1 as number'))
    await ask()
    const { _getActiveHandles: listHandles } = process as unknown as { _getActiveHandles(): ChildProcess[] }
    listHandles()
      .find(({ spawnargs }) => spawnargs?.includes(dataDir))
      ?.kill('SIGSTOP')
    await expect(ask()).rejects.toMatchObject({ code: '57014' })
    expect(await ask()).toEqual([{ number: 1 }])
  })

  test('ends at once with a server that is killed, also in the middle of a question', async () => {
    const engine = spawn(process.execPath, [engineProgram, dataDir], {
      stdio: ['pipe', 'inherit', 'inherit', 'pipe', 'ipc'],
    })
    await once(engine, 'message')
    const client = new Client({
      user: 'postgres',
      stream: () => createLine(async () => engine.stdio[3] as Duplex) as never,
    })
    client.on('error', () => {})
    await client.connect()
    const lost = client.query(endless).catch(() => 'lost')
    // What the system does with all that a killed process held open.
    engine.stdin?.destroy()
    expect(await once(engine, 'exit')).toEqual([null, 'SIGKILL'])
    expect(await lost).toBe('lost')
  })
})
