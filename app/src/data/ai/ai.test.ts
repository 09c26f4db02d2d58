/*
 * Tests the way of a question to an AI provider, the store of the keys and the reading of answers
 * for receipts, briefs and rental quotes. A stubbed fetch records requests in asked and answers
 * with reply, both set anew before each test. The key store is not emptied in between, so order
 * counts: the first test needs it without keys, and later ones clear or reuse what earlier ones
 * saved. The quote tests pass an ask function of their own instead and check how its answers and
 * the reader's own reading of the text come together.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAuthHeaders } from '@/data/auth'
import type { AiSettings } from '@/data/records/preference-sections/ai'
import { type AskAi, createAskAi, parseRentalQuoteWithAi, readQuoteJson } from '.'
import { extractAiResponseText, readJsonAnswer } from './answers'
import { normalizeBrief } from './reading/brief'
import { normalizeInvoiceHeaderAiFields } from './reading/invoiceHeader'
import { normalizeAiLineItem, normalizeReceiptAiFields } from './reading/receipt'
import { aiCredentialStore, reEncryptAllAiCredentials } from './services/aiCredentialStore'

vi.mock('@/data/auth')
vi.mock('@/data/backendClient', () => ({
  loadBackendConfig: async () => ({ backendUrl: 'https://own.example', anonKey: 'anon' }),
  functionsAddress: () => 'https://own.example/functions/v1',
  loadBackendClient: vi.fn(),
  needBackendClient: vi.fn(),
}))

/** Stands in for the providers and for our own relay. */
let asked: { url: string; headers: Record<string, string>; body: string }[]
/**
 * A function, so that a test can make it throw; inside the async stub that becomes a rejected
 * fetch, as when the network fails.
 */
let reply: () => { status?: number; body: unknown }
const logged = (['log', 'info', 'warn', 'error'] as const).map((level) =>
  vi.spyOn(console, level).mockImplementation(() => {}),
)
beforeEach(() => {
  asked = []
  reply = () => ({ body: { content: [{ type: 'text', text: '{"ok": true}' }] } })
  vi.mocked(getAuthHeaders).mockResolvedValue({ Authorization: 'Bearer session', apikey: 'anon' })
  vi.stubGlobal(
    'fetch',
    async (url: string, { headers, body }: { headers: Record<string, string>; body: string }) => {
      // Recorded before the reply, so a request that fails is in the list as well.
      asked.push({ url, headers, body })
      const { status = 200, body: answer } = reply()
      return new Response(JSON.stringify(answer), { status })
    },
  )
})
afterEach(() => vi.unstubAllGlobals())

const settings: AiSettings = { isEnabled: true, readsReceipts: true, provider: 'anthropic', models: {} }
const askerFor = (changes: Partial<AiSettings>, uid: string | null = 'ada') =>
  createAskAi({ getSettings: () => ({ ...settings, ...changes }), getUid: () => uid })
const question = { system: 'Read.', text: 'Taxi 23,40', maxTokens: 100 }
const uid = 'ada'

it('sends nothing before the AI is switched on and its key unlocked', async () => {
  expect(await askerFor({})(question)).toEqual({ code: 'locked' })
  await aiCredentialStore.saveAiCredential('anthropic', ' sk-secret ', 'pass', { uid })
  expect(await createAskAi({ getSettings: () => undefined, getUid: () => uid })(question)).toEqual({
    code: 'off',
  })
  expect(await askerFor({ isEnabled: false })(question)).toEqual({ code: 'off' })
  expect(await askerFor({}, null)(question)).toEqual({ code: 'notSignedIn' })
  // The unlocked key is Anthropic's and belongs to ada, so neither another provider nor another
  // person gets to use it.
  expect(await askerFor({ provider: 'gemini' })(question)).toEqual({ code: 'locked' })
  expect(await askerFor({}, 'grace')(question)).toEqual({ code: 'locked' })
  expect(asked).toEqual([])
})

