import { zipSync } from 'fflate'
import { buildGobdFiles, checksumFile, checksumOf, gobdFileName } from '../../common/gobd/archive'
import { gobdTables, type StoredRecord } from '../../common/gobd/tables'
import { type EdgeFunction, readInput, refuse, refuseLike } from '../src/functions/edgeFunction'
import { limits } from '../src/limits'
import { createGate } from '../src/threads/createGate'

/** Devices encrypt the others before they send them. */
const readable = [
  'journalEntries',
  'cashBookEntries',
  'cashRegisters',
  'fixedAssets',
  'chartOfAccounts',
  'expenseCategories',
]
const pageSize = 1000
/** All records are in memory while their archive is made. */
const enter = createGate(limits.bookArchives)

const isDay = (value: unknown): value is string =>
  typeof value === 'string' && /^\d{4}-\d{2}-\d{2}$/.test(value) && !Number.isNaN(Date.parse(value))

const makeArchive: EdgeFunction = async (request, { asCaller, caller }) => {
  const { periodFrom: from, periodTo: to } = await readInput(request)
  if (!isDay(from) || !isDay(to) || from > to)
    return refuse(400, 'wrong_period', 'Name two days, the earlier one first')
  const types = gobdTables.map(({ type }) => type).filter((type) => readable.includes(type))
  const records: Record<string, StoredRecord[]> = Object.fromEntries(types.map((type) => [type, []]))
  let letters = 0
  for (let start = 0, isMore = true; isMore; start += pageSize) {
    const { data, error } = await asCaller
      .from('sync_entities')
      .select('type, data')
      .eq('uid', caller?.uid ?? '')
      .in('type', types)
      .eq('deleted', false)
      .order('rev')
      .range(start, start + pageSize - 1)
    if (error) return refuseLike(error)
    letters += JSON.stringify(data).length
    if (letters > limits.answer)
      return refuse(
        413,
        'too_many_records',
        'These books are too large for the server. Export them on a device.',
      )
    for (const row of data) records[row.type]?.push(row.data)
    isMore = data.length === pageSize
  }
  const filings = await asCaller.from('tax_filings').select().order('created_at')
  if (filings.error) return refuseLike(filings.error)
  records.taxFilings = filings.data
  const period = { from, to }
  const encoder = new TextEncoder()
  const files = buildGobdFiles({ name: '', period, records }).map(
    ({ name, text }) => [name, encoder.encode(text)] as const,
  )
  const sums = await Promise.all(files.map(([name, bytes]) => checksumOf(name, bytes)))
  const archive = zipSync({ ...Object.fromEntries(files), [checksumFile]: encoder.encode(sums.join('')) })
  return new Response(new Uint8Array(archive), {
    headers: {
      // Clients read any other type as text.
      'content-type': 'application/octet-stream',
      'content-disposition': `attachment; filename="${gobdFileName(period)}"`,
    },
  })
}

/** The tables of a period that the server can read. The whole archive is made on a device. */
const generateGobdExport: EdgeFunction = (request, context) =>
  enter(() => makeArchive(request, context), context.caller?.uid)
export default generateGobdExport
