import { randomUUID } from 'node:crypto'
import { deflateSync } from 'node:zlib'
import { PDFDocument } from '@cantoo/pdf-lib'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { createAcceptQuoteSubmitter } from '../../app/src/data/quotes/public/createAcceptQuoteSubmitter'
import {
  fetchQuotePublicView,
  submitPostalCodeChallenge,
} from '../../app/src/data/quotes/public/postalCodeChallenge'
import { quoteLinkAddress } from '../../app/src/data/quotes/public/quoteLinkAddress'
import { extendQuoteLink, publishQuote, withdrawQuoteLink } from '../../app/src/data/quotes/public/quoteLinks'
import type { Quote } from '../../app/src/data/records/customerQuotes'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
let seller: Awaited<ReturnType<typeof server.signUp>>
beforeAll(async () => {
  server = await startTestServer()
  seller = await server.signUp('mira@example.org')
  await server.allowSync(seller.user.id)
})
afterAll(() => server.stop())

/** How many pages the file at an address of the server has. */
function openFile(url: string | null) {
  const { pathname, search } = new URL(url ?? '')
  return fetch(server.address + pathname + search)
}

async function countPages(url: string | null) {
  const file = await openFile(url)
  return (await PDFDocument.load(await file.arrayBuffer())).getPageCount()
}

const hash = 'a'.repeat(64)
const dayIn = (timeZone: string, days = 0) =>
  new Date(Date.now() + days * 86_400_000).toLocaleDateString('sv', { timeZone })
const berlinDay = (days?: number) => dayIn('Europe/Berlin', days)
const line = (id: string, unitPrice: number, more: object = {}) => ({
  id,
  description: `Line ${id}`,
  kind: 'regular' as const,
  quantity: 1,
  unitPrice,
  taxRate: 19,
  ...more,
})
const lenses = { kind: 'alternative' as const, alternativeGroupId: 'lenses' }
const quote = (given: Partial<Quote> = {}): Quote => ({
  id: randomUUID(),
  quoteNumber: 'ANG-2026-0009',
  validUntil: berlinDay(),
  language: 'de',
  customerSnapshot: { name: 'Łukasz Film', postalCode: 'SW1A 1AA' },
  lineItems: [
    line('ac', 1000, { rawCost: 400, markupPercentApplied: 150 }),
    line('old', 200, lenses),
    line('new', 300, lenses),
    line('monitor', 50, { kind: 'optional' as const }),
  ],
  ...given,
})

/** A quote with its number, before its customer. */
async function send(given: Partial<Quote> = {}, agbText?: string, paper?: Blob, timeZone?: string) {
  const record = quote(given)
  const number = { p_document_id: record.id, p_year: 2026, p_seal: hash, p_prefix: 'ANG' }
  await seller.device.rpc('issue_quote_number', number).throwOnError()
  const pdf = await PDFDocument.create()
  pdf.addPage()
  const source = {
    uid: seller.user.id,
    quote: record,
    seller: { companyName: 'Mira Vehling' },
    contentHash: hash,
    agbText,
    ...(timeZone && { timeZone }),
    paper: paper ?? new Blob([(await pdf.save()) as BlobPart], { type: 'application/pdf' }),
  }
  const address = quoteLinkAddress(await publishQuote(seller.device, source), 'en')
  const token = /\/q\/([\w-]{43})\?lang=en$/.exec(address)?.[1] ?? ''
  const customer = server.createDevice()
  const open = (code = 'sw1a1aa') => submitPostalCodeChallenge(customer, token, code)
  const submit = createAcceptQuoteSubmitter(customer, token)
  const choices = { alternatives: { lenses: 'new' }, options: ['monitor'], signerName: 'Łukasz' }
  return {
    id: record.id,
    token,
    customer,
    source,
    open,
    submit,
    accept: async (more: object = {}) =>
      submit({ answer: 'accepted', linkId: (await open()).linkId, ...choices, ...more }),
  }
}

