/*
 * Checks the register that numbers invoices and other papers, through the app's client code and
 * partly by direct SQL. Numbers must run without gaps or repeats even when many devices ask at
 * once, and asking again for the same document must give its first number. The register decides
 * about year and date itself and refuses requests that contradict what it holds. Later tests cover
 * numbers brought in by devices, attempts to remove them, and the turn of the year.
 */
import { randomUUID } from 'node:crypto'
import type { SupabaseClient } from '@supabase/supabase-js'
import { afterAll, beforeAll, expect, it } from 'vitest'
import {
  createNumberRegister,
  type DocumentNumber,
  type NumberRequest,
} from '../../app/src/data/invoices/services/numberRegister'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

const signUp = async () => {
  const email = `${randomUUID()}@example.org`
  return { email, ...(await server.signUp(email)) }
}
const year = Number(new Date().toLocaleDateString('en', { timeZone: 'Europe/Berlin', year: 'numeric' }))
/**
 * The Swedish locale writes dates as year-month-day, the form in which the register answers them.
 */
const today = new Date().toLocaleDateString('sv', { timeZone: 'Europe/Berlin' })
const seal = 'a'.repeat(64)
const request = (documentId: string, more: Partial<NumberRequest> = {}) => ({
  documentId,
  kind: 'invoice' as const,
  year,
  seal,
  ...more,
})
const cancel = (client: SupabaseClient, originalId: string) =>
  createNumberRegister(client).cancelInvoice({
    originalId,
    documentId: `${originalId}-storno`,
    seal,
    date: today,
  })
const numbersOf = async (uid: string, kind = 'invoice') =>
  (
    await server.sql<{ counter: number }>(
      'select counter from document_numbers where uid = $1 and kind = $2 order by counter',
      [uid, kind],
    )
  ).map(({ counter }) => counter)

it('gives 200 invoices and 20 cancellations of eight devices the numbers 1 to 220, each once', async () => {
  const { email, user } = await signUp()
  const devices = await Promise.all(Array.from({ length: 8 }, () => server.signIn(email)))
  // Collects every number that was answered for an id. A set with more than one entry would mean
  // that a repeated request drew a new number.
  const known = new Map<string, Set<string>>()
  /** Answers get lost, and pages are closed while they wait: whoever opens the document next asks anew. */
  const insist = async (id: string, ask: (client: SupabaseClient) => Promise<{ number: string }>) => {
    for (let attempt = 0; attempt < 3; attempt++) {
      // Moves on to the next device with each attempt. Id "12 …" is 39 characters long, so its
      // attempts go to (39 + 0 + 12) % 8 = 3, then to 4 and 5.
      const device = devices[(id.length + attempt + Number.parseInt(id, 10)) % 8]?.device as SupabaseClient
      const asked = ask(device)
      // Of three attempts in a row exactly one meets this, so each id has one lost answer and two
      // that are read. For id 12 it is the first, and the second attempt starts while that one may
      // still be running.
      if ((Number.parseInt(id, 10) + attempt) % 3 === 0) {
        // A failure of a request that nobody waits for would otherwise count as an unhandled
        // rejection and fail the run.
        void asked.catch(() => {})
        continue
      }
      const { number } = await asked
      known.set(id, (known.get(id) ?? new Set()).add(number))
    }
  }
  const ids = Array.from({ length: 200 }, (_, index) => `${index} ${randomUUID()}`)
  await Promise.all(
    ids.map((id) => insist(id, (client) => createNumberRegister(client).issueNumber(request(id)))),
  )
  // Has to follow the invoices, since only a numbered invoice can be cancelled. The added "x"
  // keeps the cancellation's number apart from that of its invoice, while parseInt still reads the
  // same index.
  await Promise.all(ids.slice(0, 20).map((id) => insist(`${id} x`, (client) => cancel(client, id))))

  // Cancellations draw from the same series as invoices: 200 + 20 numbers, without a gap despite
  // the repeated requests.
  expect(await numbersOf(user.id)).toEqual(Array.from({ length: 220 }, (_, index) => index + 1))
  expect([...known.values()].every(({ size }) => size === 1)).toBe(true)
  expect(new Set([...known.values()].flatMap((numbers) => [...numbers])).size).toBe(220)
})