it('hands each key to its provider alone, and to no log or storage', async () => {
  for (const provider of ['anthropic', 'gemini', 'openai'])
    await aiCredentialStore.saveAiCredential(provider, `sk-${provider}`, 'pass', { uid })
  for (const provider of ['anthropic', 'gemini', 'openai'] as const) await askerFor({ provider })(question)
  // An error message that quotes the key: it must reach neither the answer nor the console.
  reply = () => {
    throw new TypeError('"sk-anthropic" is an invalid header value')
  }
  expect(await askerFor({})(question)).toEqual({ code: 'network' })

  expect(asked.map(({ url }) => new URL(url).host)).toEqual([
    'api.anthropic.com',
    'generativelanguage.googleapis.com',
    'own.example',
    'api.anthropic.com',
  ])
  // Without a hit match gives null and new Set(null) is empty, so a value without keys yields [].
  const keysIn = (value: unknown) => [...new Set(JSON.stringify(value).match(/sk-\w+/g))]
  expect(asked.map(({ headers }) => keysIn(headers))).toEqual([
    ['sk-anthropic'],
    ['sk-gemini'],
    ['sk-openai'],
    ['sk-anthropic'],
  ])
  expect(keysIn(asked.map(({ url, body }) => [url, body]))).toEqual([])
  // String() writes out the message of a logged error, which JSON.stringify alone would turn into
  // {}.
  expect(keysIn(logged.flatMap(({ mock }) => mock.calls.map(String)))).toEqual([])
  for (const { name = '' } of await indexedDB.databases()) {
    const database = await new Promise<IDBDatabase>((resolve) => {
      const opening = indexedDB.open(name)
      opening.onsuccess = () => resolve(opening.result)
    })
    for (const store of database.objectStoreNames) {
      const reading = database.transaction(store).objectStore(store).getAll()
      await new Promise((resolve) => (reading.onsuccess = resolve))
      expect(keysIn(reading.result)).toEqual([])
    }
    database.close()
  }
})

it('keeps keys open for the password that counts now', async () => {
  // Keys from the tests before are locked with "pass"; they go, so that the count of re-encrypted
  // keys below is 1.
  const known = await aiCredentialStore.listConfiguredAiProviders()
  for (const { provider } of known) await aiCredentialStore.removeAiCredential(provider)
  await aiCredentialStore.saveAiCredential('anthropic', 'sk-one', 'old', { uid })
  // A stored key can be replaced only with its own password; otherwise it stays, as the last check
  // shows with sk-one.
  await expect(aiCredentialStore.saveAiCredential('anthropic', 'sk-two', 'other', { uid })).rejects.toThrow(
    'Invalid password',
  )
  expect(await reEncryptAllAiCredentials('old', 'new')).toMatchObject({ reEncrypted: 1, failed: 0 })
  await expect(aiCredentialStore.getAiCredential('anthropic', 'old', { uid })).rejects.toThrow(
    'Invalid password',
  )
  expect(await aiCredentialStore.getAiCredential('anthropic', 'new', { uid })).toMatchObject({
    apiKey: 'sk-one',
  })
})

// A 401 for OpenAI has two meanings, as the request runs through our relay: the key is refused, or
// the session is. A 200 is no success by itself: it needs a text part, and JSON in that.
it.each([
  ['anthropic', 401, { error: {} }, 'invalidKey'],
  ['anthropic', 429, { error: {} }, 'rateLimited'],
  ['anthropic', 529, null, 'unavailable'],
  ['anthropic', 200, { content: [{ type: 'tool_use' }] }, 'badResponse'],
  ['anthropic', 200, { content: [{ type: 'text', text: 'Sorry, I can’t.' }] }, 'badResponse'],
  ['openai', 401, { error: { code: 'invalid_api_key' } }, 'invalidKey'],
  ['openai', 401, { code: 'session_not_found' }, 'notSignedIn'],
  ['openai', 413, { proxyError: 'too_large' }, 'badResponse'],
] as const)('says why %s gives no answer of use: %i %j', async (provider, status, body, code) => {
  const { getUnlockedKey } = await import('.')
  // A stored key refuses another password, so one left by an earlier test is removed before a new
  // one is saved under "pass".
  if (!getUnlockedKey(provider, uid)) {
    await aiCredentialStore.removeAiCredential(provider)
    await aiCredentialStore.saveAiCredential(provider, 'sk-x', 'pass', { uid })
  }
  reply = () => ({ status, body })
  expect(await askerFor({ provider })(question)).toEqual({ code })
})

