/*
 * Takes quotes from draft through sending, acceptance and billing to replacement or cancellation,
 * against a server that lives in memory. Records and the mail queue run their real code, files go
 * to an in-memory file system, and just the user ids, the PDF maker and the backend client are
 * mocked. The `server` object keeps the numbers it has given between calls, so a test can tell a
 * repeated request from a second number. Before each test everything is reset and one draft is
 * added, whose id is shared through `id`; tests change that record and read it back after the step
 * they check.
 */
import { storageFactory } from 'opfs-mock'
import { beforeEach, expect, it, vi } from 'vitest'
import { consentMirror, getCurrentUid } from '@/data/auth'
import { loadBackendClient, needBackendClient } from '@/data/backendClient'
import { createEmptyState } from '@/data/createEmptyState'
import { listEmails, removeEmail } from '@/data/mail/services/emailQueue'
import { makeDocument } from '@/data/pdf'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { readStoredFile } from '@/shared/services/privateFiles'
import { addRecord, getLoaded, getRecord, loadRecords, updateRecord } from '../records'
import { filesNamedIn } from '../records/namedFiles'
import { replaceAppState } from '../state'
import {
  acceptByHand,
  asSent,
  cancelQuote,
  contractTypeOf,
  convertToInvoice,
  copyQuote,
  findOlderOffers,
  finishPendingQuotes,
  hashQuote,
  keepTerms,
  nameQuotePapers,
  planReplacement,
  readSignedPdf,
  readTerms,
  reopenQuote,
  saveAsTemplate,
  sendQuote,
} from '.'

// Has no factory, so its functions answer nothing until beforeEach or a test gives them a client.
vi.mock('@/data/backendClient')
// Spreads the real module, so that consentMirror and the rest still work, and replaces just the
// two functions that tell who is signed in.
vi.mock(import('@/data/auth'), async (original) => ({
  ...(await original()),
  getCurrentUid: vi.fn(),
  // Stays the same where a test signs the user out through getCurrentUid, so records and file
  // paths keep their owner.
  getOwnerUid: () => 'mira',
}))
// Laying out a real PDF isn't needed here; beforeEach lets this answer a few bytes that stand for
// the paper.
vi.mock(import('@/data/pdf'), async (original) => ({ ...(await original()), makeDocument: vi.fn() }))

interface NumberInput {
  p_document_id: string
  p_year?: number
  p_seal: string
}

/** Answers as the server does. What `lose` names happens there, but its answer never arrives. */
const server = { numbers: new Map<string, { number: string; seal: string }>(), lose: '', links: 0 }
/**
 * Numbers are kept by document id. The first request of an empty server for 2026 gets ANG-2026-1,
 * and the same id with the same seal gets ANG-2026-1 again, while another seal for that id is
 * refused with N0001. This is what lets a repeated request be harmless, and what makes changed
 * contents under a given number show up as an error.
 */
const rpc = vi.fn((procedure: string, input: NumberInput) => {
  const answer = () => {
    if (procedure === 'publish_quote') server.links += 1
    if (procedure === 'add_known_numbers') return { data: [], error: null, status: 200 }
    if (!/issue_quote_number|cancel_quote/.test(procedure)) return { data: null, error: null, status: 200 }
    const { p_document_id: id, p_year: year = 2026, p_seal: seal } = input
    const counter = server.numbers.size + 1
    const known = server.numbers.get(id) ?? { number: `ANG-${year}-${counter}`, seal }
    if (known.seal !== seal) return { data: null, error: { code: 'N0001', message: 'other' }, status: 400 }
    server.numbers.set(id, known)
    return { data: { counter, year, number: known.number }, error: null, status: 200 }
  }
  // Worked out before anything is lost, so the number is already kept when the caller sees a
  // failed request.
  const given = answer()
  const isLost = server.lose === procedure
  // Cleared at once: one answer is lost, and the next try of the same procedure gets through.
  if (isLost) server.lose = ''
  const result = isLost ? { data: null, error: { message: 'Failed to fetch' }, status: 0 } : given
  const throwOnError = async () => {
    if (result.error) throw result.error
    return result
  }
  // Callers can await the result and look at `error`, or chain throwOnError and have it thrown, so
  // the promise carries both ways.
  return Object.assign(Promise.resolve(result), { throwOnError })
})