it('keeps what the first device finalised, and refuses what the register knows better', async () => {
  const { device, user } = await signUp()
  // Gives the reason of a refusal as a value. A request that succeeds against expectation gives a
  // text that matches no reason, so the comparison fails.
  const refusal = (asked: Promise<unknown>) => asked.then(String, ({ reason }) => reason)
  const first = await createNumberRegister(device).issueNumber(request('a', { prefix: 'RE' }))
  expect(first).toMatchObject({ number: `RE-${year}-0001`, issuedOn: today, companyId: '' })
  const other = request('a', { seal: 'b'.repeat(64) })
  expect(await refusal(createNumberRegister(device).issueNumber(other))).toBe('otherContents')
  // The seal is the same, so this counts as the same document: the first answer comes back, and
  // the other year and missing prefix have no effect.
  expect(await createNumberRegister(device).issueNumber(request('a', { year: year - 1 }))).toEqual(first)

  const credit = (documentId: string, corrects: string) =>
    createNumberRegister(device).issueNumber(
      request(documentId, { kind: 'credit_note', prefix: 'RK', corrects }),
    )
  // Credit notes have a series of their own, so this starts at 0001 although invoice "a" already
  // has that number.
  expect((await credit('credit', 'a')).number).toBe(`RK-${year}-0001`)
  expect(await refusal(cancel(device, 'a'))).toBe('credited')
  expect(await refusal(cancel(device, 'credit'))).toBe('notCancellable')
  expect(await refusal(cancel(device, 'nothing'))).toBe('unknown')

  // Asks for next year but is counted in the current one as 0002, which is why its cancellation
  // below gets 0003.
  await createNumberRegister(device).issueNumber(request('b', { prefix: 'RE', year: year + 1 }))
  const cancelled = await cancel(device, 'b')
  expect(cancelled).toEqual({ id: 'b-storno', number: `RE-${year}-0003`, date: today, isRefused: false })
  // Cancelling again draws no further number. It answers the first cancellation, marked as
  // refused.
  expect(await cancel(device, 'b')).toEqual({ ...cancelled, isRefused: true })
  expect(await refusal(credit('late', 'b'))).toBe('cancelled')
  expect(await refusal(cancel(device, 'b-storno'))).toBe('notCancellable')

  const december = request('c', { companyId: 'second', prefix: 'X', year: year - 1 })
  expect((await createNumberRegister(device).issueNumber(december)).number).toBe(`X-${year - 1}-0001`)
  // Invoices a and b and the cancellation have 1 to 3, and the second company starts again at 1.
  // With the credit note that makes the five counted below; refused requests left nothing.
  expect(await numbersOf(user.id)).toEqual([1, 1, 2, 3])
  const register = createNumberRegister(device)
  expect([await register.countNumbers(['invoice', 'credit_note']), await register.listCancelled()]).toEqual([
    5,
    ['b'],
  ])
  expect([...(await register.readSeals(['a', 'nothing']))]).toEqual([['a', seal]])
})

it('goes on after the numbers that devices know, as when the server was restored', async () => {
  const { device } = await signUp()
  const known = (counter: number, documentId: string): DocumentNumber => ({
    documentId,
    counter,
    year,
    seal,
    kind: 'invoice',
    companyId: '',
    corrects: null,
    issuedOn: today,
    number: `RE-${year}-${counter}`,
  })
  expect(await createNumberRegister(device).addKnownNumbers([known(7, 'seven'), known(6, 'six')])).toEqual([])
  // Reporting "seven" again is fine. "other" claims 6, which belongs to "six", so its id comes
  // back as not accepted.
  expect(await createNumberRegister(device).addKnownNumbers([known(7, 'seven'), known(6, 'other')])).toEqual([
    'other',
  ])
  // Continues after the highest known number, 7, and not after the amount of numbers.
  expect((await createNumberRegister(device).issueNumber(request('new'))).counter).toBe(8)
})

it('lets neither a number nor a numbered invoice be removed, except with consent or account', async () => {
  const { device, user } = await signUp()
  await server.allowSync(user.id)
  await createNumberRegister(device).issueNumber(request('kept'))
  // Only "kept" has a number. "draft" shows what is still allowed for an invoice without one.
  for (const id of ['kept', 'draft']) {
    await device
      .from('sync_entities')
      .insert({
        uid: user.id,
        type: 'invoices',
        entity_id: id,
        data: { id },
        rev: 1,
        updated_at: today,
        updated_by_uid: user.id,
      })
      .throwOnError()
  }
  const numbers = device.from('document_numbers')
  expect((await numbers.delete().eq('uid', user.id)).error).not.toBeNull()
  expect((await numbers.update({ counter: 5 }).eq('uid', user.id)).error).not.toBeNull()
  expect((await numbers.insert({ uid: user.id })).error).not.toBeNull()

  const rows = () =>
    server.sql<{ entity_id: string; deleted: boolean; rev: string }>(
      'select entity_id, deleted, data, rev from sync_entities where uid = $1 order by entity_id desc',
      [user.id],
    )
  const [before] = await rows()
  expect((await device.from('sync_entities').delete().eq('entity_id', 'kept')).error).not.toBeNull()
  // Neither this nor the next update reports an error, but the numbered invoice keeps its id and
  // data. Only the draft is marked as deleted.
  await device.from('sync_entities').update({ entity_id: 'hidden' }).eq('entity_id', 'kept').throwOnError()
  await device.from('sync_entities').update({ deleted: true, data: null }).eq('uid', user.id).throwOnError()
  expect(await rows()).toMatchObject([
    { entity_id: 'kept', deleted: false, data: { id: 'kept' } },
    { entity_id: 'draft', deleted: true },
  ])
  // The revision of the numbered invoice rises although its contents were kept.
  expect(Number((await rows())[0]?.rev)).toBeGreaterThan(Number(before?.rev))

  // Withdrawing consent removes the synced rows, but the number stays until the account itself is
  // deleted.
  await server.sql('update user_consents set withdrawn_at = now() where uid = $1', [user.id])
  expect([await rows(), await numbersOf(user.id)]).toEqual([[], [1]])
  await server.sql('delete from auth.users where id = $1', [user.id])
  expect(await numbersOf(user.id)).toEqual([])
})

it('counts the new year of a business in Auckland while Berlin is still in the old one', async () => {
  // Sets the server's day to 31 December of last year. The function stays replaced until the
  // server stops, so a test added below would run on that day too.
  await server.sql(
    `create or replace function private.berlin_day() returns date language sql stable as $$ select '${year - 1}-12-31'::date $$`,
  )
  const { device } = await signUp()
  const register = createNumberRegister(device)
  // One day ahead of Berlin's date, the new year is accepted and starts at 0001. The delivery note
  // below does the same in its own series.
  expect((await register.issueNumber(request('first', { prefix: 'RE' }))).number).toBe(`RE-${year}-0001`)
  const paper = { p_kind: 'delivery_note', p_document_id: 'note', p_seal: seal, p_year: year }
  expect((await device.rpc('issue_order_paper_number', paper)).data.number).toBe(`LS-${year}-0001`)
})