it('shows a customer what the paper shows, and takes one answer', async () => {
  const sent = await send()
  // A second device publishes the same quote: both links open it.
  expect(await publishQuote(seller.device, sent.source)).not.toBe(sent.token)
  expect(await fetchQuotePublicView(sent.customer, sent.token)).toEqual({
    requiresPostalCode: true,
    customerInitials: 'ŁF',
    operatorCompanyName: 'Mira Vehling',
  })
  const opened = await sent.open()
  expect(JSON.stringify(opened.quote)).not.toMatch(/rawCost|markup|400/)
  expect(await countPages(opened.pdfUrl)).toBe(1)

  expect(await sent.accept({ alternatives: {} })).toMatchObject({ ok: false, code: 'undecided' })
  expect(await sent.accept({ alternatives: { lenses: 'monitor' } })).toMatchObject({ code: 'undecided' })
  const accepted = await sent.accept()
  expect(accepted).toMatchObject({ ok: true })
  expect(await countPages(accepted.ok ? accepted.retrievablePdfUrl : null)).toBe(2)
  const { data: files } = await seller.device.rpc('list_my_files', { buckets: ['quote-papers'] })
  expect(files.map(({ name }: { name: string }) => name)).toContain(`${seller.user.id}/${sent.id}/signed.pdf`)
  expect(await sent.accept()).toMatchObject({ ok: true })
  expect(await sent.accept({ options: [] })).toMatchObject({ ok: false, code: 'other_answer' })
  // The seller wanted to note another answer by hand, but this one stands.
  await withdrawQuoteLink(seller.device, sent.id)
  expect((await sent.open()).answer).toMatchObject({ answer: 'accepted', options: ['monitor'] })

  const { data: events } = await seller.device
    .from('quote_acceptance_events')
    .select()
    .eq('quote_id', sent.id)
  expect(events).toHaveLength(1)
  expect(events?.[0]).toMatchObject({ alternatives: { lenses: 'new' }, signer_name: 'Łukasz' })
  const mail = await server.sql<{ details: object }>(
    "select details from private.mails where kind = 'quoteAccepted'",
  )
  expect(mail.map(({ details }) => details)).toMatchObject([
    { customer: 'Łukasz Film', total: '1.606,50\u00a0€' },
  ])
  await vi.waitFor(async () => {
    const { data } = await seller.device.from('user_notifications').select('title')
    expect(data).toEqual([{ title: 'Łukasz Film accepted your quote' }])
  }, 5000)
})

it('leaves all who ask for a signed PDF at once an address that opens it', async () => {
  const sent = await send()
  await sent.accept()
  const signed = `${seller.user.id}/${sent.id}/signed.pdf`
  await seller.device.storage.from('quote-papers').remove([signed])
  const ofSeller = async (): Promise<string> =>
    (await seller.device.functions.invoke('signed-quote', { body: { quoteId: sent.id } })).data?.url
  const ofCustomer = async () => (await sent.open()).pdfUrl
  const urls = await Promise.all([ofCustomer(), ofSeller(), ofCustomer(), ofSeller()])
  expect(await Promise.all(urls.map(countPages))).toEqual([2, 2, 2, 2])
})

it('puts the signature of a customer under no other paper than the one that they accepted', async () => {
  const papers = seller.device.storage.from('quote-papers')
  for (const isOlder of [false, true]) {
    const sent = await send()
    const { pdfUrl: readBefore } = await sent.open()
    await sent.accept()
    // Earlier answers name no file.
    if (isOlder)
      await server.sql('update quote_acceptance_events set paper_version = null where quote_id = $1', [
        sent.id,
      ])
    const shown = await seller.device.from('public_quotes').select('paper').eq('quote_id', sent.id).single()
    const signed = `${seller.user.id}/${sent.id}/signed.pdf`
    await papers.remove([signed])
    expect(await countPages((await sent.open()).pdfUrl)).toBe(2)

    await papers.remove([signed, shown.data?.paper])
    const dearer = new Blob(['%PDF-1.4 dearer'], { type: 'application/pdf' })
    expect((await papers.upload(shown.data?.paper, dearer)).error).toBeNull()
    expect((await sent.open()).pdfUrl).toBeNull()
    expect((await openFile(readBefore)).ok).toBe(false)
  }

  // Nor does a yes count for a paper that came after the customer had opened the quote.
  const sent = await send()
  const { linkId } = await sent.open()
  const { data } = await seller.device.from('public_quotes').select('paper').eq('quote_id', sent.id).single()
  await papers.remove([data?.paper])
  await papers.upload(data?.paper, new Blob(['%PDF-1.4 dearer'], { type: 'application/pdf' }))
  expect(await sent.submit({ answer: 'declined', linkId })).toMatchObject({ ok: false, code: 'closed' })
})