/**
 * The placeholders are filled when the quote is sent, as neither the number nor the link exists
 * before that.
 */
const letter = { to: 'jorid@example.org', subject: 'Quote {{quoteNumber}}', text: '{{quoteLink}}' }
/**
 * One line that is charged anyway, two of which the customer picks one, and one that may be added.
 * Two tax rates and odd cents make the rounding of each rate visible in the total.
 */
const lines = [
  { id: 'a', kind: 'regular' as const, quantity: 3, unitPrice: 33.33, taxRate: 19, unit: 'Tag' },
  {
    id: 'x',
    kind: 'alternative' as const,
    alternativeGroupId: 'g',
    quantity: 1,
    unitPrice: 0.05,
    taxRate: 7,
  },
  { id: 'y', kind: 'alternative' as const, alternativeGroupId: 'g', quantity: 1, unitPrice: 5, taxRate: 19 },
  { id: 'o', kind: 'optional' as const, quantity: 1, unitPrice: 7.77, taxRate: 7 },
]
/**
 * The cast hides that an unknown id gives undefined. Call it again after each step, as a quote
 * read earlier may not show what has changed since.
 */
const read = (id: string) => getRecord(customerQuotes, id) as Quote
/**
 * Lists the whole queue, so comparing it also shows a mail that was queued twice.
 */
const mails = async () => (await listEmails()).map(({ sendInput }) => [sendInput.subject, sendInput.text])

let id: string
beforeEach(async () => {
  // A new file system for each test, so no paper of an earlier one is found. As this navigator is
  // a plain object, tests can spread it to change onLine and keep the storage.
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  vi.spyOn(console, 'warn').mockReturnValue()
  Object.assign(server, { lose: '', links: 0 })
  server.numbers.clear()
  vi.mocked(getCurrentUid).mockReturnValue('mira')
  consentMirror.set({ uid: 'mira', status: 'granted' })
  vi.mocked(makeDocument).mockResolvedValue(new Blob(['%PDF-1.7']))
  const upload = async () => ({ error: null })
  vi.mocked(needBackendClient).mockResolvedValue({ rpc, storage: { from: () => ({ upload }) } } as never)
  // Null unless a test needs more: only the one about a restored register gives a client here.
  vi.mocked(loadBackendClient).mockResolvedValue(null)
  // Has to come before the records are loaded and the draft is added, or it would empty what they
  // put there.
  replaceAppState(createEmptyState())
  await Promise.all([loadRecords(customerQuotes), loadRecords(invoices)])
  // Mails are queued apart from the state that was just replaced, so those of earlier tests are
  // taken out one by one.
  for (const mail of await listEmails()) await removeEmail(mail)
  const customerSnapshot = { name: 'Halligkind', postalCode: '25813' }
  // The date is long past on purpose: sending has to set a new one, which the test of lost answers
  // checks.
  const draft = { status: 'draft' as const, validUntil: '2020-01-01', lineItems: lines, customerSnapshot }
  ;({ id } = addRecord(customerQuotes, { ...draft, globalDiscount: { type: 'percent', value: 3 } }))
})