it('finds the text of an answer, and the JSON in it', () => {
  const parts = [{ text: '{"a":' }, { inlineData: {} }, { text: '1}' }]
  expect(extractAiResponseText('gemini', { candidates: [{ content: { parts } }] })).toBe('{"a":1}')
  expect(extractAiResponseText('openai', { choices: [{ message: { content: '' } }] })).toBeNull()
  expect(readJsonAnswer('Here it is:\n```json\n{"a": 1}\n```\nAnything else?')).toEqual({ a: 1 })
  // The first bracket opens [EUR], and from there nothing parses; the last try starts at the first
  // brace.
  expect(readJsonAnswer('Total [EUR]: {"a": 1}')).toEqual({ a: 1 })
  expect(readJsonAnswer('no idea')).toBeNull()
})

it('takes over only what reads as the field that it should be', () => {
  // The two tax lines kept add up to the amount: 61.81 + 11.75 + 16 + 1.12 = 90.68. February 31st,
  // the bare "card" and the rate of 40 percent are dropped, and a confidence of 7 comes out as
  // 0.85, like a missing one.
  expect(
    normalizeReceiptAiFields({
      vendor: { value: '  Hotel\nWittsand ', confidence: 7 },
      amount: '90,68',
      currency: '€',
      date: '2027-02-31T00:00',
      paymentMethod: 'card',
      taxLines: [
        { ratePercent: 7, netAmount: '16,00', taxAmount: 1.12 },
        { ratePercent: 19, netAmount: 61.81, taxAmount: 11.75 },
        { ratePercent: 40, taxAmount: 5 },
      ],
    }),
  ).toEqual({
    vendor: { value: 'Hotel Wittsand', confidence: 0.85 },
    amount: { value: 90.68, confidence: 0.85 },
    currency: { value: 'EUR', confidence: 0.85 },
    taxRate: {
      value: 19,
      confidence: 0.85,
      taxLines: [
        { ratePercent: 19, netAmount: 61.81, taxAmount: 11.75 },
        { ratePercent: 7, netAmount: 16, taxAmount: 1.12 },
      ],
    },
  })
  // JSON.parse is needed here: it reads 1e400 as Infinity and makes __proto__ a plain key of its
  // own, while an object literal would set the prototype.
  expect(
    normalizeReceiptAiFields(JSON.parse('{"amount": 1e400, "taxRate": 119, "__proto__": {"vendor": "x"}}')),
  ).toBeNull()
  expect(normalizeAiLineItem({ name: 'a'.repeat(250), quantity: 0, taxRatePercent: 119 })).toMatchObject({
    name: 'a'.repeat(200),
    quantity: 1,
    taxRatePercent: null,
  })
  expect(normalizeInvoiceHeaderAiFields({ total: 5 })).toBeNull()
  expect(
    normalizeBrief({
      date: '2027-03-01',
      crewCall: '6:45',
      timeline: [{ time: '25:00' }, { label: 'Lunch' }, { time: '7:30 PM' }],
      notes: ['Bring boots'],
    }),
  ).toMatchObject({
    date: '2027-03-01',
    crewCall: '06:45',
    timeline: [{ label: 'Lunch' }, { time: '19:30' }],
    customInfos: [{ text: 'Bring boots' }],
  })
})

