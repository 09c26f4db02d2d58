import { strFromU8, unzipSync } from 'fflate'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

const entry = (id: string, festgeschrieben: boolean) => ({
  id,
  festgeschrieben,
  date: '2025-05-01',
  description: `Entry ${id}`,
  legs: [{ accountNumber: '1800', side: 'soll', amount: 5 }],
})

it('keeps locked entries as they are, and hands out the books of a period to their owner alone', async () => {
  const { device, user } = await server.signUp('ada@example.org')
  const stranger = await server.signUp('bea@example.org')
  await server.allowSync(user.id)
  const rows = device.from('sync_entities')
  for (const data of [entry('locked', true), entry('open', false)]) {
    await rows
      .insert({
        uid: user.id,
        type: 'journalEntries',
        entity_id: data.id,
        data,
        rev: 1,
        updated_at: '2026-01-01',
        updated_by_uid: user.id,
      })
      .throwOnError()
  }
  for (const id of ['locked', 'open']) {
    await rows.update({ data: { ...entry(id, false), description: 'Other' } }).eq('entity_id', id)
    await rows.update({ deleted: id === 'locked' }).eq('entity_id', id)
  }
  expect((await rows.delete().eq('entity_id', 'locked')).error?.code).toBe('42501')

  const filing = { filing_type: 'UStVA', period: '2025-12', datenart_version: '1', testmode: false }
  await device
    .from('tax_filings')
    .insert({ ...filing, status: 'sent', transfer_ticket: 'et-1' })
    .throwOnError()

  const booksFor = async (client: typeof device) => {
    const { data, error } = await client.functions.invoke('generate-gobd-export', {
      body: { periodFrom: '2025-01-01', periodTo: '2025-12-31' },
    })
    expect(error).toBeNull()
    const files = unzipSync(new Uint8Array(await (data as Blob).arrayBuffer()))
    expect(Object.keys(files)).toEqual(expect.arrayContaining(['index.xml', 'SHA256SUMS', 'FEHLT.txt']))
    const read = (name: string) => strFromU8(files[name] ?? new Uint8Array())
    return read('journal.csv') + read('uebermittlungen.csv')
  }
  const own = await booksFor(device)
  expect(own).toContain('"Entry locked"')
  expect(own).toContain('"Other"')
  expect(own).toContain('"et-1"')
  expect(await booksFor(stranger.device)).not.toMatch(/Other|et-1/)

  await server.sql('delete from auth.users where id = $1', [user.id])
  expect(await server.sql('select from public.sync_entities where uid = $1', [user.id])).toHaveLength(0)
})

it('keeps locked cash entries, of which only the own note may change', async () => {
  const { device, user } = await server.signUp('cleo@example.org')
  await server.allowSync(user.id)
  const rows = device.from('sync_entities')
  const data = { id: 'cash', amountGross: 5, immutableSince: '2026-01-01T00:00:00Z', userNotes: '' }
  await rows
    .insert({
      uid: user.id,
      type: 'cashBookEntries',
      entity_id: 'cash',
      data,
      rev: 1,
      updated_at: '2026-01-01',
      updated_by_uid: user.id,
    })
    .throwOnError()
  const stored = async () => (await rows.select('data, deleted').eq('entity_id', 'cash').single()).data
  for (const change of [{ data: { ...data, amountGross: 6 } }, { deleted: true }]) {
    await rows.update(change).eq('entity_id', 'cash')
    expect(await stored()).toEqual({ data, deleted: false })
  }
  expect((await rows.delete().eq('entity_id', 'cash')).error?.code).toBe('42501')
  await rows.update({ data: { ...data, userNotes: 'Parken' } }).eq('entity_id', 'cash')
  expect(await stored()).toMatchObject({ data: { amountGross: 5, userNotes: 'Parken' } })
})