// Each row has a name for the report, the lines of one quote, and the type that sending should
// give it. Many rows come in pairs that differ by a word, such as "2nd AC" for a person and "AC
// cable" for gear. The lines of a row are judged together: gear among people makes "mixed", so one
// line taken for gear fails a row of people.
it.each([
  ['people alone', [{ sourceRef: { kind: 'crew', id: 'c' } }, { description: '2nd AC' }], 'werkvertrag'],
  [
    'people with their meals and a sum',
    [{ description: '2nd AC' }, { sourceRef: { kind: 'perDiem', id: 'c' } }, { kind: 'subtotal' }],
    'werkvertrag',
  ],
  [
    'people as they are called',
    [
      '2. Kameraassistentin',
      '2. KA',
      'Assistent Licht',
      'DoP',
      'Kameramann',
      '2nd AD',
      'Drone pilot',
      'Beleuchter:in',
    ].map((description) => ({ description })),
    'werkvertrag',
  ],
  [
    'people with what they bring',
    [
      'Kameramann mit Kamera',
      'DoP incl. camera',
      'Sound recordist + kit',
      '2nd AC, 3 days',
      'Gaffer, 2 days',
      'Tagessatz 2nd AC',
      'Setaufnahmeleitung',
    ].map((description) => ({ description })),
    'werkvertrag',
  ],
  [
    'gear that sounds like people',
    [
      'Leiter',
      'Camera',
      'Cutter',
      'Steadicam Pilot',
      'AC cable',
      'Gaffer, schwarz',
      'Day rate Alexa 35',
      'Cage mit Griff',
      'Schnittplatz',
      'Beleuchtung',
    ].map((description) => ({ description })),
    'mietvertrag',
  ],
  [
    'people with their days and journeys',
    ['Drehtag', 'Tagesgage 2nd AC', 'Fahrtkosten Kiel', 'Hotel', 'Travel day'].map((description) => ({
      description,
    })),
    'werkvertrag',
  ],
  [
    'work whoever does it',
    ['Kamerateam', 'Schnitt 3 Tage', 'Coloristin', 'Halber Drehtag', 'Regie und Schnitt', 'Overtime'].map(
      (description) => ({ description }),
    ),
    'werkvertrag',
  ],
  [
    'people after their days',
    ['2 Tage 2nd AC', 'Two days of a gaffer', '3 Drehtage', '2x Fokuszieher', '10 Stunden Schnitt'].map(
      (description) => ({ description }),
    ),
    'werkvertrag',
  ],
  [
    'gear after its days',
    ['2 Tage Leiter', '3 days of a camera', '2x AC cable', '4 h Akku'].map((description) => ({
      description,
    })),
    'mietvertrag',
  ],
  [
    'photography with what comes of it',
    [
      'Hochzeitsreportage, ganzer Tag',
      'Zweite Fotografin',
      'Porträtshooting im Studio',
      'Bildbearbeitung',
      'Fotobuch',
    ].map((description) => ({ description })),
    'werkvertrag',
  ],
  [
    'events with what comes of them',
    [
      'Livestream mit 3 Kameras',
      'Live-Stream der Hauptversammlung',
      'Veranstaltungsaufzeichnung',
      'Interviews, 4 Gäste',
      'Aftermovie',
      'Event video',
    ].map((description) => ({ description })),
    'werkvertrag',
  ],
  [
    'films in English',
    ['Wedding film', 'Music video', 'Filming at two venues', 'Videography'].map((description) => ({
      description,
    })),
    'werkvertrag',
  ],
  [
    'a commercial with its rights',
    [
      'Production fee',
      'Usage licence, TV and online',
      'Buyout 12 Monate',
      'Wettertag',
      'Packshot with a second unit',
    ].map((description) => ({ description })),
    'werkvertrag',
  ],
  [
    'gear for events',
    ['Livestream-Encoder', 'Streaming Laptop', 'Interview-Set', 'Licht für Interviews'].map(
      (description) => ({ description }),
    ),
    'mietvertrag',
  ],
  [
    'people with extra hours',
    [{ description: '2nd AC' }, { description: 'Überstunden', unit: 'hour' }],
    'werkvertrag',
  ],
  ['gear that is brought', [{ description: 'Travel case' }, { description: 'Anfahrt' }], 'mietvertrag'],
  ['people and gear', [{ description: '2nd AC' }, { description: 'Camera package' }], 'mixed'],
  ['gear alone', [{ description: 'Camera package' }], 'mietvertrag'],
] as const)('sends a quote of %s as what it is', async (_, lineItems, contractType) => {
  // The first sample line fills in price, tax and kind, and a row overrides what it names, such as
  // the kind "subtotal". The index gives each line an id of its own.
  const known = lineItems.map((line, index) => ({ ...lines[0], ...line, id: String(index) }))
  updateRecord(customerQuotes, id, { lineItems: known as Quote['lineItems'] })
  await sendQuote(id)
  expect(read(id)).toMatchObject({ status: 'sent', contractType })
  // The hash has to fit the quote as it is stored after sending, including the type that was just
  // set; asSent relies on the same comparison.
  expect(read(id).contentHashAtSent).toBe(await hashQuote(read(id)))
})