it('reads a quote block by block, asks twice, and reads itself what the AI leaves out', async () => {
  const text = Array.from({ length: 40 }, (_, index) => `1x\tTripod ${index}\t12,00`).join('\n')
  // The map of answers outlives the first call, which lets the second one skip the blocks already
  // answered. A line takes about 19 characters with its break, so a block of 250 holds some 13
  // lines.
  const options = { maxBlockChars: 250, pause: 0, answers: new Map<string, object>() }
  const namesIn = (prompt: string) => [...prompt.matchAll(/Tripod \d+/g)].map(([name]) => ({ name }))
  let isBusy = true
  const asked: string[] = []
  const ask: AskAi = async ({ text: prompt }) => {
    const isFirst = !asked.includes(prompt)
    asked.push(prompt)
    // The prompt without a fragment asks for the head of the quote. It succeeds at the second try,
    // so the total arrives only if the reader repeats the question.
    if (!prompt.includes('Fragment:')) return isFirst ? { code: 'rateLimited' } : { obj: { total: 480 } }
    // The block with Tripod 20 fails in both tries, first with a code, then with an object that
    // names no items.
    if (isBusy && prompt.includes('Tripod 20'))
      return isFirst ? { code: 'badResponse' } : { obj: { ok: false } }
    return { obj: namesIn(prompt) }
  }
  const read = await parseRentalQuoteWithAi(text, ask, options)
  const names = Array.from({ length: 40 }, (_, index) => ({ name: `Tripod ${index}` }))
  // All 40 names are there nonetheless: the lines of the failed block are read from the text and
  // counted in missedLines.
  expect(read).toMatchObject({ ok: true, quote: { total: 480, items: names } })
  const missed = 'quote' in read ? (read.quote.missedLines ?? 0) : 0
  expect(missed).toBeGreaterThan(5)
  expect(missed).toBeLessThan(20)
  // Another try asks for what is missing alone.
  isBusy = false
  asked.length = 0
  const again = await parseRentalQuoteWithAi(text, ask, options)
  expect([asked.length, 'quote' in again && again.quote.missedLines]).toEqual([1, undefined])
  // Where no question at all is answered, the failure is handed on instead of a quote read from
  // the text alone.
  expect(await parseRentalQuoteWithAi(text, async () => ({ code: 'rateLimited' }), { pause: 0 })).toEqual({
    ok: false,
    code: 'rateLimited',
  })
  expect(readQuoteJson('{"items": [{"name": "Lens", "dailyRate": "1.234,56"}]}')?.items).toEqual([
    { name: 'Lens', quantity: 1, dailyRate: 1234.56, lineTotal: null },
  ])
})

it('knows the discount on a quote, which is no gear', async () => {
  const ask: AskAi = async () => ({ obj: { items: [{ name: 'Lens', lineTotal: 500 }] } })
  // The sheet writes the discount as minus 50; it comes out positive and not as a second item.
  const read = await parseRentalQuoteWithAi('1x Lens 500,00\nRabatt 10 % -50,00', ask, { pause: 0 })
  expect(read).toMatchObject({ quote: { discount: 50, items: { length: 1 } } })
})

it('reads the days, the sum and the currency of a quote itself where the AI fails at its head', async () => {
  const ask: AskAi = async ({ text }) =>
    text.includes('Fragment:')
      ? { obj: { items: [{ name: 'Lens', lineTotal: 500 }] } }
      : { code: 'rateLimited' }
  const text = '20.01.2027 – 24.01.2027\n1x Lens CHF 500,00\nNetto\tCHF 500,00'
  const read = await parseRentalQuoteWithAi(text, ask, { pause: 0 })
  const head = { currency: 'CHF', subtotal: 500, rentalStartDate: '2027-01-20', rentalEndDate: '2027-01-24' }
  expect(read).toMatchObject({ ok: true, quote: head })
})