it('lets whoever has accepted a quote read it also after its seller has cancelled it', async () => {
  const sent = await send()
  await sent.accept()
  const cancellation = { p_original_id: sent.id, p_document_id: randomUUID(), p_seal: hash }
  await seller.device.rpc('cancel_quote', cancellation).throwOnError()
  const { answer, pdfUrl } = await sent.open()
  expect(answer).toMatchObject({ answer: 'accepted', isCancelled: true })
  expect(await countPages(pdfUrl)).toBe(2)
  await server.sql(
    "update quote_acceptance_events set answered_at = now() - interval '31 days' where quote_id = $1",
    [sent.id],
  )
  await expect(sent.open()).rejects.toThrow('expired')
})

it('puts an answer under no other quote, also after its copy here was erased', async () => {
  const sent = await send()
  await sent.accept()
  await seller.device.rpc('withdraw_my_consent', { consent: 'cloud_sync' }).throwOnError()
  await server.allowSync(seller.user.id)
  const dearer = { ...sent.source.quote, lineItems: [line('ac', 2000)] }
  await expect(publishQuote(seller.device, { ...sent.source, quote: dearer })).rejects.toMatchObject({
    code: 'answered',
  })
  const token = await publishQuote(seller.device, sent.source)
  const opened = await submitPostalCodeChallenge(sent.customer, token, 'sw1a1aa')
  expect(opened.answer).toMatchObject({ answer: 'accepted' })
})

it('takes no answer that does not stand', async () => {
  const priced = await send({ bindingMode: 'freibleibend' })
  expect(await priced.accept()).toMatchObject({ code: 'freibleibend' })
  const withTerms = await send({ agbAttachmentId: 'b'.repeat(64) }, 'Terms')
  expect(await withTerms.accept()).toMatchObject({ code: 'terms' })
  expect(await withTerms.accept({ termsHash: 'b'.repeat(64) })).toMatchObject({ ok: true })

  const cancelled = await send()
  const { linkId } = await cancelled.open()
  const cancellation = { p_original_id: cancelled.id, p_document_id: randomUUID(), p_seal: hash }
  await seller.device.rpc('cancel_quote', cancellation).throwOnError()
  expect(await cancelled.submit({ answer: 'declined', linkId })).toMatchObject({ code: 'withdrawn' })
  await expect(publishQuote(seller.device, cancelled.source)).rejects.toMatchObject({ code: 'cancelled' })

  // Both press at once: whoever is second hears of the first.
  for (let round = 0; round < 8; round++) {
    const both = await send()
    const { linkId: proof } = await both.open()
    const [answer, { error }] = await Promise.all([
      both.submit({ answer: 'accepted', linkId: proof, alternatives: { lenses: 'new' }, options: [] }),
      seller.device.rpc('cancel_quote', {
        p_original_id: both.id,
        p_document_id: randomUUID(),
        p_seal: hash,
        p_knows_answer: false,
      }),
    ])
    expect([answer.ok, error?.code]).toEqual(answer.ok ? [true, 'P0031'] : [false, undefined])
  }

  const late = await send({ validUntil: berlinDay(-1) })
  await expect(late.open()).rejects.toThrow('expired')
  await extendQuoteLink(seller.device, { uid: seller.user.id, quoteId: late.id, lastDay: berlinDay() })
  const visit = await late.open()
  await extendQuoteLink(seller.device, { uid: seller.user.id, quoteId: late.id, lastDay: berlinDay(-1) })
  expect(await late.submit({ answer: 'declined', linkId: visit.linkId })).toMatchObject({ code: 'expired' })
})