// A type that came from the lines must not stick to a copy or template, but one that somebody
// chose must.
it('lets new lines propose what a quote is, where one that was sent is its pattern', async () => {
  const work = { ...lines[0], id: 'w', description: '2nd AC' }
  const camera = { ...lines[0], id: 'c', description: 'Camera package' }
  // The new lines come after the spread, so they replace those of the copy, and only its other
  // contents can influence the type.
  const typeOfCopy = (contents: Partial<Quote>) =>
    contractTypeOf({ id: 'new', ...contents, lineItems: [work, camera] as Quote['lineItems'] })
  updateRecord(customerQuotes, id, { lineItems: [work] as Quote['lineItems'] })
  await sendQuote(id)
  expect(typeOfCopy(copyQuote(read(id)))).toBe('mixed')
  expect(typeOfCopy(saveAsTemplate(read(id), 'Work').contents)).toBe('mixed')
  // Sending gave the single work line "werkvertrag", so "mietvertrag" differs from what the lines
  // propose and counts as chosen. It holds even with both lines present.
  const chosen = copyQuote({ ...read(id), contractType: 'mietvertrag' })
  expect(typeOfCopy(chosen)).toBe('mietvertrag')
})

it('fills the terms of a quote with its last days, and leaves them open for whoever begins with it', async () => {
  // This id names the text with its placeholder still open.
  const agbAttachmentId = await keepTerms('From {{periodStart}}')
  updateRecord(customerQuotes, id, { agbAttachmentId, leistungsdatumStart: '2027-01-11' })
  // Offline, the quote waits as pending and its days can still move from the 11th to the 12th.
  // Terms filled at the first try would name the wrong day.
  vi.stubGlobal('navigator', { ...navigator, onLine: false })
  await sendQuote(id)
  updateRecord(customerQuotes, id, { leistungsdatumStart: '2027-01-12' })
  vi.stubGlobal('navigator', { ...navigator, onLine: true })
  await finishPendingQuotes()
  const sent = read(id)
  expect(sent.status).toBe('sent')
  expect(await readTerms(sent.agbAttachmentId)).toBe('From 12.1.2027')
  const copies = [copyQuote(sent), saveAsTemplate(sent, 'Work').contents]
  // The filled text is another version with another id, so copies have to find their way back to
  // the open one, or they would carry the days of the old job.
  expect(copies.map((copy) => copy.agbAttachmentId)).toEqual([agbAttachmentId, agbAttachmentId])
  await cancelQuote(id)
  // A cancellation repeats what was agreed, so it keeps the filled terms.
  expect(read(read(id).cancelledByQuoteId ?? '').agbAttachmentId).toBe(sent.agbAttachmentId)
})

// Once a request has gone out, the server may hold a number for these exact contents. The quote
// therefore stays pending, refuses edits and can't become a draft again until its sending is
// finished.
it.each(['issue_quote_number', 'publish_quote'])('goes on where the answer of %s was lost', async (step) => {
  server.lose = step
  await sendQuote(id, letter)
  expect(read(id).status).toBe('pending')
  expect(() => updateRecord(customerQuotes, id, { lineItems: [] })).toThrow('closed')
  expect(await reopenQuote(id)).toBe(false)
  await finishPendingQuotes()
  // The second run must find nothing left to do: one number and one mail are expected below.
  await finishPendingQuotes()
  const { status, quoteNumber, publicToken, validUntil = '' } = read(id)
  expect([status, server.numbers.size, quoteNumber]).toEqual(['sent', 1, server.numbers.get(id)?.number])
  expect(validUntil > '2026').toBe(true)
  expect(await mails()).toEqual([[`Quote ${quoteNumber}`, expect.stringContaining(`/q/${publicToken}`)]])
})

