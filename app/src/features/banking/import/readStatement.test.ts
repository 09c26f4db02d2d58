/*
 * Feeds readStatementFiles with files built in memory and checks the one answer that comes back,
 * so opening archives, parsing and joining are tested together. The helpers build small XML
 * statements in which the closing balance is the opening one plus five, so a test links days or
 * breaks the chain by its choice of openings. Tests about order hand the files over unsorted. No
 * state is shared between tests.
 */
import { zipSync } from 'fflate'
import { expect, it } from 'vitest'
import { readStatementFiles } from './readStatement'

const balance = (code: string, amount: string, day: string) =>
  `<Bal><Tp><CdOrPrtry><Cd>${code}</Cd></CdOrPrtry></Tp><Amt Ccy="EUR">${amount}</Amt><CdtDbtInd>CRDT</CdtDbtInd><Dt><Dt>${day}</Dt></Dt></Bal>`
/** A day on which five euros came in. */
const statementOf = (day: string, opening: number) =>
  new TextEncoder().encode(`<Document xmlns="urn:iso:std:iso:20022:tech:xsd:camt.053.001.08"><BkToCstmrStmt><Stmt>
<FrToDt><FrDtTm>${day}T00:00:00</FrDtTm><ToDtTm>${day}T23:59:59</ToDtTm></FrToDt>
<Acct><Id><IBAN>DE02120300000000202051</IBAN></Id><Ccy>EUR</Ccy></Acct>
${balance('OPBD', opening.toFixed(2), day)}${balance('CLBD', (opening + 5).toFixed(2), day)}
<Ntry><Amt Ccy="EUR">5.00</Amt><CdtDbtInd>CRDT</CdtDbtInd><Sts><Cd>BOOK</Cd></Sts><BookgDt><Dt>${day}</Dt></BookgDt></Ntry>
</Stmt></BkToCstmrStmt></Document>`)
const fileOf = (content: Uint8Array, name: string) => new File([content as BlobPart], name)

it('reads an archive with a file for each day, and others beside it, as one statement', async () => {
  // Day 1 opens at 95 + 5 = 100 and closes at 105, where day 2 opens; day 3 closes at 115.
  const [first, second, third] = [1, 2, 3].map((day) => statementOf(`2026-04-0${day}`, 95 + day * 5))
  // The second day stands before the first, so the order has to come from the statements. The PDF
  // is dropped by its ending before unpacking.
  const archive = zipSync({
    'b.xml': second as Uint8Array,
    'a.xml': first as Uint8Array,
    'info.pdf': new Uint8Array(9),
  })
  const read = await readStatementFiles(
    [
      fileOf(third as Uint8Array, 'c.xml'),
      fileOf(archive, 'camt.zip'),
      fileOf(second as Uint8Array, 'b.xml'),
    ],
    () => undefined,
    new AbortController().signal,
  )
  // Narrows the union for the lines below, and a failure names the kind that came instead.
  if (read.kind !== 'statements') throw new Error(read.kind)
  expect(read.statements).toHaveLength(1)
  expect(read.statements[0]?.camt).toMatchObject({ opening: 100, closing: 115 })
  // The second day came twice, in the archive and beside it, with equal content: it counts once.
  expect(read.statements[0]?.lines.map(({ bookingDate }) => bookingDate)).toEqual([
    '2026-04-01',
    '2026-04-02',
    '2026-04-03',
  ])
})

it('leaves notices of single payments out that a bank packs with the statement, and reads none of them alone', async () => {
  const notice = new TextEncoder().encode(
    '<Document xmlns="urn:iso:std:iso:20022:tech:xsd:camt.054.001.08"><BkToCstmrDbtCdtNtfctn></BkToCstmrDbtCdtNtfctn></Document>',
  )
  const read = (files: Record<string, Uint8Array>) =>
    readStatementFiles([fileOf(zipSync(files), 'camt.zip')], () => undefined, new AbortController().signal)
  // The notice comes first, while no statement is read yet: its refusal is only kept until the
  // statement replaces it.
  const both = await read({ '054.xml': notice, '053.xml': statementOf('2026-04-01', 100) })
  expect(both.kind === 'statements' && both.statements.map(({ lines }) => lines.length)).toEqual([1])
  // With nothing but notices, the kept refusal is the answer.
  expect(await read({ 'a.xml': notice, 'b.xml': notice })).toMatchObject({ reason: 'notCamt' })
})

