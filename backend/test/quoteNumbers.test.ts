import { randomUUID } from 'node:crypto'
import type { SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

const year = Number(new Date().toLocaleDateString('en', { timeZone: 'Europe/Berlin', year: 'numeric' }))
const seal = 'a'.repeat(64)
/** The number, or the code of the refusal. */
async function ask(device: SupabaseClient, procedure: string, input: object): Promise<string> {
  const { data, error } = await device.rpc(procedure, { p_seal: seal, ...input })
  return error?.code ?? data.number
}
const quote = (id: string, more: object = {}) => ({
  p_document_id: id,
  p_year: year,
  p_prefix: 'ANG',
  ...more,
})
const cancellation = (id: string, of: string) => ({ p_original_id: of, p_document_id: id })

it('gives 200 quotes of eight devices the numbers 1 to 200, each once, though answers get lost', async () => {
  const email = `${randomUUID()}@example.org`
  await server.signUp(email)
  const devices = await Promise.all(Array.from({ length: 8 }, () => server.signIn(email)))
  const numbers = await Promise.all(
    Array.from({ length: 200 }, async (_, index) => {
      const first = devices[index % 8]
      const second = devices[(index + 3) % 8]
      const request = quote(`quote ${index}`)
      const lost = ask(first?.device as SupabaseClient, 'issue_quote_number', request)
      const number = await ask(second?.device as SupabaseClient, 'issue_quote_number', request)
      expect(await lost).toBe(number)
      return number
    }),
  )
  const wanted = Array.from({ length: 200 }, (_, index) => `ANG-${year}-${`${index + 1}`.padStart(4, '0')}`)
  expect(numbers.toSorted()).toEqual(wanted)
})

it('counts each kind of paper by itself, and cancels a quote once', async () => {
  const { device, user } = await server.signUp(`${randomUUID()}@example.org`)
  const paper = (kind: string, id: string) =>
    ask(device, 'issue_order_paper_number', { p_kind: kind, p_document_id: id })
  expect(await ask(device, 'issue_quote_number', quote('q1'))).toBe(`ANG-${year}-0001`)
  expect(await ask(device, 'issue_quote_number', quote('q2', { p_company_id: 'c' }))).toBe(`ANG-${year}-0001`)
  expect(await ask(device, 'issue_quote_number', quote('q3'))).toBe(`ANG-${year}-0002`)
  expect(await paper('order_confirmation', 'ab')).toBe(`AB-${year}-0001`)
  expect(await paper('delivery_note', 'ls')).toBe(`LS-${year}-0001`)
  expect(await paper('invoice', 'x')).toBe('22023')

  const cancel = (id: string, of: string) => ask(device, 'cancel_quote', cancellation(id, of))
  expect(await cancel('s1', 'q1')).toBe(`ANG-${year}-0003`)
  expect(await cancel('s1', 'q1')).toBe(`ANG-${year}-0003`)
  expect(await cancel('s2', 'q1')).toBe('Q0002')
  expect(await cancel('s2', 's1')).toBe('Q0003')
  expect(await cancel('s2', 'ab')).toBe('Q0001')
  const answer = { uid: user.id, quote_id: 'q3', answer: 'declined', content_hash: seal }
  expect((await device.from('quote_acceptance_events').insert(answer)).error).not.toBeNull()
  await server.service.from('quote_acceptance_events').insert(answer).throwOnError()
  expect(await cancel('s3', 'q3')).toBe('P0030')
})

it('keeps a quote that has its number, and lets a draft go', async () => {
  const { device, user } = await server.signUp(`${randomUUID()}@example.org`)
  await server.allowSync(user.id)
  await ask(device, 'issue_quote_number', quote('kept'))
  const rows = device.from('sync_entities')
  for (const id of ['kept', 'draft']) {
    const row = { uid: user.id, type: 'customerQuotes', entity_id: id, data: { id }, rev: 1 }
    await rows.insert({ ...row, updated_at: '2026-01-01', updated_by_uid: user.id }).throwOnError()
  }
  expect((await rows.delete().eq('entity_id', 'kept')).error).not.toBeNull()
  expect((await rows.delete().eq('entity_id', 'draft')).error).toBeNull()
  expect((await rows.select('entity_id')).data).toEqual([{ entity_id: 'kept' }])
})

it('lets the first of two reminders stand', async () => {
  const [mine, other] = await Promise.all(['a', 'b'].map(() => server.signUp(`${randomUUID()}@example.org`)))
  const issue = async (device: SupabaseClient | undefined, p_seal: string) => {
    const letter = { p_letter_id: 'letter', p_invoice_id: 'invoice', p_stage: 1, p_seal }
    return (await device?.rpc('issue_mahnung', letter).throwOnError())?.data.seal
  }
  expect(await issue(mine?.device, seal)).toBe(seal)
  expect(await issue(mine?.device, 'b'.repeat(64))).toBe(seal)
  expect(await issue(other?.device, 'b'.repeat(64))).toBe('b'.repeat(64))
})