// In the first round the customer has accepted the old offer, so both quotes stand. In the second
// nobody has answered, and the old one ends.
it('ends the offer that a newer version replaces, unless its customer has accepted that meanwhile', async () => {
  // Stands for the rows with the customer's answers. No row means that the offer is still open.
  const answers = vi.fn(async () => ({ data: [] as object[] }))
  const from = () => ({ select: () => ({ eq: () => ({ throwOnError: answers }) }) })
  const storage = { from: () => ({ upload: async () => ({ error: null }) }) }
  vi.mocked(needBackendClient).mockResolvedValue({ rpc, storage, from } as never)
  await sendQuote(id)
  const sendNewer = async () => {
    const newer = copyQuote(read(id))
    // The copy keeps the ids of its lines, which is how the older quote is recognised. The fixed
    // day lies before its validity ends, so it still counts as sent.
    const older = findOlderOffers(newer, getLoaded(customerQuotes), '2026-01-01')
    planReplacement(newer, older)
    await sendQuote(newer.id)
    return [older.map((quote) => quote.id), read(id).status, read(newer.id).status]
  }
  // Holds for one question only; the second round gets the empty default again.
  answers.mockResolvedValueOnce({ data: [{}] })
  expect(await sendNewer()).toEqual([[id], 'sent', 'sent'])
  const second = getLoaded(customerQuotes).find((quote) => quote.id !== id)
  // The newer quote of the first round is also an open offer with the same lines. Declined, it
  // drops out, and the second round finds just the original.
  updateRecord(customerQuotes, second?.id ?? '', { status: 'declined' })
  expect(await sendNewer()).toEqual([[id], 'superseded', 'sent'])
  // Three quotes have been sent by now, hence the 3. Being the last call, the withdrawal comes
  // after the new quote has its number, so the customer is never left without an offer.
  const replaced = { p_quote_id: id, p_replaced_by: 'ANG-2027-3' }
  expect(rpc).toHaveBeenLastCalledWith('withdraw_quote_link', replaced)
})

// Unlike a lost answer, being offline means that no number was asked for, so edits and the way
// back to a draft stay open.
it('waits without a network, open to edits, and becomes a draft again without a number', async () => {
  vi.stubGlobal('navigator', { ...navigator, onLine: false })
  await sendQuote(id, letter)
  updateRecord(customerQuotes, id, { poNumber: 'typed on the plane' })
  expect(read(id)).toMatchObject({ status: 'pending', poNumber: 'typed on the plane' })
  expect(await reopenQuote(id)).toBe(true)
  vi.stubGlobal('navigator', { ...navigator, onLine: true })
  // Back online, the reopened quote must not be sent after all: it takes no number, and its letter
  // isn't queued.
  await finishPendingQuotes()
  expect([read(id).status, server.numbers.size, await mails()]).toEqual(['draft', 0, []])
})

it('bills what was chosen to the cent, once, and again after the invoice was cancelled', async () => {
  await sendQuote(id)
  // A quote that is sent but not accepted can't be billed, and answers null instead of throwing.
  expect(await convertToInvoice(id)).toBeNull()
  // From here on nobody is signed in and the quote has no public link, yet accepting by hand and
  // billing work.
  vi.mocked(getCurrentUid).mockReturnValue(null)
  updateRecord(customerQuotes, id, { publicToken: null })
  // Takes x for 0.05 out of group g, which leaves out y for 5, and adds the option for 7.77.
  await acceptByHand(read(id), { alternatives: { g: 'x' }, options: ['o'] })
  const first = (await convertToInvoice(id)) as Invoice
  expect(first.lineItems?.map(({ unit, unitPrice }) => [unit, unitPrice])).toEqual([
    ['day', 33.33],
    ['', 0.05],
    ['', 7.77],
  ])
  // By hand: 99.99 less 3 % is 96.99, with 19 % 115.42; 7.82 less 0.23 is 7.59, with 7 % 8.12.
  expect([first.total, read(id).status]).toEqual([123.54, 'converted_to_invoice'])
  // As long as the first invoice stands, converting again answers that one instead of billing
  // twice.
  expect((await convertToInvoice(id))?.id).toBe(first.id)
  updateRecord(invoices, first.id, { status: 'cancelled' })
  // A cancelled invoice no longer stands, so a new one is made; the old one stays in the books,
  // which makes two.
  expect((await convertToInvoice(id))?.id).not.toBe(first.id)
  expect(getLoaded(invoices)).toHaveLength(2)
})