it('ends the last day of a quote where its seller is', async () => {
  // There the day is still the one before Berlin's, or already the one after it.
  const timeZone = berlinDay() === dayIn('Etc/GMT+12') ? 'Pacific/Kiritimati' : 'Etc/GMT+12'
  const lastDay = dayIn(timeZone)
  const { source, open } = await send({ validUntil: lastDay }, undefined, undefined, timeZone)
  expect((await open()).lastDay).toBe(lastDay)
  const before = new Date(Date.parse(lastDay) - 86_400_000).toISOString().slice(0, 10)
  await extendQuoteLink(seller.device, { uid: seller.user.id, quoteId: source.quote.id, lastDay: before })
  await expect(open()).rejects.toThrow('expired')
})

it('tells whoever opens an older quote which one has taken its place', async () => {
  const { id, open } = await send()
  await withdrawQuoteLink(seller.device, id, 'ANG-2026-0010')
  await expect(open()).rejects.toMatchObject({ code: 'withdrawn', replacedBy: 'ANG-2026-0010' })
})

/** The head of a PNG with these sides, and as much of its pixels as somebody cares to send. */
function startOfPicture(width: number, height: number): string {
  const bytes = Buffer.alloc(45)
  bytes.write('\x89PNG\r\n\x1a\n', 'latin1')
  bytes.writeUInt32BE(13, 8)
  bytes.write('IHDR', 12, 'latin1')
  bytes.writeUInt32BE(width, 16)
  bytes.writeUInt32BE(height, 20)
  bytes.set([8, 6], 24)
  bytes.write('IDAT', 37, 'latin1')
  return `data:image/png;base64,${bytes.toString('base64')}`
}

it('makes a paper without a damaged signature, and none of what would fill the server', async () => {
  const sent = await send()
  expect(await sent.accept({ signature: startOfPicture(9000, 9000) })).toMatchObject({ code: 'signature' })
  const accepted = await sent.accept({ signature: startOfPicture(300, 100) })
  expect(await countPages(accepted.ok ? accepted.retrievablePdfUrl : null)).toBe(2)

  const blanks = deflateSync(Buffer.alloc(40_000_000, ' '))
  const start = `%PDF-1.5\n1 0 obj\n<</Type/ObjStm/N 0/First 0/Filter/FlateDecode/Length ${blanks.length}>>\nstream\n`
  const pdf = await PDFDocument.create()
  pdf.addPage()
  const rest = Buffer.from(await pdf.save({ useObjectStreams: false })).subarray(9)
  const parts = [Buffer.from(start), blanks, Buffer.from('\nendstream\nendobj\n'), rest]
  const large = await send({}, undefined, new Blob(parts, { type: 'application/pdf' }))
  expect(await large.accept()).toMatchObject({ ok: true, retrievablePdfUrl: null })
})

it('gives nothing for a wrong code, another link or a proof of before', async () => {
  const sent = await send()
  const other = await send()
  const foreign = (await other.open()).linkId
  for (const linkId of ['', foreign]) {
    expect(await sent.submit({ answer: 'declined', linkId })).toMatchObject({ ok: false, code: 'closed' })
  }
  const { linkId } = await sent.open()
  await server.sql("update private.quote_visits set checked_at = now() - interval '121 minutes'")
  expect(await sent.submit({ answer: 'declined', linkId })).toMatchObject({ code: 'closed' })

  await expect(sent.open('10115')).rejects.toMatchObject({ locked: false })
  await expect(sent.open('10117')).rejects.toMatchObject({ locked: false })
  await expect(sent.open('10119')).rejects.toMatchObject({
    locked: true,
    lockout: { retryAfterSeconds: 300 },
  })
  await expect(sent.open()).rejects.toMatchObject({ locked: true })
  // Slower ones from many networks lock as well, but not where somebody knew the code before.
  await server.sql("update private.wrong_quote_codes set tried_at = tried_at - interval '6 minutes'")
  await server.sql(`insert into private.wrong_quote_codes
    select distinct uid, quote_id, 'x' || place, now() from private.wrong_quote_codes, generate_series(1, 100) as place`)
  await sent.open()
  await server.sql('delete from private.known_places')
  await expect(sent.open()).rejects.toMatchObject({ locked: true })

  await withdrawQuoteLink(seller.device, other.id)
  await expect(other.open()).rejects.toMatchObject({ code: 'withdrawn' })
  await expect(fetchQuotePublicView(other.customer, 'unknown')).rejects.toThrow('no such link')
})

