import {
  classifyBankAnswers,
  mapFintsAccount,
  mapFintsOpening,
  mapFintsTransaction,
} from '@common/banking/fints'
import { expect, it } from 'vitest'
import { invokeFintsEdge } from '../services/fintsRelay'
import { faultsOfLines, fintsSyncFromDate, reshapeSidecarTransaction } from './fintsLines'
import { encryptFintsSecret, importFintsServerKey } from './fintsPinCrypto'

const makeKey = async (modulusLength: number) => {
  const pair = await crypto.subtle.generateKey(
    { name: 'RSA-OAEP', hash: 'SHA-256', modulusLength, publicExponent: new Uint8Array([1, 0, 1]) },
    true,
    ['encrypt', 'decrypt'],
  )
  return { ...pair, publicJwk: await crypto.subtle.exportKey('jwk', pair.publicKey) }
}

it('encrypts a PIN for the server alone, and with no weak key', async () => {
  const { publicJwk, privateKey } = await makeKey(2048)
  const { ct, ...rest } = JSON.parse(await encryptFintsSecret('12345', { keyId: 'k', publicJwk }))
  expect(rest).toEqual({ v: 1, keyId: 'k', alg: 'RSA-OAEP-256' })
  const sealed = Uint8Array.from(atob(ct), (sign) => sign.charCodeAt(0))
  const opened = await crypto.subtle.decrypt({ name: 'RSA-OAEP' }, privateKey, sealed)
  expect(new TextDecoder().decode(opened)).toBe('12345')
  await expect(importFintsServerKey((await makeKey(1024)).publicJwk)).rejects.toThrow('too weak')
})

it.each([
  [[{ code: 3920 }, { code: 9078 }], 'FINTS_PRODUCT_NOT_REGISTERED'],
  [[{ code: 9942, text: 'PIN nicht numerisch' }], 'FINTS_PIN_INVALID'],
  [[{ code: 9050, text: 'Ihr Zugang ist gesperrt' }], 'FINTS_PIN_INVALID'],
  [[{ code: 9050, text: 'pins' }], undefined],
  [[{ code: 3920, text: 'PIN' }], undefined],
])('knows what a refusal of a bank means: %j', (answers, code) => {
  expect(classifyBankAnswers(answers)?.code).toBe(code)
})

it('reads accounts and lines as banks tell them', () => {
  expect(mapFintsAccount({ iban: 'DE1' })).toMatchObject({ name: 'DE1', accountId: 'DE1', currency: 'EUR' })
  const midnights = [new Date('2026-03-31T00:00Z'), new Date(2026, 2, 31)]
  expect(midnights.map((valueDate) => mapFintsTransaction({ valueDate, amount: 1 }).bookingDate)).toEqual([
    '2026-03-31',
    '2026-03-31',
  ])
  const owner = { userId: 'me', accountId: 'a' }
  expect(reshapeSidecarTransaction({ booking_date: '2026-01-02', value: '12.345' }, owner)).toMatchObject({
    ...owner,
    amount: 12.35,
    bookingDate: '2026-01-02',
    currency: 'EUR',
    purposeText: null,
  })
  expect(reshapeSidecarTransaction({ date: '2026-01-02', amount: 'abc' }, owner)).toBeNull()
  expect(reshapeSidecarTransaction({ amount: 1 }, owner)).toBeNull()
})

it.each([
  ['booked in the next month', new Date(2026, 2, 31), new Date(2025, 3, 1), '2026-04-01'],
  ['booked in the next year', new Date(2026, 11, 31), new Date(2026, 0, 2), '2027-01-02'],
  ['booked before its value date', new Date(2027, 0, 2), new Date(2026, 11, 31), '2026-12-31'],
])('gives a line the year in which it was booked: %s', (_, valueDate, entryDate, bookingDate) => {
  expect(mapFintsTransaction({ valueDate, entryDate, amount: 1 }).bookingDate).toBe(bookingDate)
})

it('takes the opening balance of the first statement that names one', () => {
  const date = new Date(2026, 2, 31)
  const balance = (value: number) => ({ date, currency: 'EUR', value })
  const transactions = [{ valueDate: date, amount: 5 }]
  const madeUp = { openingBalance: balance(0), closingBalance: balance(105), transactions }
  expect(mapFintsOpening([madeUp])).toBeUndefined()
  const named = { openingBalance: balance(100), transactions }
  expect(mapFintsOpening([madeUp, named])).toEqual({ opening: 100, from: '2026-03-31', currency: 'EUR' })
})

it('names the lines that came by half', () => {
  const line = {
    bookingDate: '2026-01-02',
    valueDate: '',
    amount: 5,
    name: 'Verleih',
    iban: '',
    purpose: 'R 7',
    id: '',
  }
  // A server can't send a number that is none.
  const rows = JSON.parse(
    JSON.stringify([line, { ...line, amount: Number.NaN }, { ...line, bookingDate: '' }]),
  )
  expect(faultsOfLines(rows)).toEqual([
    { line: 2, reason: 'amount', text: '2026-01-02 Verleih R 7' },
    { line: 3, reason: 'date', text: 'Verleih R 7' },
  ])
})

it('asks for the last days again', () => {
  const lines = [{ accountId: 'a', bookingDate: '2025-03-10' }]
  expect(fintsSyncFromDate(lines, 'a', 3)).toBe('2025-03-07')
  expect(fintsSyncFromDate(lines, 'b')).toBeNull()
})

it('says in one way why the server gave nothing', async () => {
  const answering = (answer: () => Promise<unknown>) =>
    invokeFintsEdge({ functions: { invoke: answer } } as never, 'fints-status')
  const body = Response.json({ ok: false, error: 'FINTS_BUSY', message: 'Wait' })
  const cases: [Promise<unknown>, string][] = [
    [invokeFintsEdge(null, 'fints-status'), 'FINTS_TRANSPORT_ERROR'],
    [answering(() => Promise.reject(new Error('offline'))), 'FINTS_TRANSPORT_ERROR'],
    [answering(async () => ({ error: { message: 'x', context: body } })), 'FINTS_BUSY'],
    [
      answering(async () => ({
        error: { context: Response.json({ code: 'no_authorization' }, { status: 401 }) },
      })),
      'FINTS_SIGNED_OUT',
    ],
    [answering(async () => ({ data: { ok: false, error: 'pin_locked' } })), 'FINTS_PIN_LOCKED'],
  ]
  for (const [call, code] of cases) await expect(call).rejects.toMatchObject({ name: 'FintsError', code })
})