// The server has kept the cancellation's number although its answer was lost. Locally the quote
// stays "sent" until a second try succeeds, and that try must send the same seal for the same
// document, or it would be refused with N0001.
it('cancels a quote by one with the opposite amounts, also when the first answer was lost', async () => {
  await sendQuote(id)
  server.lose = 'cancel_quote'
  await expect(cancelQuote(id)).rejects.toMatchObject({ code: 'OFFLINE' })
  expect(read(id).status).toBe('sent')
  const number = await cancelQuote(id)
  const { status, cancelledByQuoteId, total = 0 } = read(id)
  expect(status).toBe('cancelled')
  // The opposite quote is never open to acceptance itself: it is stored as superseded and points
  // back to the one it cancels.
  expect(read(cancelledByQuoteId ?? '')).toMatchObject({
    status: 'superseded',
    quoteNumber: number,
    total: -total,
    cancelsQuoteId: id,
  })
  await expect(cancelQuote(id)).rejects.toMatchObject({ code: 'P0030' })
})

// A register that has lost its entries would start counting anew and could give a number twice.
it('tells a register that was restored which quotes have a number, before it gives the next one', async () => {
  const known = {
    ...read(id),
    status: 'sent' as const,
    quoteNumber: 'ANG-2026-0007',
    sentAt: '2026-03-01T10:00:00Z',
  }
  // The later id wins over the one from the spread, so this is a second quote beside the draft.
  addRecord(customerQuotes, { ...known, id: 'known' })
  // A count of 0 says that the register knows none of the numbers it is asked about.
  const counted = { select: () => ({ in: async () => ({ count: 0, error: null }) }) }
  vi.mocked(loadBackendClient).mockResolvedValue({ rpc, from: () => counted } as never)
  await sendQuote(id)
  const [, told] = rpc.mock.calls.find(([name]) => name === 'add_known_numbers') ?? []
  // Counter and year are read from the number itself, ANG-2026-0007 giving 7 and 2026, and the day
  // comes from sentAt.
  expect(told).toMatchObject({
    p_numbers: [{ document_id: 'known', kind: 'quote', counter: 7, year: 2026, issued_on: '2026-03-01' }],
  })
  const names = rpc.mock.calls.map(([name]) => name)
  // Compares the last request for a number with the first report, so requests of earlier tests in
  // the same mock don't matter.
  expect(names.lastIndexOf('issue_quote_number')).toBeGreaterThan(names.indexOf('add_known_numbers'))
})

it('names the order that the customer accepted, so that backups have it and no network is needed', async () => {
  await sendQuote(id)
  // Set directly, as if the customer had accepted through the link, and without a stored paper, so
  // that nameQuotePapers has to fetch it.
  updateRecord(customerQuotes, id, {
    status: 'accepted',
    acceptedAt: '2026-12-30T10:00:00Z',
    sentPaper: null,
  })
  const download = vi.fn(async () => ({ data: new Blob(['%PDF signed']), error: null }))
  // This client offers nothing but the download, so a step that called a procedure would fail
  // here.
  vi.mocked(needBackendClient).mockResolvedValue({ storage: { from: () => ({ download }) } } as never)
  await nameQuotePapers()
  expect(download).toHaveBeenCalledWith(`mira/${id}/signed.pdf`)
  const files = filesNamedIn(read(id))
  expect(files).toEqual([`quotes/${id}.pdf`, `quotes/${id}.signed.pdf`])
  // A stored file that can't be found reads as null, so both names must lead to real contents, not
  // just be listed.
  expect(await Promise.all(files.map(readStoredFile))).not.toContain(null)
  // With the backend out of reach, the signed paper can only come from the copy stored above.
  vi.mocked(needBackendClient).mockRejectedValue(new Error('offline'))
  expect(await (await readSignedPdf(read(id))).text()).toBe('%PDF signed')
})

it('names no deposit that an earlier version has left out of the quote which it sent', async () => {
  const quote: Quote = {
    id: 'deposit',
    lineItems: [{ id: 'camera', kind: 'regular', quantity: 3, unitPrice: 640, taxRate: 19 }],
    deposit: { type: 'percent', value: 30 },
  }
  // Imitates a quote that was hashed without its deposit, though the record has one. The hash fits
  // only once the deposit is left out, so asSent answers it with null.
  const contentHashAtSent = await hashQuote({ ...quote, deposit: undefined })
  expect(await asSent({ ...quote, contentHashAtSent })).toMatchObject({ deposit: null })
  const whole = { ...quote, contentHashAtSent: await hashQuote(quote) }
  // Where the hash fits as it is, the very same object comes back, not a copy.
  expect(await asSent(whole)).toBe(whole)
})