it('forgets the customer of an old quote with its papers, and keeps what the law asks for', async () => {
  const old = await send()
  const withPapers = await send()
  const young = await send()
  for (const { accept } of [old, withPapers, young]) expect(await accept()).toMatchObject({ ok: true })
  const date = (table: string, column: string) =>
    server.sql(`update ${table} set ${column} = now() - interval '11 years' where quote_id <> $1`, [young.id])
  await date('quote_acceptance_events', 'answered_at')
  await date('public_quotes', 'published_at')
  await server.sql("delete from storage.objects where bucket_id = 'quote-papers' and name not like $1", [
    `%/${withPapers.id}/%`,
  ])
  await server.service.rpc('remove_leftovers').throwOnError()
  const ids = [old, withPapers, young].map(({ id }) => id)
  for (const table of ['quote_acceptance_events', 'public_quotes']) {
    const { data } = await seller.device.from(table).select('quote_id').in('quote_id', ids)
    expect(data?.map(({ quote_id }) => quote_id).sort()).toEqual([withPapers.id, young.id].sort())
  }
})

it('opens no paper but that of the quote itself', async () => {
  const victim = await send()
  const { data: shown } = await seller.device
    .from('public_quotes')
    .select('paper')
    .eq('quote_id', victim.id)
    .single()
  const thief = await server.signUp('thief@example.org')
  await server.allowSync(thief.user.id)
  const publish = async (id: string, paper: string) => {
    await thief.device
      .rpc('issue_quote_number', { p_document_id: id, p_year: 2026, p_seal: hash })
      .throwOnError()
    return thief.device.rpc('publish_quote', {
      p_quote_id: id,
      p_quote: { customerSnapshot: { postalCode: '1' } },
      p_content_hash: hash,
      p_paper: paper,
      p_last_day: berlinDay(),
      p_token_hash: randomUUID().padEnd(64, 'a'),
    })
  }
  const own = thief.user.id
  const detour = `../${seller.user.id}/${victim.id}`
  for (const [id, paper] of [
    ['a', shown?.paper],
    ['b', `${own}/b/../../${shown?.paper}`],
    [detour, `${own}/${detour}/${'a'.repeat(64)}.pdf`],
  ])
    expect((await publish(id, paper)).error?.code, paper).toBe('23514')
  expect((await publish('c', `${own}/c/${'a'.repeat(64)}.pdf`)).error).toBeNull()
})

it('takes the answer that a customer signed on the screen of the seller', async () => {
  // An address where a text and a picture belong: neither is fetched, and the paper is made all the same.
  const address = 'http://192.0.2.1/picture.png'
  const quoteNumber = { image: address } as unknown as string
  const sent = await send({ agbAttachmentId: hash, quoteNumber }, 'Ten hours a day.')
  const tell = (options: string[]) =>
    seller.device.rpc('accept_signed_quote', {
      p_quote_id: sent.id,
      p_answer: { alternatives: { lenses: 'old' }, options, signer_name: 'Łukasz', signature: address },
      p_total: '1.428,00 €',
    })
  const { data } = await tell([])
  expect(data).toMatchObject({ state: 'answered', event: { answer: 'accepted', signer_name: 'Łukasz' } })
  expect(data.event.terms_hash).toBe(hash)
  // The seller was there.
  const news = await seller.device
    .from('user_notifications')
    .select()
    .eq('local_id', `quote_answer_${data.event.id}`)
  expect(news).toMatchObject({ error: null, data: [] })
  expect((await tell([])).data.event.id).toBe(data.event.id)
  expect((await tell(['monitor'])).data).toEqual({ state: 'other_answer' })
  const stranger = await server.signUp('stranger@example.org')
  const { data: theirs } = await stranger.device.rpc('accept_signed_quote', {
    p_quote_id: sent.id,
    p_answer: {},
    p_total: '',
  })
  expect(theirs).toEqual({ state: 'unpublished' })

  const findPaper = ({ functions }: typeof seller.device) =>
    functions.invoke('signed-quote', { body: { quoteId: sent.id } })
  expect(await countPages((await findPaper(seller.device)).data.url)).toBe(2)
  expect((await findPaper(stranger.device)).error.context.status).toBe(404)
})
