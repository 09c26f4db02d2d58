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
  const [first, second, third] = [1, 2, 3].map((day) => statementOf(`2026-04-0${day}`, 95 + day * 5))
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
  if (read.kind !== 'statements') throw new Error(read.kind)
  expect(read.statements).toHaveLength(1)
  expect(read.statements[0]?.camt).toMatchObject({ opening: 100, closing: 115 })
  expect(read.statements[0]?.lines.map(({ bookingDate }) => bookingDate)).toEqual([
    '2026-04-01',
    '2026-04-02',
    '2026-04-03',
  ])
})