it('puts a day without payments in its place where the bank names no period', async () => {
  const withoutPeriod = (content: Uint8Array) =>
    new TextDecoder().decode(content).replace(/<FrToDt>.*<\/FrToDt>/, '')
  // Without its entry the day has to close where it opens, at 105, or the balances would not fit.
  const quiet = withoutPeriod(statementOf('2026-04-02', 105))
    .replace(/<Ntry>.*<\/Ntry>/, '')
    .replace('110.00', '105.00')
  const days = [statementOf('2026-04-01', 100), statementOf('2026-04-03', 105)].map(withoutPeriod)
  const read = await readStatementFiles(
    [...days, quiet].map((text) => new File([text], 'day.xml')),
    () => undefined,
    new AbortController().signal,
  )
  // With the period cut out, the quiet day has no dates left but those of its balances.
  expect(read.kind === 'statements' && read.statements.map(({ camt }) => camt)).toMatchObject([
    { from: '2026-04-01', to: '2026-04-03', opening: 100, closing: 110 },
  ])
})

it('counts payments once that two files of an account both have, and two coffees of one day twice', async () => {
  const csvOf = (...rows: string[]) =>
    new File(
      [['Konto;DE02120300000000202051', '', 'Buchungstag;Name;Betrag', ...rows].join('\n')],
      'statement.csv',
    )
  const coffee = '31.03.2026;Kombüse;-3,50'
  const read = await readStatementFiles(
    [csvOf('01.03.2026;Kranich;900,00', coffee, coffee), csvOf(coffee, coffee, '02.04.2026;Kranich;50,00')],
    () => ({ bookingDate: 'Buchungstag', counterparty: 'Name', amount: 'Betrag' }),
    new AbortController().signal,
  )
  const amounts =
    read.kind === 'statements' && read.statements.map(({ lines }) => lines.map(({ amount }) => amount))
  // The second file's two coffees are matched against the two already counted, so only its 50 is
  // new.
  expect(amounts).toEqual([[900, -3.5, -3.5, 50]])
})

it.each([
  [105, 100, 110],
  [110, 100, 105],
  [110, 105, 100],
])('keeps equal payments of statements that a bank writes on one day: %d, %d, %d', async (...openings) => {
  const day = '2026-04-01'
  const read = await readStatementFiles(
    openings.map((opening) => fileOf(statementOf(day, opening), 'day.xml')),
    () => undefined,
    new AbortController().signal,
  )
  const [statement] = read.kind === 'statements' ? read.statements : []
  // All three lines read the same, but the openings differ, so no statement is dropped as a copy.
  // Counted once, the payment gives 100 + 5 = 105, not the closing 115: that shows nothing
  // overlaps, and all three lines stay.
  expect(statement).toMatchObject({
    lines: [{ amount: 5 }, { amount: 5 }, { amount: 5 }],
    camt: { opening: 100, closing: 115 },
  })
})

it('keeps them also where the statement of a day between them is missing', async () => {
  // The first day runs from 100 to 110, the ninth from 150 to 160. The gap makes two periods, and
  // each has to be checked against its own balances: 100 + 5 is not 110, so both its lines stay.
  const files = [100, 105].flatMap((opening) => [
    statementOf('2026-04-01', opening),
    statementOf('2026-04-09', opening + 50),
  ])
  const read = await readStatementFiles(
    files.map((content) => fileOf(content, 'day.xml')),
    () => undefined,
    new AbortController().signal,
  )
  expect(read.kind === 'statements' && read.statements[0]?.lines).toHaveLength(4)
})

it('says what is damaged: an archive, or one of its files', async () => {
  const archive = zipSync({
    'a.xml': statementOf('2026-04-01', 100),
    'b.xml': new TextEncoder().encode('<Doc'),
  })
  const read = (content: Uint8Array) =>
    readStatementFiles([fileOf(content, 'camt.zip')], () => undefined, new AbortController().signal)
  // One unreadable file refuses the whole import, although a.xml could be read, and is named
  // because there are several.
  expect(await read(archive)).toEqual({ kind: 'refused', reason: 'notXml', file: 'b.xml' })
  // The cut archive still begins with the zip signature but has lost the directory at its end.
  // Unpacking fails before there is any file to name.
  expect(await read(archive.slice(0, 200))).toEqual({ kind: 'refused', reason: 'notXml' })
})