it('takes no numbers of lines for quantities in a part that the AI has missed', async () => {
  // Each line begins with its number, then come name, quantity, daily rate and total: in the last
  // one 60 is the number and 2 the quantity, as 2 × 40 = 80.
  const lines = Array.from({ length: 60 }, (_, index) => `${index + 1}\tTripod ${index + 1}\t2\t40,00\t80,00`)
  const ask: AskAi = async ({ text }) =>
    text.includes('Tripod 60')
      ? { code: 'rateLimited' }
      : { obj: (text.match(/Tripod \d+/g) ?? []).map((name) => ({ name })) }
  const read = await parseRentalQuoteWithAi(lines.join('\n'), ask, { pause: 0, maxBlockChars: 900 })
  const last = 'quote' in read ? read.quote.items.at(-1) : null
  expect(last).toEqual({ name: 'Tripod 60', quantity: 2, dailyRate: 40, lineTotal: 80 })
})

it.each([
  ['ARRI cforce mini', '\t45,00\t270,00'],
  ['Flag', ' 5,00'],
])('asks for no more lines of a quote at once than one answer has room for: %s', async (name, prices) => {
  const lines = Array.from({ length: 300 }, (_, index) => `2x ${name} ${index}${prices}`)
  // Plays a model that runs out of room. At three characters a token, a short line such as "2x
  // Flag 0 5,00", 14 characters long, needs about 20 tokens of JSON, so the length of the text
  // alone says too little about the length of the answer.
  const ask: AskAi = async ({ text, maxTokens }) => {
    const names = text.match(new RegExp(`${name} \\d+`, 'g')) ?? []
    const items = names.map((name) => ({ name, quantity: 2, dailyRate: 45, lineTotal: 270 }))
    const tokens = JSON.stringify(items).length / 3
    return tokens > maxTokens ? { code: 'badResponse' } : { obj: { items } }
  }
  const read = await parseRentalQuoteWithAi(lines.join('\n'), ask, { pause: 0 })
  expect(read).toMatchObject({ ok: true, quote: { items: { length: 300 } } })
  // No missed lines means that the items came from answers, none from the reader's own fallback.
  expect(read).not.toHaveProperty('quote.missedLines')
})

it('takes no fees in the terms of a quote for gear that the AI has missed', async () => {
  const text = '2x Flag 5,00\nTotal 5,00\nCleaning fee 30,00\nLate return 50,00\nExcess 1.500,00'
  const ask: AskAi = async () => ({ obj: { items: [{ name: 'Flag', quantity: 2, lineTotal: 5 }] } })
  const read = await parseRentalQuoteWithAi(text, ask, { pause: 0 })
  // toMatchObject compares arrays in length too, so a fee taken for gear would fail the test.
  expect(read).toMatchObject({ ok: true, quote: { items: [{ name: 'Flag' }] } })
})

it('reads a quote itself of which the AI names nothing, also where its total stands first', async () => {
  // The total stands above the gear, so the reader can't take it for the end of the list; the
  // numbers before it must not become gear either.
  const text =
    'Quote 2027-014\nCustomer no. 10023\nPhone 030 1234567\nTotal 10,00 €\n2x Flag 5,00\n1x Stand 5,00'
  const ask: AskAi = async () => ({ obj: { items: [] } })
  const read = await parseRentalQuoteWithAi(text, ask, { pause: 0 })
  expect(read).toMatchObject({ ok: true, quote: { items: [{ name: 'Flag' }, { name: 'Stand' }] } })
})

it.each([0, 9])('reads a part of a quote itself of which the AI names %i lines alone', async (named) => {
  const lines = Array.from({ length: 120 }, (_, index) => `2x Flag ${index} 5,00`)
  const ask: AskAi = async ({ text }) => {
    const items = (text.match(/Flag \d+/g) ?? []).map((name) => ({ name }))
    // Each block is answered in full but the one with Flag 60. Its 50 lines count as missed even
    // when 9 of them are named, so a thin answer counts like an empty one.
    return { obj: { items: text.includes('Flag 60 ') ? items.slice(0, named) : items } }
  }
  const read = await parseRentalQuoteWithAi(lines.join('\n'), ask, { pause: 0 })
  expect(read).toMatchObject({ ok: true, quote: { items: { length: 120 }, missedLines: 50 } })
})
